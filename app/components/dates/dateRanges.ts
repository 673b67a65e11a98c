import { dateFormat } from '../../core/dates'

/** The first and last day of the current week (from Monday) and month. */
export function DateUtil(now = new Date()) {
  const [year, month, date, weekday] = [now.getFullYear(), now.getMonth(), now.getDate(), now.getDay() || 7]
  const formatDate = (value: Date) => dateFormat(value, 'yyyy-MM-dd')
  const getMonthDays = () => new Date(year, month + 1, 0).getDate()
  return {
    formatDate,
    getMonthDays,
    getStartDayOfWeek: () => formatDate(new Date(year, month, date + 1 - weekday)),
    getEndDayOfWeek: () => formatDate(new Date(year, month, date + 7 - weekday)),
    getStartDayOfMonth: () => formatDate(new Date(year, month, 1)),
    getEndDayOfMonth: () => formatDate(new Date(year, month, getMonthDays())),
  }
}

/** The ranges that can be chosen by name. */
export const types = ['本周', '本月', '近一周', '近一月'] as const

export function rangeOf(type: (typeof types)[number], now = new Date()): [start: string, end: string] {
  const { formatDate, getStartDayOfWeek, getEndDayOfWeek, getStartDayOfMonth, getEndDayOfMonth } = DateUtil(now)
  const daysAgo = (days: number) => formatDate(new Date(now.getTime() - days * 24 * 3600_000))
  switch (type) {
    case '本周':
      return [getStartDayOfWeek(), getEndDayOfWeek()]
    case '本月':
      return [getStartDayOfMonth(), getEndDayOfMonth()]
    case '近一周':
      return [daysAgo(7), daysAgo(0)]
    case '近一月':
      return [daysAgo(30), daysAgo(0)]
  }
}

/** A first and a last day. */
export type DateRange = [first: string, last: string]

/** The range as query fields, up to the last second of the last day. Empty without a range. */
export const timesOf = (range?: DateRange) => ({
  beginTime: range ? `${range[0]} 00:00:00` : '',
  endTime: range ? `${range[1]} 23:59:59` : '',
})
