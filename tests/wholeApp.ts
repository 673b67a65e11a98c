import { expect, vi } from 'vitest'
import { nextTick } from 'vue'
import { said } from '../app/components/testing'
import { $api } from '../app/core/api'
import { pages } from '../app/pages'
import { back, push } from '../app/platform/navigator'
import { stack, type Query } from '../app/platform/stack'
import { awaited, pageWith, settled, soon, startApp, top } from '../app/testing'
import type { Endpoint } from '../contract/core/endpoint'
import { endpoints } from '../contract/endpoints'
import { reader } from '../server/core/reading'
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

/** A list that is read page by page is given by its rows. */
export function answerWith(path: string, data: unknown): void {
  const isPaged = Array.isArray(data) && 'content' in Object(answers[path]!.data)
  answers[path]!.data = isPaged ? { content: data, number: 0, last: true, totalElements: data.length } : data
}

const named = (value: unknown, name = ''): unknown => {
  if (Array.isArray(value)) return value.map(row => named(row, name))
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, named(field, key)]))
  return value === '1' && name ? name : value
}
/** From now on each text is answered as the name of its field, so that one in the place of another shows. */
export const nameTexts = () => Object.values(answers).forEach(answer => (answer.data = named(answer.data)))

/** Each list begins with a record that was not there before, until the answer is called. */
export function growLists(): () => void {
  const before = Object.entries(answers).map(([path, { data }]) => [path, data] as const)
  const grown = (rows: unknown) =>
    Array.isArray(rows) && Object(rows[0]).id ? [{ ...(rows[0] as Fields), id: 'new' }, ...(rows as Fields[])] : rows
  for (const [path, data] of before) {
    const page = Object(data) as { content?: unknown }
    answers[path]!.data = page.content ? { ...page, content: grown(page.content) } : grown(data)
  }
  return () => before.forEach(([path, data]) => (answers[path]!.data = data))
}

/** What has been asked and sent since a page was opened. */
export const asked: string[] = []
/** The filter that each question was last asked with, by its path. */
export const questions: Record<string, Fields> = {}
export const sent: { name: string; body: unknown }[] = []
/** What the server takes of it. A moment would be another day where its clock stands elsewhere than the phone's. */
export const taken = () =>
  sent.map(({ name, body }) => {
    expect(JSON.stringify(body)).not.toMatch(/:\d{13}\b/)
    return { name, body: reader((endpoints as Record<string, Endpoint>)[name]!.in, !name.startsWith('P'))(body) }
  })
/** How the server answers what is sent. */
export const reply = { code: 0, msg: '', data: null as unknown }

function note(address: string): string {
  const { pathname, searchParams } = new URL(address, location.origin)
  asked.push(pathname)
  const filters = [...searchParams].filter(([name, value]) => value && name !== 'page' && name !== 'size')
  questions[pathname] = Object.fromEntries(filters)
  return pathname
}

/** Forgets what was asked and sent, and lets the server take everything. */
export function afresh(): void {
  asked.length = sent.length = 0
  Object.assign(reply, { code: 0, msg: '', data: null })
}

/** People to be chosen, with the ids 80 and 81 and the job numbers K0 and K1. */
export function offerPeople(): void {
  const people = ['李', '王'].map((name, place) => ({ id: `8${place}`, name, jobNumber: `K${place}` }))
  answerWith(
    '/User/query',
    people.map(person => ({ ...record('/User/query'), ...person })),
  )
}

/** What is asked in vain, until it is taken out. */
export const late = new Set<string>()
const answerTo = (path: string) => (late.has(path) ? { code: 1, msg: '网络异常', data: undefined } : answers[path])

async function answer(address: string, { method = 'GET', body }: RequestInit = {}): Promise<Response> {
  const { pathname, searchParams } = new URL(address, location.origin)
  if (pathname === '/together') {
    const data = (JSON.parse(String(body)) as string[]).map(path => answerTo(note(path)))
    return Response.json({ code: 0, msg: '', data })
  }
  const known = answerTo(pathname) ?? answers[pathname.replace(/[^/]*$/, ':instanceId')]
  if (method === 'GET' && known?.data !== null) {
    note(address)
    return Response.json(known)
  }
  const isJson = typeof body === 'string'
  sent.push({ name: `${method} ${pathname}`, body: isJson ? JSON.parse(body) : Object.fromEntries(searchParams) })
  return Response.json(reply)
}

