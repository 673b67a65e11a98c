import { expect, vi } from 'vitest'
import type { Role } from '../contract/core/roles'
import { seen } from '../app/components/testing'
import { relaunch } from '../app/platform/navigator'
import { routeFor } from '../app/platform/tree'
import { PATIENCE } from '../scripts/patience'
import { dated, from } from './visits'
import { answerWith, open, record, tap, type Fields } from './wholeApp'

/** A page in words of the members' tree, records as they are then, what is tapped, and all that stands there by then. */
export type Screen = [
  role: Role,
  page: string,
  records: Record<string, Fields | Fields[]>,
  taps: string[],
  shown: string,
]

/** Every search looks the same, and most lists end alike. */
const brief = (text: string) =>
  text
    .replace('搜索 搜索 icon_search@2x ', '')
    .replace('语音输入 icon_yuyin@2x 搜索 ', '')
    .replace(' ✗ 没有更多数据了', '')

/** Whoever has waited once for what never comes need not wait as long again. */
let patience = PATIENCE

async function inTime(work: Promise<void>): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<void>((_, fail) => (timer = setTimeout(fail, patience, new Error('the page is not there'))))
  await Promise.race([work, late]).finally(() => clearTimeout(timer))
}

export async function shows(...[role, address, records, taps, shown]: Screen): Promise<void> {
  localStorage.authType = role
  const before = Object.keys(records).map(path => [path, { ...record(path) }] as const)
  for (const [path, changes] of Object.entries(records)) {
    const row = { ...record(path) }
    if (Array.isArray(changes))
      answerWith(
        path,
        changes.map((change, id) => ({ ...row, id: `${id}`, ...change })),
      )
    else record(path, changes)
  }
  const [page, query] = address.split('?')
  const own = { ...from, ...Object.fromEntries(new URLSearchParams(query)) }
  try {
    await inTime(open(routeFor(role, page!), own).then(() => tap(...taps)))
    await vi.waitFor(() => expect(brief(seen())).toBe(dated(shown)), { timeout: patience })
  } catch (reason) {
    patience = PATIENCE / 12
    throw reason
  } finally {
    for (const [path, row] of before) {
      if (Array.isArray(records[path])) answerWith(path, [row])
      else record(path, row)
    }
    relaunch('/start')
  }
}
