import { readDate } from '../../core/dates'

/** The days from the first to the last, both counted. A day that comes too early makes none. */
export function daysOf(first: string, last: string): number {
  const [from, to] = [readDate(first), readDate(last)]
  return from && to ? Math.max(0, Math.round((to.getTime() - from.getTime()) / 86_400_000) + 1) : 0
}
