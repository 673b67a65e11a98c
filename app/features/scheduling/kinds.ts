import type { Envelope } from '../../../contract/core/endpoint'
import type { DayStatus, Scheduling } from '../../../contract/scheduling/endpoints'
import type { Row } from './grid'
import type { Offer } from './offers'
import { people } from './people'
import { teams } from './teams'

export type Person = Omit<Row, 'dateList'>

export interface ShiftOfDay {
  scheduling: string
  beginTime: string
  endTime: string
  names: string[]
}

/** A published range: its rows, and for people how many work each shift on each day. */
interface Published {
  rows: Row[]
  counts?: Record<string, Record<string, number>>
}

/** What differs between the schedule of a team's people and that of a district's teams. */
export interface Kind {
  noun: '人员' | '班组'
  /** What they are counted in. */
  unit: '人' | '组'
  /** What tells one row from another. */
  key: 'jobNumber' | 'id'
  choose: { title: string; grid: string }
  /** Only days with a shift system can be planned, and the page has to know it. */
  ownSystem: boolean
  statuses(beginTime: string, endTime: string): Promise<Envelope<DayStatus[]>>
  shiftsOn(date: string, schedulingId: string): Promise<Envelope<ShiftOfDay[]>>
  candidates(): Promise<Envelope<Person[]>>
  view(beginTime: string, endTime: string, isChange?: boolean): Promise<Envelope<Published>>
  publish(plan: Plan): Promise<Envelope<unknown>>
}

export interface Plan {
  startDate: string
  endDate: string
  rows: Row[]
  /** The shift system of the schedule: for teams that of the last setting. */
  system?: Pick<Offer, 'classType' | 'classTypeId'>
  isChange?: boolean
  /** The grid as it was read, and as it was sent without an answer. */
  known: Row[][]
}

/** Whoever opened the form learns the first of the days that were published. */
export interface PlanFormPayload {
  onPublished?: (first: string) => void
}
export interface GridPayload extends PlanFormPayload {
  rows: Row[]
  schedule: Scheduling[]
}

export const kinds = { people, teams }
export type KindName = keyof typeof kinds
