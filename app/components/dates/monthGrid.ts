import { dateFormat, readDate } from '../../core/dates'

export interface GridDay {
  date: string
  day: number
  isOutside: boolean
}

const written = (date: Date) => dateFormat(date, 'yyyy-MM-dd')
const partsOf = (date: string) => date.split('-').map(Number) as [year: number, month: number, day: number]

/** Writes '2024-3-7' as '2024-03-07'. Without a date it is today. */
export const longDate = (date?: string | number) => written(readDate(date) ?? new Date())

export function addDays(date: string, days: number): string {
  const [year, month, day] = partsOf(date)
  return written(new Date(year, month - 1, day + days))
}

/** The same day of another month, or its last day if that month is shorter. */
export function addMonths(date: string, months: number): string {
  const [year, month, day] = partsOf(date)
  const last = new Date(year, month + months, 0)
  return written(new Date(last.getFullYear(), last.getMonth(), Math.min(day, last.getDate())))
}

/** The weeks of a month, from Sunday to Saturday: five, or six if needed. */
export function monthGrid(date: string): GridDay[][] {
  const [year, month] = partsOf(date)
  const lead = new Date(year, month - 1, 1).getDay()
  const rows = lead + new Date(year, month, 0).getDate() > 35 ? 6 : 5
  return Array.from({ length: rows }, (_, row) =>
    Array.from({ length: 7 }, (_, column) => {
      const day = new Date(year, month - 1, 1 - lead + row * 7 + column)
      return { date: written(day), day: day.getDate(), isOutside: day.getMonth() !== month - 1 }
    }),
  )
}

export const weekOf = (date: string) => monthGrid(date).find(week => week.some(day => day.date === date))!
