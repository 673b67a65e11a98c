import { readDate, writeDate, type DateValue } from './dates'
import { toFmtMoney } from './formats'

export function fdatetime(value: DateValue, pattern = 'yyyy-mm-dd hh:MM'): string {
  const date = readDate(value)
  return date ? writeDate(date, pattern, 'ymdhM') : ''
}

export const fdate = (value: DateValue) => fdatetime(value, 'yyyy-mm-dd')
export const fdateym = (value: DateValue) => fdatetime(value, 'yyyy-mm')

/** A period as it is sent: the days that the phone shows, wherever its clock stands. */
export const withDays = <Form extends { beginTime: DateValue; endTime: DateValue }>(form: Form) => ({
  ...form,
  beginTime: fdate(form.beginTime),
  endTime: fdate(form.endTime),
})

/** The label of a code. Without a map the code itself, with a map that lacks it nothing. */
export function fdict(code: string | number | null | undefined, labels?: Record<string, string> | null): string {
  const key = String(code ?? '')
  if (!labels) return key
  const label: unknown = labels[key]
  // What every object inherits (`constructor` …) is no label.
  return typeof label === 'string' ? label : ''
}

export const fmtMoney = toFmtMoney
