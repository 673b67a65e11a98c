import { vi } from 'vitest'
import { pages } from '../app/pages'
import { push, stack, type Query } from '../app/platform/navigator'
import { pageWith, settled, soon, startApp, top } from '../app/testing'
import { sampleAnswers } from './sampleAnswers'

export type Fields = Record<string, unknown>

/** A record with all of its fields for everything that is asked for. Applications have been refused. */
const answers = sampleAnswers(4) as Record<string, { code: number; msg: string; data: unknown }>

/** The record that a question is answered with, or the first one of a list. */
export function record(path: string, changes: Fields = {}): Fields {
  const { data } = answers[path]!
  const rows = (data as { content?: Fields[] }).content ?? data
  return Object.assign((Array.isArray(rows) ? rows[0] : rows) as Fields, changes)
}

export const answerWith = (path: string, data: unknown) => void (answers[path]!.data = data)

/** What has been asked and sent since a page was opened. */
export const asked: string[] = []
/** What each question was last asked with, by its path. */
export const questions: Record<string, Fields> = {}
export const sent: { name: string; body: unknown }[] = []
/** How the server answers what is sent. */
export const reply = { code: 0, msg: '', data: null as unknown }

function note(address: string): string {
  const { pathname, searchParams } = new URL(address, location.origin)
  asked.push(pathname)
  questions[pathname] = Object.fromEntries(searchParams)
  return pathname
}

async function answer(address: string, { method = 'GET', body }: RequestInit = {}): Promise<Response> {
  const { pathname, searchParams } = new URL(address, location.origin)
  if (pathname === '/together') {
    const data = (JSON.parse(String(body)) as string[]).map(path => answers[note(path)])
    return Response.json({ code: 0, msg: '', data })
  }
  const known = answers[pathname] ?? answers[pathname.replace(/[^/]*$/, ':instanceId')]
  if (method === 'GET' && known?.data !== null) {
    note(address)
    return Response.json(known)
  }
  const isJson = typeof body === 'string'
  sent.push({ name: `${method} ${pathname}`, body: isJson ? JSON.parse(body) : Object.fromEntries(searchParams) })
  return Response.json(reply)
}

/** All pages of the app, for a leader. */
export function startWholeApp(): void {
  vi.stubGlobal('fetch', answer)
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  Object.assign(localStorage, { userId: '1', orgIDs: 'own team', LOGIN_USER: 'true', authType: '2' })
  startApp([pageWith('/start'), ...pages])
}

const dialog = () => [...document.querySelectorAll('.van-dialog')].find(({ textContent }) => textContent)

/** The bar is there before the screen that answers to it, which is read from disk when it first opens. */
const isReady = () => !!stack.at(-1)?.ready

export async function open(page: string, query?: Query, payload?: unknown): Promise<void> {
  push(page, query, payload)
  await soon(() => {
    if (!top().matches(`[data-path="${page}"]`) || !isReady()) throw new Error(`${page} does not open`)
  })
  await settled()
}

export const WORDS = '已处理'

function fill(): void {
  for (const field of top().querySelectorAll('textarea')) {
    if (field.value) continue
    field.value = WORDS
    field.dispatchEvent(new Event('input'))
  }
}

/** Types into fields of the page or of a part of it. They are found by the label beside them, or by their own. */
export async function write(texts: Record<string, string>, part: ParentNode = top()): Promise<void> {
  for (const [name, text] of Object.entries(texts)) {
    const labelOf = (field: Element) =>
      field.getAttribute('aria-label') ?? field.closest('.van-field')?.querySelector('.van-field__label')?.textContent
    const fields = [...part.querySelectorAll<HTMLInputElement>('input, textarea')]
    const field = fields.find(field => labelOf(field)?.trim() === name)
    if (!field) throw new Error(`no field ${name} among ${fields.map(labelOf).join()}`)
    field.value = text
    field.dispatchEvent(new Event('input'))
    field.dispatchEvent(new Event('blur'))
  }
  await settled()
}

/** What the user has been told last. */
export const told = () => document.querySelector('.van-toast')?.textContent ?? ''

/** The buttons of the page or of a part of it, as they are named. */
export const buttonsIn = (part: ParentNode = top()) =>
  [...part.querySelectorAll('button')].map(button => button.getAttribute('aria-label') ?? button.textContent!.trim())

/**
 * Taps buttons by their text or label, one after another. A question is answered first, and empty fields get some
 * words.
 */
export async function tap(...names: string[]): Promise<void> {
  for (const name of names) {
    fill()
    await soon(() => {
      const places = isReady() ? [dialog(), top()] : [dialog()]
      const all = (kind: string) => places.flatMap(place => [...(place?.querySelectorAll<HTMLElement>(kind) ?? [])])
      const buttons = [...all('button'), ...all('[role=button], [role=radio], [role=checkbox]')]
      const names = (button: HTMLElement) => [button.textContent!.trim(), button.getAttribute('aria-label') ?? '']
      // A row of a form is named by its label, which its value follows.
      const found =
        buttons.find(button => names(button).includes(name)) ??
        buttons.find(button => names(button).some(text => text.startsWith(name)))
      if (!found) throw new Error(`no button ${name} in ${top().textContent!.slice(0, 300)}`)
      found.click()
    })
    await settled()
  }
}
