import { test } from 'vitest'
import { Role } from '../contract/core/roles'
import { seen } from '../app/components/testing'
import { relaunch } from '../app/platform/navigator'
import { routeFor } from '../app/platform/tree'
import { PATIENCE } from '../scripts/patience'
import { readsAsKept } from './texts'
import { from, undated } from './visits'
import { answerWith, open, record, tap, type Fields } from './wholeApp'

/**
 * A page in words of the members' tree, records as they are then, what is tapped, and what is special about it where
 * another one has the same name.
 */
export type Screen = [
  role: Role,
  page: string,
  records: Record<string, Fields | Fields[]>,
  taps: string[],
  about?: string,
]

const roles = { [Role.member]: 'member', [Role.leader]: 'leader', [Role.district]: 'district' }
const nameOf = ([role, page, , taps, about]: Screen) =>
  [`${roles[role]}, ${page}`, ...taps, ...(about ? [about] : [])].join(' → ')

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
  try {
    await Promise.race([work, late])
  } catch (reason) {
    patience = Math.min(PATIENCE, 10_000)
    throw reason
  } finally {
    clearTimeout(timer)
  }
}

async function shows([role, address, records, taps]: Screen): Promise<void> {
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
    await readsAsKept(() => undated(brief(seen())).replaceAll(' ', '\n'))
  } finally {
    for (const [path, row] of before) {
      if (Array.isArray(records[path])) answerWith(path, [row])
      else record(path, row)
    }
    relaunch('/start')
  }
}

/** All that stands on each of these pages is as it is kept. */
export const showAll = (screens: Screen[]): void => screens.forEach(screen => test(nameOf(screen), () => shows(screen)))
