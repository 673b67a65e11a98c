import { ref } from 'vue'
import { OVERTAKEN, SESSION_ENDED, type Endpoint, type Envelope, type In, type Out } from '../../contract/core/endpoint'
import type { FileRecord } from '../../contract/core/schema'
import type { Endpoints } from '../../contract/endpoints'
import { error, masked, mention, tell, textOf } from '../platform/feedback'
import { staying } from '../platform/navigator'
import { showWhatHolds } from '../platform/shown'
import { stack } from '../platform/stack'
import { ANSWER_LIMIT, signalLost } from '../platform/signal'
import { storage } from '../platform/storage'
import { upload as sendForm } from '../platform/upload'
import { nameFor } from './names'
import { toLogin } from './session'
import { together } from './together'

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
type Find<Name> = Name extends keyof Endpoints ? Endpoints[Name] : never

/** The paths that a method can ask. A GET that changes something is asked by `act`. */
export type PathOf<M extends Method, Acts = false> = keyof {
  [
    Name in keyof Endpoints as Name extends `${M} ${infer Path}`
      ? Endpoints[Name] extends { acts: true }
        ? Acts extends true
          ? Path
          : never
        : Acts extends true
          ? never
          : Path
      : never
  ]: 1
}
type Sent<M extends Method, Path extends string> = Find<`${M} ${Path}`> extends infer E extends Endpoint ? In<E> : never
export type Answer<M extends Method, Path extends string> =
  Find<`${M} ${Path}`> extends infer E extends Endpoint ? Out<E> : never

/** What a caller may send: fields with a preset may stay away, and nobody sends what does not exist. */
type Loose<T> = T extends readonly unknown[] ? T : Omit<T, 'page' | 'size'> & { page?: number; size?: number }
type Args<T> = object extends Loose<T> ? [data?: Loose<T>, options?: Options] : [data: Loose<T>, options?: Options]
interface Options {
  header?: Record<string, string>
}

export const BASE_URL: string = (import.meta.env?.VITE_SERVER ?? globalThis.location?.origin ?? '').replace(/\/+$/, '')

const sessionHeaders = () => ({
  token: storage.get('token'),
  userId: storage.get('userId'),
  orgId: storage.get('orgIDs'),
  userName: encodeURIComponent(storage.get('userName')),
  isManager: '0',
  companyId: storage.get('companyId'),
  clientId: '3',
})
const plainHeaders = () => ({ token: storage.get('token'), 'X-Requested-With': 'XMLHttpRequest' })

function queryOf(data: object = {}): string {
  const text = new URLSearchParams(
    Object.entries(data).flatMap(([name, value]) =>
      value === undefined ? [] : [[name, Array.isArray(value) ? value.join(',') : String(value ?? '')]],
    ),
  ).toString()
  return text && `?${text}`
}

/** Fills the places in a path, such as `:id`, and writes the rest as its query. */
function addressOf(path: string, data: object = {}): string {
  const rest = new Map(Object.entries(data))
  const filled = path.replace(/:(\w+)/g, (_, name: string) => {
    const value = rest.get(name)
    rest.delete(name)
    return encodeURIComponent(String(value))
  })
  return filled + queryOf(Object.fromEntries(rest))
}

/** What a request that got no answer fails with: something that can be shown. */
const unreachable = { msg: '网络连接失败，请稍后重试' }

function limited(): AbortSignal {
  const limit = new AbortController()
  setTimeout(() => limit.abort(), ANSWER_LIMIT)
  return limit.signal
}

let asking = 0
export const isAsking = () => asking > 0

async function counted<T>(work: () => Promise<T>): Promise<T> {
  asking++
  try {
    return await work()
  } finally {
    asking--
  }
}
const ask = (path: string, init: RequestInit): Promise<Envelope<unknown>> =>
  counted(async () => parse(await (await fetch(BASE_URL + path, { ...init, signal: limited() })).text()))
