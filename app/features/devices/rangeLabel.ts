import { rangeOf, type DateRange } from '../../components/dates/dateRanges'

const names = { 近一月: '近一个月', 近一周: '近七天', 本月: '本月', 本周: '本周' } as const

/** A range by its name if it has one, else by its first and last day. */
export function rangeLabel(range: DateRange, now = new Date()): string {
  const known = (Object.keys(names) as (keyof typeof names)[]).find(name => rangeOf(name, now).join() === range.join())
  return known ? names[known] : range.join('   至   ')
}
