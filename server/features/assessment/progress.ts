import { groupBy } from '../../core/groups'

export interface Progress {
  assessed: number
  open: number
}

/** How many rows are done and how many are open, by the day or month that each counts for. Those of none are left out. */
export function countsByDate<Row>(assessed: Row[], open: Row[], dateOf: (row: Row) => string): Map<string, Progress> {
  const [done, waiting] = [groupBy(assessed, dateOf), groupBy(open, dateOf)]
  const dates = [...done.keys(), ...waiting.keys()].filter(Boolean)
  return new Map(
    dates.map(date => [date, { assessed: done.get(date)?.length ?? 0, open: waiting.get(date)?.length ?? 0 }]),
  )
}