const askTogether = together(ask)

const mustRead = (message: string) => void tell(message)

async function send<T>(path: string, init: RequestInit, report = error, by = ask): Promise<Envelope<T>> {
  const token = storage.get('token')
  let envelope: Envelope<T>
  try {
    envelope = (await by(path, init)) as Envelope<T>
  } catch (reason) {
    console.error(`请求接口(${path.split('?')[0]})异常：`, reason)
    signalLost(() => ask('/together', { method: 'POST' }))
    throw unreachable
  }
  if (Number(envelope.code) === 0) envelope.code = 0
  else if (envelope.msg === SESSION_ENDED) endOf(token)
  else if (envelope.code === OVERTAKEN) mustRead(envelope.msg)
  else report(envelope.msg)
  return envelope
}

/** How many changes are on their way: shown at the top, since a tap must not seem to have done nothing. */
export const sending = ref(0)

/**
 * Sends what changes something. Sent again after its answer got lost it has the same name, and the server does not do
 * it twice. `about` tells requests to one address apart.
 */
async function change<T>(path: string, init: RequestInit, about = ''): Promise<Envelope<T>> {
  const headers = init.headers as Record<string, string>
  const { name, finish, lose, isMeant } = nameFor(`${init.method} ${path} ${about}`, headers['Request-Name'])
  sending.value++
  try {
    const request = () => send<T>(path, { ...init, headers: { ...headers, 'Request-Name': name } })
    const envelope = await (isMeant ? staying(request) : request())
    if (envelope.code === 0) finish()
    else if (!isDecided(envelope)) lose()
    // The first try was stored, and what has been corrected since was not.
    if (envelope.code === 0 && envelope.msg) void tell(envelope.msg)
    // Somebody else was faster, or an earlier try: the page shows what holds.
    if (isMeant && envelope.msg && isDecided(envelope)) showWhatHolds()
    return envelope
  } catch (reason) {
    lose()
    throw reason
  } finally {
    sending.value--
  }
}

/** Whatever is not an envelope comes from something between phone and server: the answer got lost. */
function parse(body: string): Envelope<unknown> {
  const envelope = JSON.parse(body) as Envelope<unknown> | null
  if (envelope && typeof envelope === 'object' && 'code' in envelope) return envelope
  throw new Error(`no answer: ${body.slice(0, 100)}`)
}

/** Many requests may learn of it, some of them sent before a new login: only the first ends a session. */
function endOf(token: string): void {
  if (token !== storage.get('token')) return
  storage.remove('token')
  storage.set('LOGIN_USER', false)
  if (!stack.at(-1)?.page.isPublic) toLogin()
}

const json = (method: Method, headers: object, data: unknown, options?: Options): RequestInit => ({
  method,
  headers: { 'Content-Type': 'application/json', ...headers, ...options?.header },
  body: JSON.stringify(data ?? {}),
})

const kept = new Map<string, Envelope<unknown>>()

/**
 * The one road to the server. The envelope always reaches the caller, who acts on `code` 0; for any
 * other one the message has been shown. Without an answer the call fails with a readable `msg`.
 */
