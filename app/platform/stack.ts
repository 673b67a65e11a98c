import { markRaw, shallowReactive } from 'vue'
import type { PageRecord } from './pages'

export type Query = Record<string, string | number | boolean | null | undefined>
export type PageEvent = 'show' | 'hide' | 'reachBottom' | 'titleButton' | 'backPress' | 'retry' | 'reload' | 'refused'

/** One opened page. The same route can stand on the stack several times. */
export interface Entry {
  key: number
  page: PageRecord
  query: Record<string, string>
  /** Whole records, which would not fit into an address. */
  payload: unknown
  /** What the page says of itself while it is open. */
  look: { title: string; turned: boolean }
  listeners: Map<PageEvent, Set<() => unknown>>
  /** The element that scrolls. */
  body?: HTMLElement
  ready: boolean
  /** The button in the title bar was tapped before anything on the page could answer to it. */
  isTapped?: boolean
  /** How much of what the user has entered is on its way. */
  sending?: number
  /** He has been told so, and wanted to go back all the same. */
  isImpatient?: boolean
  /** Something was refused since it has loaded what it loads only once. */
  isDoubtful?: boolean
  /** Whether something has been done on a page on which taps alone are no work. */
  isBegun?: boolean
  /** Its work ended while another page lay over it. */
  isDone?: boolean
  /** It has come on top of another page, not in its place. */
  isForward?: boolean
  answer?: (value: unknown) => void
}

export const ENTRY_PAGE = '/pages/index/index'

export const stack = shallowReactive<Entry[]>([])

let registered = new Map<string, PageRecord>()
export const register = (pages: PageRecord[]) => (registered = new Map(pages.map(page => [page.path, page])))

const encode = (query: Query) =>
  new URLSearchParams(
    Object.entries(query).flatMap(([name, value]) =>
      value === null || value === undefined || value === '' ? [] : [[name, String(value)]],
    ),
  ).toString()

export const addressOf = ({ page, query }: Entry) =>
  `#${page.path}${Object.keys(query).length ? `?${encode(query)}` : ''}`

let keys = 0

/** None for an address that is no page. */
export function entryFor(route: string, query: Query = {}, payload?: unknown): Entry | undefined {
  const [path = '', search = ''] = (route.startsWith('/') ? route : `/${route}`).split('?')
  const page = registered.get(path)
  return (
    page && {
      key: ++keys,
      page,
      query: Object.fromEntries(new URLSearchParams([search, encode(query)].filter(Boolean).join('&'))),
      payload,
      look: shallowReactive({ title: page.title, turned: false }),
      listeners: markRaw(new Map()),
      ready: false,
    }
  )
}

export function fire(entry: Entry | undefined, event: PageEvent): unknown[] {
  return [...(entry?.listeners.get(event) ?? [])].map(listener => listener())
}
