import type { Endpoint, In, Out } from '../../contract/core/endpoint'
import type { Role } from '../../contract/core/roles'
import { refuse } from './refusal'

/** Who asks, known from the session token alone. */
export interface Me {
  id: string
  name: string
  jobNumber: string
  avatar: string
  role: Role
  /** The user's own unit: a team, or a district for its own people. */
  orgId: string
}

/** Where a request comes from. */
export interface Visitor {
  /** That of the line: a household, or a whole mine. */
  address: string
  /** The token that came along, whatever it is for. */
  token: string
  /** Says something beside the answer: what was asked is done, but not all of it as he thinks. */
  addNote: (message: string) => void
}

type Answer<E extends Endpoint> = Out<E> | Promise<Out<E>>

/**
 * What carries out one endpoint, inside one transaction: whatever is refused or fails has changed
 * nothing. An asynchronous handler is inside it up to its first `await`; what it writes later it
 * wraps in `transaction` itself.
 */
type Handler<E extends Endpoint> = E extends { open: true }
  ? (input: In<E>, visitor: Visitor) => Answer<E>
  : (input: In<E>, me: Me, visitor: Visitor) => Answer<E>

export type Handlers<Endpoints extends Record<string, Endpoint>> = {
  [Name in keyof Endpoints]: Handler<Endpoints[Name]>
}

/** Some of a feature's endpoints, by the pattern of their names: for handlers that fill several files. */
export type Only<Endpoints, Names extends string> = Pick<Endpoints, Extract<keyof Endpoints, Names>>

export function allow(me: Me, role: Role): void {
  if (me.role !== role) refuse('您没有此操作的权限')
}

/** A handler that serves one role only. */
export const onlyFor =
  <Sent, Result>(role: Role, work: (sent: Sent, me: Me) => Result) =>
  (sent: Sent, me: Me): Result => {
    allow(me, role)
    return work(sent, me)
  }
