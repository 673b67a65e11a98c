import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import { $api, dataOf } from '../../core/api'
import { getOrgId, getUserId } from '../../core/session'
import { forms, type Line } from './forms'

/** Somebody of the own team, or a team of the district. */
export interface Partner {
  value: string
  label: string
  /** What the row shows, when that is less than the list. */
  name?: string
}

/** Whom an order can name. */
export async function loadPartners(kind: OrderKind, isNew: boolean, orgId = getOrgId()): Promise<Partner[]> {
  if (forms[kind].partner === 'receiveTeamId') {
    const teams = await dataOf($api.get('/Org/findByUserId', { userId: getUserId() }))
    return teams.map(({ id, label, parentName }) => ({ value: id, label: `${parentName} - ${label}` }))
  }
  const people = await dataOf($api.get('/User/findByOrgIdList', { ids: [orgId] }))
  return people.map(({ id, name, jobNumber }) =>
    isNew ? { value: id, label: jobNumber + name } : { value: id, label: `${name}-${jobNumber}`, name },
  )
}

/** A saved order as the form holds it. */
export async function loadOrder(kind: OrderKind, id: string) {
  const { family, name } = orderKinds[kind]
  const { partner, partnerName } = forms[kind]
  const rows = await dataOf($api.get(`/${family}/query`, { id }))
  const order = rows[0]
  if (!order) throw { msg: '' }
  return {
    orderNum: order.orderNum,
    orgId: order.orgId,
    partner: { value: order[partner]!, label: order[partnerName] ?? '' },
    form: {
      name: order[name] ?? '',
      partner: order[partner] ?? '',
      description: order.description,
      lines: rows as Line[],
    },
  }
}
