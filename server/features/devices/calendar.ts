import { addDays, day, mondayOf, monthOf, parseDate } from '../../core/dates'

/** How often something is checked or maintained, in the order in which pages show it. */
export const cycles = ['每天', '每周', '每月', '每季度', '每年'] as const
export type Cycle = (typeof cycles)[number]

export interface Period {
  firstDay: string
  lastDay: string
}

const months = (first: Date, count: number): Period => ({
  firstDay: day(first),
  lastDay: day(new Date(first.getFullYear(), first.getMonth() + count, 0)),
})

const periods: Record<Cycle, (of: string, date: Date) => Period> = {
  每天: of => ({ firstDay: of, lastDay: of }),
  每周(of) {
    const monday = mondayOf(of)
    return { firstDay: monday, lastDay: addDays(monday, 6) }
  },
  每月(of) {
    const { first, last } = monthOf(of)
    return { firstDay: first, lastDay: last }
  },
  每季度: (_, date) => months(new Date(date.getFullYear(), date.getMonth() - (date.getMonth() % 3), 1), 3),
  每年: (_, date) => months(new Date(date.getFullYear(), 0, 1), 12),
}

/** The period of a cycle that a day lies in. Weeks begin on Monday. */
export const periodOf = (cycle: Cycle, of: string): Period => periods[cycle](of, parseDate(of)!)

/** When the cycle after that of a day begins. */
export const nextPeriod = (cycle: Cycle, of: string): string => addDays(periodOf(cycle, of).lastDay, 1)

/** The periods from that of one day to that of another. */
export function periodsBetween(cycle: Cycle, from: string, to: string): Period[] {
  const found: Period[] = []
  for (let first = from; first <= to; first = nextPeriod(cycle, first)) found.push(periodOf(cycle, first))
  return found
}
