import { expect } from 'vitest'
import { back } from '../app/platform/navigator'
import { stack, type Query } from '../app/platform/stack'
import { settled, top } from '../app/testing'
import { afresh, open, record, reply, returns, sent, taken, tap, told, growLists, write, type Fields } from './wholeApp'

/** A button of one of several cards that have the same ones. */
export const of = (card: string, name: string) => async (): Promise<void> => {
  const found = [...top().querySelectorAll<HTMLElement>('.card')].find(({ textContent }) => textContent!.includes(card))
  const buttons = [...found!.querySelectorAll<HTMLElement>('button, [role]')]
  buttons.find(button => [button.textContent!.trim(), button.getAttribute('aria-label')].includes(name))!.click()
  await settled()
}
/** A button in one place of the page, with all fields as they are. */
export const inside = (place: string, name: string) => async (): Promise<void> => {
  const buttons = [...top().querySelectorAll<HTMLElement>(`${place} button`)]
  buttons.find(({ textContent }) => textContent!.trim() === name)!.click()
  await settled()
}
/** That at the foot, where a sheet above it has one of the same name. */
export const footer = (name: string) => inside('footer.page-footer', name)
type Tap = string | (() => Promise<void>)

export interface Form {
  page: string
  /** The pages that led there, and are done with it. */
  through?: string[]
  query?: Query
  payload?: unknown
  /** What is typed into which field. */
  texts?: Record<string, string>
  /** What is chosen. */
  taps?: Tap[]
  /** What sends it. */
  send: Tap[]
  sends: string
  /** All that the server takes of it. */
  record: unknown
  /** Where the user is then, if not where he came from. */
  leads?: string
  /** It consists of rows that are loaded: what is new among them is part of it. */
  isList?: true
  /** It stays for a moment, so that he can read that it is done. */
  lingers?: true
}

const press = async (taps: Tap[]) => {
  for (const one of taps) await (typeof one === 'string' ? tap(one) : one())
}

/**
 * Fills a form in as a user does. What is refused stays, whatever is loaded until he sends it again, and goes as it was;
 * what is done leads on.
 */
export async function play({ page, through = [], taps = [], send, ...form }: Form): Promise<void> {
  const before = stack.at(-1)!.page.path
  for (const one of through) await open(one)
  await open(page, form.query, form.payload)
  await write(form.texts ?? {})
  await press(taps)
  afresh()
  Object.assign(reply, { code: 1, msg: '暂不能提交' })
  const shrinkLists = form.isList ? () => undefined : growLists()
  await press(send)
  expect([stack.at(-1)!.page.path, told()]).toEqual([page, '暂不能提交'])
  Object.assign(reply, { code: 0, msg: '' })
  for (const comeBack of Object.values(returns)) await comeBack()
  await press(send)
  shrinkLists()
  const request = { name: form.sends, body: form.record }
  expect(taken()).toEqual([request, request])
  if (form.lingers) back()
  await settled()
  expect(stack.at(-1)!.page.path).toBe(form.leads ?? before)
}

/** A page with a record as it is then, what stands there, and what does not. */
export type State = [when: string, page: string, path: string, record: Fields, shown: string[], hidden?: string[]]

/** Looks at a page as long as a record is in some state. */
export async function look(...[, page, path, changes, shown, hidden = []]: State): Promise<void> {
  const before = { ...record(path) }
  record(path, changes)
  await open(page, { id: '7' })
  const text = top().textContent!
  record(path, before)
  back()
  expect(shown.filter(words => !text.includes(words))).toEqual([])
  expect(hidden.filter(words => text.includes(words))).toEqual([])
}

/** A form with something missing or wrong: nothing is sent, and somewhere stands why. */
export type Fault = [reason: string, page: string, texts: Record<string, string>, taps: Tap[]]

export async function refuse(...[reason, page, texts, taps]: Fault): Promise<void> {
  await open(page, { id: '7' })
  await write(texts)
  afresh()
  await press(taps)
  expect(top().textContent + told()).toContain(reason)
  expect(sent).toEqual([])
  back()
}
