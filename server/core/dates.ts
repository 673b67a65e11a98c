import './settings'

export const two = (value: number) => String(value).padStart(2, '0')

/** yyyy-MM-dd, the form in which days are stored and answered. */
export const day = (date: Date) => `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

/** yyyy-MM-dd HH:mm:ss, the form in which instants are stored and answered; sorts as text. */
export const instant = (date: Date) =>
  `${day(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

export const today = () => day(new Date())
export const now = () => instant(new Date())

/**
 * Reads a date in any form that phones send: milliseconds, yyyy-MM-dd, yyyy-M-d, yyyy-MM,
 * with a time, or ISO text with a zone.
 */
export function parseDate(value: unknown): Date | undefined {
  if (value instanceof Date) return value
  const text = String(value ?? '').trim()
  if (/^\d{11,14}$/.test(text)) return new Date(Number(text))
  if (/^\d{4}-\d\d-\d\dT.*(Z|[+-]\d\d:?\d\d)$/.test(text)) return valid(new Date(text))
  const parts = /^(\d{4})[-/.](\d{1,2})(?:[-/.](\d{1,2}))?(?:[ T](\d{1,2}):(\d{1,2})(?::(\d{1,2}))?(?:\.\d+)?)?$/.exec(
    text,
  )
  if (!parts) return undefined
  const [year, month, date = 1, hour = 0, minute = 0, second = 0] = parts
    .slice(1)
    .map(part => (part === undefined ? undefined : Number(part))) as [number, number]
  const read = new Date(year, month - 1, date, hour, minute, second)
  return read.getMonth() === month - 1 && read.getDate() === date ? read : undefined
}

const valid = (date: Date) => (Number.isNaN(date.getTime()) ? undefined : date)

export const hasTime = (value: unknown) => /\d:\d|^\d{11,14}$/.test(String(value))

export const secondsSince = (time: string) => Math.round((Date.now() - parseDate(time)!.getTime()) / 1000)

export const secondsAfter = (time: string, seconds: number) =>
  instant(new Date(parseDate(time)!.getTime() + seconds * 1000))

export function addDays(from: string, days: number): string {
  const date = parseDate(from)!
  date.setDate(date.getDate() + days)
  return day(date)
}

/** The first day of the week that a day is in. */
export const mondayOf = (value: string): string => addDays(value, -((parseDate(value)!.getDay() + 6) % 7))

/** The first and last day of a month, given as yyyy-MM or any day of it. */
export function monthOf(value: string): { first: string; last: string } {
  const [year, month] = value.split('-').map(Number) as [number, number]
  return { first: day(new Date(year, month - 1, 1)), last: day(new Date(year, month, 0)) }
}
