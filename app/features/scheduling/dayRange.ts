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

/** The range between two taps, whichever was first; nothing if it touches a marked day. */
export function rangeBetween(
  one: string,
  other: string,
  marks: Record<string, string>,
): [first: string, last: string] | undefined {
  const [first, last] = one < other ? [one, other] : [other, one]
  return Object.keys(marks).some(day => first <= day && day <= last) ? undefined : [first, last]
}
