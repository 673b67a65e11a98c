import { vi } from 'vitest'
import { defineComponent, h, shallowReactive, shallowRef, type Component, type VNode } from 'vue'
import { trees, type Role } from '../../contract/core/roles'
import { drawn } from '../core/pictures'
import { back, push, relaunch } from '../platform/navigator'
import { stack, type Query } from '../platform/stack'
import { pageWith, settled, soon, startApp, top } from '../testing'
// Formatted texts load it when they are first shown, which takes its time on a busy machine.
import './documents/safeHtml'

/** What the server says to each path: data, or a function that finds it in what is asked. */
export const answers: Record<string, unknown> = {}
/** What it was asked and sent since a component was shown, such as `/Org/query?parentId=1`. */
export const asked: string[] = []
/** In place of data, for an answer that refuses. */
export const refused = (msg: string, code = 1) => ({ refusal: { code, msg, data: null } })

async function play(address: string, { body }: RequestInit = {}): Promise<Response> {
  const reply = (address: string) => {
    const { pathname, searchParams, search } = new URL(address, location.origin)
    asked.push(pathname + decodeURIComponent(search))
    const answer = answers[pathname]
    const data = typeof answer === 'function' ? answer(Object.fromEntries(searchParams)) : answer
    return (data as ReturnType<typeof refused> | undefined)?.refusal ?? { code: 0, msg: '', data }
  }
  const isMany = address.endsWith('/together')
  return Response.json(isMany ? { code: 0, data: (JSON.parse(String(body)) as string[]).map(reply) } : reply(address))
}

let part: () => VNode
const Place = defineComponent(() => part)
const placeOf = (role: Role) => `${trees[role].root}/part`

/** A page of each role for `show`, with others beneath, and those that components lead to. */
export function startPlaces(...others: string[]): void {
  vi.stubGlobal('fetch', play)
  Object.assign(localStorage, { userId: 'me', orgIDs: 'own', LOGIN_USER: 'true', authType: '2' })
  const places = ([1, 2, 3] as const).map(role => pageWith(placeOf(role), Place))
  startApp([pageWith('/first'), pageWith('/second'), ...places, ...others.map(path => pageWith(path))])
}

interface Around {
  slots?: Record<string, (props: never) => unknown>
  role?: Role
  query?: Query
  payload?: unknown
}

/** A component as a page has it: its models keep what is put into them, and what it tells is written down. */
export async function show(component: object, given: object = {}, { slots, role = 2, ...page }: Around = {}) {
  const props = shallowReactive<Record<string, unknown>>({ ...given })
  const told: unknown[][] = []
  const own = shallowRef()
  const { emits = [] } = component as { emits?: string[] | object }
  const listeners = (Array.isArray(emits) ? emits : Object.keys(emits)).map((name: string) => [
    `on${name[0]!.toUpperCase()}${name.slice(1)}`,
    (...values: unknown[]) => {
      if (name.startsWith('update:')) props[name.slice(7)] = values[0]
      else told.push([name, ...values])
    },
  ])
  part = () => h(component as Component, { ...props, ...Object.fromEntries(listeners), ref: own }, slots)
  asked.length = 0
  relaunch('/first')
  push('/second')
  push(placeOf(role), page.query, page.payload)
  await settled()
  await soon(() => {
    if (!stack.at(-1)!.ready) throw new Error('the page does not open')
  })
  await settled()
  return { props, told, own }
}

/** Where the user is: the page, and what it was opened with. */
export const here = () => {
  const { page, query, payload } = stack.at(-1)!
  return { path: page.path, query, payload }
}

/** The chooser that has opened answers this, and closes. */
export async function answerHere(value: unknown): Promise<void> {
  const chooser = stack.at(-1)!
  chooser.answer!(value)
  chooser.answer = undefined
  back()
  await settled()
}

const names = new Map(
  Object.keys(import.meta.glob('../public/static/**/*.svg'))
    .reverse()
    .map(file => [drawn(file.replace('../public', '')), /([^/]*)\.svg$/.exec(file)![1]]),
)
const pictureOf = ({ alt, src }: HTMLImageElement) =>
  alt || (names.get(src) ?? (src.startsWith('blob:') ? 'new' : src.replace(/.*\//, '')))

const isHidden = (element: Element) =>
  (element as HTMLElement).style?.display === 'none' || /\bcovered\b|leave-active/.test(element.className)

function wordsOf(node: Node): string[] {
  if (node.nodeType === Node.TEXT_NODE) return [node.textContent!.trim()]
  if (!(node instanceof Element) || isHidden(node)) return []
  const isOn = ['checked', 'pressed', 'selected', 'current'].some(state =>
    /true|page/.test(node.getAttribute(`aria-${state}`) ?? ''),
  )
  const own = [
    isOn ? '✓' : '',
    node.matches(':disabled, [aria-disabled=true]') ? '✗' : '',
    /\bin-(\w+)/.exec(node.getAttribute('class') ?? '')?.[1] ?? '',
    node.getAttribute('aria-label') ?? '',
    node instanceof HTMLImageElement ? pictureOf(node) : '',
    node.matches('input, textarea') ? (node as HTMLInputElement).value || (node as HTMLInputElement).placeholder : '',
  ]
  return [own.join(''), ...[...node.childNodes].flatMap(wordsOf)]
}

/**
 * What somebody reads there, pictures and fields by their names. ✓ stands before what is chosen, ✗ before what is
 * disabled, and its colour before a state.
 */
export const seen = (place: Element = top().querySelector('.body')!) => wordsOf(place).filter(Boolean).join(' ')

/** The last short message. */
export const said = () => [...document.querySelectorAll('.van-toast')].at(-1)?.textContent

/** Taps what has these words or this label, one after another. */
export async function tap(...labels: string[]): Promise<void> {
  for (const label of labels) {
    const found = [...document.querySelectorAll<HTMLElement>('.page:not(.covered) *, body > [class*=van-] *')].filter(
      element =>
        (element.getAttribute('aria-label') === label || element.textContent!.trim() === label) &&
        !element.closest('[style*="display: none"], [class*=leave-active]') &&
        !(element.matches('input') || element.querySelector('input')),
    )
    const inner = found.find(element => !found.some(other => other !== element && element.contains(other)))
    if (!inner) throw new Error(`no ${label} in ${seen(document.body)}`)
    inner.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
    await settled()
  }
}

/** Types into the field with this label or hint, or into the first one. */
export async function write(text: string, label?: string): Promise<void> {
  const field = [...top().querySelectorAll<HTMLInputElement>('input, textarea')].find(
    field => !label || [field.getAttribute('aria-label'), field.placeholder].includes(label),
  )!
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
  await settled()
}

/** Whoever dictates says this. */
export function speak(...pieces: string[]): void {
  class Recognition {
    onstart?: () => void
    onresult?: (event: object) => void
    onend?: () => void
    start() {
      this.onstart!()
      const hear = (transcript: string) => this.onresult!({ resultIndex: 0, results: [[{ transcript }]] })
      pieces.forEach((piece, place) => setTimeout(hear, place, piece))
      setTimeout(() => this.onend!(), pieces.length)
    }
  }
  Object.assign(window, { webkitSpeechRecognition: Recognition })
}
