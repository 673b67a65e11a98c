import { expect, vi } from 'vitest'
import type { Role } from '../contract/core/roles'
import { dayFromNow, today } from '../app/core/dates'
import { back, relaunch } from '../app/platform/navigator'
import { stack, type Query } from '../app/platform/stack'
import { routeFor } from '../app/platform/tree'
import { settled, soon, top } from '../app/testing'
import { nameTexts, open, record, startWholeApp, tap } from './wholeApp'

const day = today()
const dates: Record<string, string> = {
  'new year’s eve': `${day.slice(0, 4)}-12-31`,
  'a week ago': dayFromNow(-7),
  today: day,
  'this month': day.slice(0, 7),
  'this year': day.slice(0, 4),
}

/** What is expected on any day, as it reads on this one. */
export const dated = (text: string) =>
  text.replace(/(?<![A-Za-z])(new year’s eve|a week ago|today|this month|this year)(?![A-Za-z])/g, word => dates[word]!)

/** What stands there on this day, as it is kept for any. */
export const undated = (text: string) =>
  ['today', 'this month', 'this year'].reduce(
    (text, name) => text.replace(new RegExp(`(?<![\\d-])${dates[name]}(?![\\d-])`, 'g'), name),
    text,
  )

/** An address with its filters. Which rows of a list it asks for is left out. */
function written(path: string, query: Iterable<[name: string, value: unknown]>): string {
  const filters = [...query].filter(([name, value]) => value !== '' && !['page', 'size'].includes(name))
  const text = filters.map(([name, value]) => `${name}=${String(value)}`).join('&')
  return text ? `${path}?${text}` : path
}

/** Where a page is opened from is not what its lists are about. */
export const from: Query = {
  id: 'the id',
  deviceId: 'the device',
  distributionId: 'the issue',
  packageId: 'the package',
  replacsIds: 'the parts',
  orgId: 'the unit',
  fileId: 'the file',
}

/** Everybody looks for this wherever he can. */
export async function search(text = '水泵'): Promise<void> {
  const field = top().querySelector<HTMLInputElement>('input[type=search]')
  if (!field) return
  field.value = text
  field.dispatchEvent(new Event('input'))
  await settled()
  const button = [...top().querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === '搜索')
  if (button) button.click()
  else field.dispatchEvent(new KeyboardEvent('keypress', { keyCode: 13 }))
  await settled()
}

/** What has been asked since `start`, each question with its filters. */
const asksSince = (start: number) =>
  vi
    .mocked(fetch)
    .mock.calls.slice(start)
    .flatMap(([address, { body } = {}]) =>
      String(address).endsWith('/together') ? (JSON.parse(String(body)) as string[]) : [String(address)],
    )
    .map(address => {
      const { pathname, searchParams } = new URL(address, location.origin)
      return written(pathname, searchParams)
    })

/** Until no answer leads to another question. */
export async function quiet(): Promise<void> {
  const { calls } = vi.mocked(fetch).mock
  for (let known = -1; known < calls.length; await settled()) known = calls.length
}

/** The page in words of the members' tree, what is tapped there, what it asks for by then, and the page that opens. */
export type Visit = [role: Role, page: string, taps: string[], asks: string[], opens?: string]

/** Somebody opens a page, searches there, and has a report written where there is one. Then he taps. */
export async function visit(...[role, page, taps, asks, opens]: Visit): Promise<void> {
  Object.assign(localStorage, { authType: role, launchFlag: 'true' })
  const start = vi.mocked(fetch).mock.calls.length
  await open(routeFor(role, page), from)
  const own = stack.at(-1)!
  await search()
  // Some search on a page of its own.
  if (taps.length && stack.at(-1) !== own) {
    back()
    await soon(() => expect(stack.at(-1)).toBe(own))
  }
  if (top().textContent!.includes('···')) await tap('···')
  await tap(...taps)
  await quiet()
  const now = stack.at(-1)!
  // Nothing on these pages asks on while the next ones are looked at.
  relaunch('/start')
  expect(asksSince(start)).toEqual(expect.arrayContaining(asks.map(dated)))
  expect(now === own ? undefined : written(now.page.path, Object.entries(now.query))).toBe(opens && dated(opens))
}

/** All pages, for somebody whose records name their fields. */
export function startVisits(): void {
  nameTexts()
  record('/Org/findById', { parentId: 'district' })
  startWholeApp()
  vi.spyOn(globalThis, 'fetch')
  Object.assign(localStorage, { userId: 'me', orgIdList: JSON.stringify(['mine', 'district', 'own team']) })
}
