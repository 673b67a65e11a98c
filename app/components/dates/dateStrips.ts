/*
 * Builds the items of a strip of days or months, oldest first.
 */
import { dateFormat, dayFromNow, getMonthBetween } from '../../core/dates'

export interface StripItem {
  value: string
  label: string
  week?: string
  disabled?: boolean
}

export const stripOfDays = (first: string, last: string): StripItem[] =>
  getMonthBetween(first, last).map(({ sday, sweek }) => ({ value: sday, label: sday.slice(-2), week: sweek }))

/** The seven days up to today, or up to yesterday. */
export const lastSevenDays = (withToday: boolean, now = new Date()) =>
  withToday
    ? stripOfDays(dayFromNow(-6, now), dayFromNow(0, now))
    : stripOfDays(dayFromNow(-7, now), dayFromNow(-1, now))

/** The seven months before this one. */
export const lastSevenMonths = (now = new Date()): StripItem[] =>
  [7, 6, 5, 4, 3, 2, 1].map(months => {
    // Counting from the first of the month avoids an overflow, as 31 February would become March.
    // In January 2024 the month index 0 - 1 gives December 2023.
    const value = dateFormat(new Date(now.getFullYear(), now.getMonth() - months, 1), 'yyyy-MM')
    return { value, label: `${value.slice(-2)}月` }
  })
