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
export const sent: { name: string; body: unknown }[] = []
/** How the server answers what is sent. */
export const reply = { code: 0, msg: '', data: null as unknown }

async function answer(address: string, { method = 'GET', body }: RequestInit = {}): Promise<Response> {
  const { pathname, searchParams } = new URL(address, location.origin)
  const questions = pathname === '/together' && (JSON.parse(String(body)) as string[]).map(path => path.split('?')[0]!)
  if (questions) {
    asked.push(...questions)
    return Response.json({ code: 0, msg: '', data: questions.map(path => answers[path]) })
  }
  const known = answers[pathname] ?? answers[pathname.replace(/[^/]*$/, ':instanceId')]
  if (method === 'GET' && known?.data !== null) {
    asked.push(pathname)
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