/** Whoever is asked for pictures or a video has one at hand. */
vi.mock('../app/platform/pickImages', () => ({
  pickImages: async () => [new File(['x'], 'photo.png')],
  pickVideo: async () => new File(['x'], 'film.mp4'),
}))
const store = async ({ name }: File) => ({ fileName: name, filePath: `/files/${name}` })

/** All pages of the app, for a leader. */
export function startWholeApp(): void {
  vi.spyOn($api, 'upload').mockImplementation(store)
  vi.stubGlobal('fetch', (...request: Parameters<typeof answer>) => awaited(() => answer(...request)))
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  Object.assign(localStorage, { userId: '1', orgIDs: 'own team', LOGIN_USER: 'true', authType: '2' })
  const screens = pages.map(page => ({ ...page, screen: () => awaited(page.screen) }))
  startApp([pageWith('/start'), ...screens])
}

const dialog = () =>
  [...document.querySelectorAll<HTMLElement>('.van-dialog')].find(
    ({ textContent, style }) => textContent && style.display !== 'none',
  )

/** The bar is there before the screen that answers to it, which is read from disk when it first opens. */
const isReady = () => !!stack.at(-1)?.ready

export async function open(page: string, query?: Query, payload?: unknown): Promise<void> {
  push(page, query, payload)
  await soon(() => {
    if (!top().matches(`[data-path="${page}"]`) || !isReady()) throw new Error(`${page} does not open`)
  })
  await settled()
}

/** All that makes a page read again what it rests on. */
export const returns = {
  'another page': async () => {
    await open('/start')
    back()
    await settled()
  },
  'a phone call': async () => {
    document.dispatchEvent(new Event('visibilitychange'))
    await settled()
  },
}

export const WORDS = '已处理'

function fill(): void {
  for (const field of top().querySelectorAll('textarea')) {
    if (field.value) continue
    field.value = WORDS
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
}

/**
 * Types into fields of the page or of a part of it. They are found by the label beside them, by their own, or by what
 * stands in them.
 */
export async function write(texts: Record<string, string>, part: ParentNode = top()): Promise<void> {
  for (const [name, text] of Object.entries(texts)) {
    const labelOf = (field: HTMLInputElement) =>
      field.getAttribute('aria-label') ??
      field.closest('.van-field')?.querySelector('.van-field__label')?.textContent ??
      field.placeholder
    const field = await soon(() => {
      const fields = [...part.querySelectorAll<HTMLInputElement>('input, textarea')]
      const found = fields.find(field => labelOf(field)?.trim() === name)
      if (!found) throw new Error(`no field ${name} among ${fields.map(labelOf).join()}`)
      return found
    })
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
    await nextTick()
    field.dispatchEvent(new Event('blur'))
  }
  await settled()
}

/** What the user has been told last. */
export const told = () => said() ?? ''

/** The buttons of the page or of a part of it, as they are named. */
export const buttonsIn = (part: ParentNode = top()) =>
  [...part.querySelectorAll('button')].map(button => button.getAttribute('aria-label') ?? button.textContent!.trim())

/** Ticks the first thing on the page that can be, or the first row of its table. */
export async function tick(kind: '[role]' | 'tr' = '[role]'): Promise<void> {
  const found = kind === 'tr' ? 'tbody tr' : 'main [role=radio], main [role=checkbox]'
  await soon(async () => {
    const isTicked = () => !!top().querySelector(found)!.closest('[aria-checked=true], [aria-selected=true]')
    if (!isTicked()) top().querySelector<HTMLElement>(found)!.click()
    await settled()
    if (!isTicked()) throw new Error(`${found} is not ticked`)
  })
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
      // Grey until what it needs has loaded: nobody would tap it yet.
      if (found.matches(':disabled')) throw new Error(`${name} cannot be tapped`)
      found.click()
    })
    await settled()
  }
}
