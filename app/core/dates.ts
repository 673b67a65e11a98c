/** Milliseconds, as a number or in digits, or a local date such as 2024-03-05 08:07:09. */
export type DateValue = Date | number | string | null | undefined

export function readDate(value: DateValue): Date | undefined {
  if (!value) return undefined
  const milliseconds = Number(value)
  // With slashes a bare day is local midnight; with hyphens it would be midnight in Greenwich.
  const date = new Date(Number.isNaN(milliseconds) ? String(value).replaceAll('-', '/') : milliseconds)
  return Number.isNaN(date.getTime()) ? undefined : date
}

const partsOf = (date: Date) => [
  date.getFullYear(),
  date.getMonth() + 1,
  date.getDate(),
  date.getHours(),
  date.getMinutes(),
  date.getSeconds(),
  Math.floor(date.getMonth() / 3) + 1,
  date.getMilliseconds(),
]

const padded = (part: string, run: string) => part.padStart(run.length, '0')

/**
 * Writes a date by a pattern. `letters` names year, month, day, hour, minute, second, quarter and
 * millisecond, in this order; the first run of each letter in the pattern is replaced.
 */
export function writeDate(date: Date, pattern: string, letters: string, fit = padded): string {
  const parts = partsOf(date)
  return [...letters].reduce(
    (text, letter, index) => text.replace(new RegExp(`${letter}+`), run => fit(String(parts[index]), run)),
    pattern,
  )
}

/** 'YYYY-mm-dd HH:MM:SS' */
export const sformatDate = (date: Date, pattern: string) => writeDate(date, pattern, 'YmdHMS')

/** 'yyyy-MM-dd hh:mm:ss', also q and S */
export const dateFormat = (date: Date, pattern: string) =>
  writeDate(date, pattern, 'yMdhmsqS', (part, run) => {
    if (run.startsWith('y')) return part.slice(-run.length)
    if (run.startsWith('S')) return part + run.slice(1)
    return run.length > 1 ? part.padStart(2, '0') : part
  })

/** The day of a card: year and month in full, the day without a zero, and room before what follows. */
export function yearAndMonth(value: DateValue): string {
  const date = readDate(value)
  return date ? sformatDate(date, 'YYYY-mm-d  ') : ''
}

/** A day as 2024-03-05, so many days from now. */
export const dayFromNow = (days: number, now = new Date()) =>
  dateFormat(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days), 'yyyy-MM-dd')

/** Ask for it when it is needed. What stays on the screen overnight has `useToday`. */
export const today = () => dayFromNow(0)

/** The first ('s') or last day of a month. */
export function getMonth(kind: string, year: number | string, month: number | string): string {
  const day = kind === 's' ? 1 : new Date(Number(year), Number(month), 0).getDate()
  return `${year}-${String(month).padStart(2, '0')}-${String(day).padStart(2, '0')}`
}

/** Every day from the first to the last, with its weekday. */
export function getMonthBetween(first: string, last: string): { sday: string; sweek: string }[] {
  const days = []
  const date = readDate(first)
  // Up to the end of the last day: where clocks change at midnight, a day may begin at one.
  const end = readDate(last)?.setHours(23, 59, 59)
  while (date && end && date.getTime() <= end) {
    days.push({ sday: dateFormat(date, 'yyyy-MM-dd'), sweek: '日一二三四五六'.charAt(date.getDay()) })
    date.setDate(date.getDate() + 1)
  }
  return days
}

/** Today from its first to its last second, under the names that a query gives them. */
export function getTodayTimes<Begin extends string = 'beginUpTime', End extends string = 'endUpTime'>(
  begin = 'beginUpTime' as Begin,
  end = 'endUpTime' as End,
) {
  const day = today()
  return { [begin]: `${day} 00:00:00`, [end]: `${day} 23:59:59` } as Record<Begin | End, string>
}

export function getYearTimes(instant: number) {
  const year = new Date(instant).getFullYear()
  return { beginTimeStartTime: `${year}-01-01 00:00:00`, beginTimeEndTime: `${year}-12-31 23:59:59` }
}

/** The start of a day in milliseconds; of today, if none is given. */
export const getDateMidnight = (value: DateValue = Date.now()) => readDate(value)?.setHours(0, 0, 0, 0)
