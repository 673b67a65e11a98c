import { vi } from 'vitest'
import { pages } from '../app/pages'
import { push, type Query } from '../app/platform/navigator'
import { emptyPage, settled, startApp } from '../app/testing'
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

/** A list has another record before that one. */
export const addBefore = (path: string, changes: Fields) =>
  void (answers[path]!.data as Fields[]).unshift({ ...record(path), ...changes })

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
  if (method === 'GET' && answers[pathname]?.data !== null) {
    asked.push(pathname)
    return Response.json(answers[pathname])
  }
  const isJson = typeof body === 'string'
  sent.push({ name: `${method} ${pathname}`, body: isJson ? JSON.parse(body) : Object.fromEntries(searchParams) })
  return Response.json(reply)
}

let root: HTMLElement

/** All pages of the app, for a leader. */
export function startWholeApp(): void {
  vi.stubGlobal('fetch', answer)
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  Object.assign(localStorage, { userId: '1', orgIDs: 'own team', LOGIN_USER: 'true', authType: '1' })
  root = startApp([emptyPage('/start'), ...pages])
}

export const top = () => root.querySelector('.page:not(.covered)')!
const dialog = () => [...document.querySelectorAll('.van-dialog')].find(({ textContent }) => textContent)

/** The screens are read from disk when they first open. */
export async function open(page: string, query?: Query, payload?: unknown): Promise<void> {
  push(page, query, payload)
  await vi.waitFor(() => {
    if (!top().matches(`[data-path="${page}"]`)) throw new Error(`${page} does not open`)
  }, 20_000)
  await settled()
}

/** Taps buttons by their text or label, one after another. A question is answered first. */
export async function tap(...names: string[]): Promise<void> {
  for (const name of names) {
    await vi.waitFor(() => {
      // The bar is there before the page that answers to it.
      const place = top().querySelector('.body > *') && top()
      const buttons = [...(place?.querySelectorAll<HTMLElement>('button, [role=button]') ?? [])]
      const found = [...(dialog()?.querySelectorAll('button') ?? []), ...buttons].find(
        button => button.textContent!.trim() === name || button.ariaLabel === name,
      )
      if (!found) throw new Error(`no button ${name} in ${top().textContent!.slice(0, 300)}`)
      found.click()
    }, 20_000)
    await settled()
  }
}
