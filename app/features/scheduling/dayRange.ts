import type { DateRange } from '../../components/dates/dateRanges'
import { addDays } from '../../components/dates/monthGrid'

/** The days that can be chosen, and what has been tapped of a range. */
export interface Window {
  start: string
  end?: string
  first?: string
}

const MOST = 31

/** The first tap of a range moves the window around it: never back, and never into the past. */
export function windowAround({ start }: Window, first: string, today: string): Window {
  const earliest = addDays(first, -MOST)
  return { start: earliest > today ? earliest : start, end: addDays(first, MOST), first }
}

/** The first days that can be chosen, up to a week of them: from the day that has been tapped, if one has. */
export function firstFree(
  days: readonly { date: string }[],
  marks: Record<string, string>,
  tapped = '',
): DateRange | undefined {
  const first = days.findIndex(({ date }) => date >= tapped && !marks[date])
  if (first < 0) return undefined
  const week = days.slice(first, first + 7)
  const taken = week.findIndex(({ date }) => marks[date])
  return [week[0]!.date, week.at(taken < 0 ? -1 : taken - 1)!.date]
}

/** The range between two taps, whichever was first; nothing if it touches a marked day. */
export function rangeBetween(one: string, other: string, marks: Record<string, string>): DateRange | undefined {
  const [first, last] = one < other ? [one, other] : [other, one]
  return Object.keys(marks).some(day => first <= day && day <= last) ? undefined : [first, last]
}
