import type { Envelope } from '../../contract/core/endpoint'
import { storage } from '../platform/storage'
import { $api, isDecided, type Answer, type PathOf } from './api'
import { freshName } from './names'
import { getUserId, isLogin } from './session'

type Path = PathOf<'POST'>
type Body<P extends Path> = NonNullable<Parameters<typeof $api.payload<P>>[1]>

/** What is sent once, as soon as there is signal, whatever becomes of the page and the app. */
export interface Late<P extends Path> {
  /** Whoever it belongs to: he may have logged out by the time that it is ready. */
  userId: string
  name: string
  path: P
  body: Body<P>
  /** Not before this moment. */
  from: number
}

export const late = <P extends Path>(path: P, body: Body<P>): Late<P> => ({
  userId: getUserId(),
  name: freshName(),
  path,
  body,
  from: 0,
})

const stored = () => storage.get('outbox') || []
const own = () => (isLogin() ? stored().filter(({ userId }) => userId === getUserId()) : [])

export const drop = (name: string) =>
  storage.set(
    'outbox',
    stored().filter(late => late.name !== name),
  )

/** Lays something into the outbox, in place of what lies there under the same name. */
export function keep<P extends Path>(late: Late<P>): void {
  drop(late.name)
  storage.set('outbox', [...stored(), late])
  plan()
}

export const findLate = <P extends Path>(path: P, isIt: (body: Body<P>) => boolean) =>
  own().find(late => late.path === path && isIt(late.body as Body<P>)) as Late<P> | undefined

/** Still being written, as long as the app runs. */
const open = new Set<string>()
const underWay = new Set<string>()
const listeners = new Map<string, (reply: Envelope<unknown>) => void>()

async function send({ name, path, body }: Late<Path>): Promise<void> {
  if (underWay.has(name)) return
  underWay.add(name)
  try {
    const reply = await $api.payload(path, body, { header: { 'Request-Name': name } })
    if (!isDecided(reply)) return
    drop(name)
    listeners.get(name)?.(reply)
    listeners.delete(name)
  } catch {
    // It stays until the signal returns.
  } finally {
    underWay.delete(name)
  }
}

/** Sends what is due: at the start, when somebody has logged in and whenever the signal returns. */
export async function deliver(): Promise<void> {
  plan()
  await Promise.all(
    own()
      .filter(({ name, from }) => from <= Date.now() && !open.has(name))
      .map(late => send(late as Late<Path>)),
  )
}

let next: ReturnType<typeof setTimeout> | undefined
function plan(): void {
  clearTimeout(next)
  const times = own().flatMap(({ from }) => (from > Date.now() ? [from - Date.now()] : []))
  if (times.length) next = setTimeout(deliver, Math.min(...times))
}

/** Sends it now or later, and answers once the server has. */
export function sendLate<P extends Path>(late: Late<P>): Promise<Envelope<Answer<'POST', P>>> {
  keep({ ...late, from: 0 })
  return new Promise(resolve => {
    listeners.set(late.name, resolve as (reply: Envelope<unknown>) => void)
    void deliver()
  })
}

/**
 * Sends one record of what has happened until it is ended, also when the app is closed before. Answers how to end it.
 */
export function recordUntilEnd<P extends Path>(record: () => Late<P>): () => Promise<unknown> {
  const { name, userId } = record()
  open.add(name)
  const note = () => document.hidden && keep({ ...record(), name, userId })
  document.addEventListener('visibilitychange', note)
  return () => {
    document.removeEventListener('visibilitychange', note)
    open.delete(name)
    return sendLate({ ...record(), name, userId })
  }
}
