import type { Static, TNull, TSchema } from '@sinclair/typebox'

export interface Endpoint<In extends TSchema = TSchema, Out extends TSchema = TSchema, Open extends boolean = boolean> {
  in: In
  out: Out
  /** Answers without a session: login, recovery, update check. */
  open: Open
  /** A GET that changes something. */
  acts?: boolean
  /** Carried out whenever it is sent, also for the second time. */
  fresh?: boolean
  /** Takes the place of what was sent before: always, or when it only changes what is there. */
  replaces?: (input: never) => boolean
  /** Has a report drawn: seconds of work. */
  draws?: boolean
}

export function endpoint<In extends TSchema, Out extends TSchema>(input: In, output: Out): Endpoint<In, Out, false> {
  return { in: input, out: output, open: false }
}

export function openEndpoint<In extends TSchema, Out extends TSchema>(input: In, output: Out): Endpoint<In, Out, true> {
  return { in: input, out: output, open: true }
}

/** Marks a GET that changes something, so that the app never repeats it by itself. Other methods always do. */
export const acting = <E extends Endpoint>(endpoint: E): E & { acts: true } => ({ ...endpoint, acts: true })

/** Marks a POST that only reads, and what answers with a new key: nobody keeps such an answer. */
export const fresh = <E extends Endpoint>(endpoint: E): E & { fresh: true } => ({ ...endpoint, fresh: true })

/** Marks what takes the place of what was sent before: whoever has corrected it after a lost answer is heard anew. */
export const replacing = <E extends Endpoint>(endpoint: E, when: (input: In<E>) => boolean = () => true): E => ({
  ...endpoint,
  replaces: when,
})

/** Marks what has a report drawn and answers its address. It takes seconds, so each person has a few at a time. */
export const drawing = <E extends Endpoint>(endpoint: E): E & { draws: true } => ({ ...endpoint, draws: true })

export type In<E extends Endpoint> = Static<E['in']>
export type Out<E extends Endpoint> = E['out'] extends TNull ? void : Static<E['out']>

export interface Envelope<T> {
  /**
   * 0: done, and `msg` is empty or something to know about it. Anything else: refused, nothing changed, and `msg` says
   * why.
   */
  code: number
  msg: string
  data: T
}

export const SESSION_ENDED = '登录状态已过期'

/** The code of an upload that is refused for now: the same file may be stored later. */
export const NO_ROOM = 507

/** The code of a refusal because somebody else has changed the same. `data` holds those fields as they are now. */
export const OVERTAKEN = 409

/** The code of a refusal because people who were chosen have left. `data` holds their ids. */
export const LEFT = 410

/**
 * What the sender of a form knows that its record may hold: first what the form showed before anything was changed,
 * then what else he means to replace, such as his own try whose answer got lost.
 */
export interface Known<Form> {
  loaded?: Partial<Form>[]
}

/** How many questions one request can carry. */
export const MOST_TOGETHER = 20
