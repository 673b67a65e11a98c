import type { Envelope } from '../../../contract/core/endpoint'
import { $api } from '../../core/api'
import { getOrgId } from '../../core/session'

/** What the opener of a chooser tells it. */
export interface Wish {
  checked?: string[]
  multiple?: boolean
  excludeId?: string
  excludeIds?: string[]
  orgId?: string
  /** Further fields for the request. */
  params?: object
}

/** One that can be chosen: what is shown of it, and what the opener gets. */
export interface Candidate { id: string, text: string, code?: string, answer: object }

export interface Chooser {
  load: (wish: Wish, blurry: string) => Promise<Candidate[]>
  empty?: string
  confirm: string
  /** What is counted when several are chosen. */
  counted?: string
  /** The opener gets a list, and may get an empty one. Otherwise it gets one record, or none. */
  answersList?: true
}

const rowsOf = async <Row>(reply: Promise<Envelope<Row[]>>) => {
  const { code, data } = await reply
  return code === 0 ? data : []
}

export const choosers = {
  people: {
    load: async ({ orgId = getOrgId() }, blurry) => (await rowsOf($api.get('/User/query', { blurry, orgId })))
      .map(({ id, name, jobNumber }) => ({ id, code: jobNumber, text: name, answer: { id, name, jobNumber } })),
    empty: '用户没搜索到', confirm: '确认', counted: '人', answersList: true,
  },
  teams: {
    load: async (_, blurry) => (await rowsOf($api.get('/Org/query', { parentId: getOrgId(), organizationLevel: '', blurry })))
      .map(({ id, label }) => ({ id, text: label, answer: { id, name: label } })),
    empty: '班组没搜索到', confirm: '确认', counted: '组', answersList: true,
  },
} satisfies Record<string, Chooser>
