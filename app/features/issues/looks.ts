import { Role } from '../../../contract/core/roles'
import type { IssueKey } from '../../../contract/issues/kinds'
import type { Field, Values } from './fields'
import { accident } from './kinds/accident'
import { hidden } from './kinds/hidden'
import { quality } from './kinds/quality'
import { other, standard } from './kinds/standard'
import { three } from './kinds/three'
import type { AnyRecord, Row } from './rows'

export interface Card {
  /** Stands out at the top, with a date at the right. */
  head?: Row
  date?: keyof AnyRecord & `${string}Time`
  /** How far it is stands above the rows instead of after them. */
  statusFirst?: boolean
  /** Empty entries are skipped. */
  rows: readonly (Row | false | undefined)[]
}

/** What the leaders' pages have, and where those of others differ. */
export type Copies<T> = { [Role.leader]: T } & Partial<Record<Role, T>>
export const copyOf = <T>(role: Role, copies: Copies<T>): T => copies[role] ?? copies[Role.leader]

/** How the screens show a kind of issue, and what they ask about it. */
export interface Look {
  /** The fields of a report, group by group. */
  form: Field[][]
  /** What is wrong with a report whose fields are all right. */
  fault?: (report: Values, role: Role) => string | false
  /** A record in the list. */
  card: Copies<Card>
  /** A record in full, as it was reported. */
  details: Copies<Card[]>
  /** What stands above it there, with who put it right and whether that was accepted. */
  heading?: Partial<Record<Role, string>>
  /** A record in the overview of the year. */
  year: Card['rows']
}

/** In the order of the overview's tabs. */
export const looks: Record<IssueKey, Look> = { three, hidden, accident, quality, standard, else: other }