export const $api = {
  get: <P extends PathOf<'GET'>>(path: P, ...[data, options]: Args<Sent<'GET', P>>) =>
    send<Answer<'GET', P>>(
      addressOf(path, data as object),
      { headers: { ...sessionHeaders(), ...options?.header }, cache: 'no-store' },
      mention,
      // What names another session than the user's has to go alone.
      options?.header ? ask : askTogether,
    ),

  /** For a GET that changes something: never repeated by itself, and never carried out twice after a lost answer. */
  act: <P extends PathOf<'GET', true>>(path: P, ...[data]: Args<Sent<'GET', P>>) =>
    change<Answer<'GET', P>>(addressOf(path, data as object), { headers: sessionHeaders(), cache: 'no-store' }),

  /** Sends a JSON body: for whole records and lists. */
  payload: <P extends PathOf<'POST'>>(path: P, ...[data, options]: Args<Sent<'POST', P>>) =>
    change<Answer<'POST', P>>(
      path,
      json('POST', sessionHeaders(), data, options),
      (data as { id?: string } | undefined)?.id,
    ),

  /** Sends the fields of a form, as a query writes them: for flat values only. */
  post: <P extends PathOf<'POST'>>(path: P, ...[data, options]: Args<Sent<'POST', P>>) =>
    change<Answer<'POST', P>>(path, {
      method: 'POST',
      headers: { ...plainHeaders(), ...options?.header },
      body: new URLSearchParams(queryOf(data as object)),
    }),

  put: <P extends PathOf<'PUT'>>(path: P, ...[data, options]: Args<Sent<'PUT', P>>) =>
    change<Answer<'PUT', P>>(path, json('PUT', plainHeaders(), data, options)),

  delete: <P extends PathOf<'DELETE'>>(path: P, ...[data, options]: Args<Sent<'DELETE', P>>) =>
    change<Answer<'DELETE', P>>(
      Array.isArray(data) ? path : addressOf(path, data as object),
      json('DELETE', plainHeaders(), data, options),
    ),

  /** Asked once while the app runs, for what does not change. Only successful answers are kept. */
  async cget<P extends PathOf<'GET'>>(
    path: P,
    key: string,
    ...args: Args<Sent<'GET', P>>
  ): Promise<Envelope<Answer<'GET', P>>> {
    const known = kept.get(key)
    if (known) return known as Envelope<Answer<'GET', P>>
    const envelope = await $api.get(path, ...args)
    if (envelope.code === 0) kept.set(key, envelope)
    return envelope
  },

  /** Stores one file; fails with a `msg` unless the user has read it already. */
  async upload(file: File, cancelled?: AbortSignal): Promise<FileRecord> {
    const form = new FormData()
    form.append('file', file)
    const headers = { Authorization: storage.get('token') }
    const envelope = await send<FileRecord>('/functionCommon/upload', {}, error, path =>
      counted(async () => parse(await sendForm(BASE_URL + path, headers, form, cancelled))),
    )
    if (envelope.code !== 0) throw { msg: envelope.msg ? '' : '上传失败，请重试', code: envelope.code }
    return envelope.data
  },
}

/** For a path that is chosen while the app runs: its query cannot be checked. */
export const getFrom = $api.get as <P extends PathOf<'GET'>>(
  path: P,
  query: object,
) => Promise<Envelope<Answer<'GET', P>>>

/** Whether the server has done or refused it. Else it may do so another time. */
export const isDecided = ({ code, msg }: Envelope<unknown>) => code < 500 && msg !== SESSION_ENDED

/** Whether the server did what was asked. If not, the user has been told why. */
export const isDone = async (request: Promise<Envelope<unknown>> | void): Promise<boolean> =>
  (await request?.catch(error))?.code === 0

/** The data of a reply. Throws when it was refused; the reason has been shown already. */
export async function dataOf<T>(request: Promise<Envelope<T>>): Promise<T> {
  const refusal = await request
  if (refusal.code !== 0) throw { msg: '', refusal }
  return refusal.data
}

/** What a page says in place of what it could not load, and whether it is no use to ask again. */
export function whyNot(fault: unknown): { reason?: string; isFinal: boolean } {
  const { refusal } = fault as { refusal?: Envelope<unknown> }
  return refusal ? { reason: refusal.msg, isFinal: isDecided(refusal) } : { reason: textOf(fault), isFinal: false }
}

/** What the user waits for before he can go on. Nothing if it cannot be had: he has been told why. */
export const waitFor = <T>(ask: () => Promise<Envelope<T>>): Promise<T | undefined> =>
  masked('加载中...', () => dataOf(ask())).catch(reason => void error(reason))
