import { isShift } from '../../contract/scheduling/shifts'
import { addDays } from '../core/dates'
import { moveTo } from '../testing'

interface Team {
  id: string
  leader: string
  people: string[]
  /** The shifts of the team, each with its end: days after that of the shift, and the time. */
  ends: Record<string, [number, string]>
}
/** For tests of how teams work over some time. */
export const teams: Team[] = [
  {
    ...{ id: 'team-1-1', leader: 'C1001', people: [1, 2, 3, 4, 5, 6].map(number => `A100${number}`) },
    ends: { 早班: [0, '16:00'], 中班: [1, '00:00'], 夜班: [0, '08:00'] },
  },
  {
    ...{ id: 'team-1-2', leader: 'C1002', people: [1, 2, 3, 4, 5, 6].map(number => `A101${number}`) },
    ends: { 白班: [0, '20:00'], 晚班: [1, '08:00'] },
  },
]

/** Everybody changes the shift each week, and rests on another day. */
export const shiftOf = ({ ends }: Team, place: number, day: number) => {
  const names = Object.keys(ends)
  return (day + place) % 7 === 5 ? '休' : names[(place + Math.floor((day + place) / 7)) % names.length]!
}

interface Turn {
  who: string
  date: string
  shift: string
}

/** The shifts that these people work on some days. */
export const turnsOf = (shifts: { who: string; planned: Record<string, string> }[], days: string[]): Turn[] =>
  shifts.flatMap(({ who, planned }) =>
    days.flatMap(date => (isShift(planned[date]!) ? [{ who, date, shift: planned[date]! }] : [])),
  )

/** So many minutes after a shift has ended, in the words of `moveTo`. */
export function endOf({ ends }: Team, { date, shift }: Turn, minutes: number): string {
  const [after, time] = ends[shift]!
  const end = new Date(`${addDays(date, after)}T${time}:00+08:00`).getTime()
  return new Date(end + (8 * 60 + minutes) * 60_000).toISOString().slice(0, 16)
}

/** Runs the clock: what happens at which time, in order. */
export async function play(events: [time: string, happens: () => Promise<unknown>][]) {
  for (const [time, happens] of events.toSorted(([one], [other]) => one.localeCompare(other))) {
    moveTo(time)
    await happens()
  }
}
