/*
 * Checks how dates are written, listed and bounded, in local time throughout. The tables pair a
 * pattern or a range with the exact text expected. Tests that depend on the clock or the time zone
 * replace it, and the hook after each test puts the real one back.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  dateFormat,
  getDateMidnight,
  getMonth,
  getMonthBetween,
  getTodayTimes,
  getYearTimes,
  sformatDate,
  yearAndMonth,
} from './dates'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

/**
 * Months count from 0, so this is 7 May. The parts of one digit show where a pattern pads with
 * zeros.
 */
const date = new Date(2024, 4, 7, 9, 3, 4, 5)

// Only the first run of a letter is replaced, so the last M of 'yy MMM-M' stays. `dateFormat` pads
// a month to two digits at most and cuts the year to the run; `sformatDate` pads to the full run
// and cuts nothing, hence '2024 005'.
test.each([
  [dateFormat, 'yyyy-MM-dd hh:mm:ss', '2024-05-07 09:03:04'],
  [dateFormat, 'M.d', '5.7'],
  [dateFormat, 'yy MMM-M', '24 05-M'],
  [dateFormat, 'q S', '2 5'],
  [sformatDate, 'YYYY-mm-dd HH:MM', '2024-05-07 09:03'],
  [sformatDate, 'Y-m-d', '2024-5-7'],
  [sformatDate, 'YY mmm S', '2024 005 4'],
])('%o writes %s', (write, pattern, text) => {
  expect(write(date, pattern)).toBe(text)
})

// The last days cover the leap year rule: 1900 has no 29 February, but 2000, divisible by 400, has
// one.
test.each([
  ['s', '2023', '7', '2023-07-01'],
  ['s', '2023', '07', '2023-07-01'],
  ['e', 2023, 11, '2023-11-30'],
  ['e', 2024, 2, '2024-02-29'],
  ['e', 1900, 2, '1900-02-28'],
  ['e', 2000, 2, '2000-02-29'],
])('the month bound %s of %s-%s', (kind, year, month, day) => {
  expect(getMonth(kind, year, month)).toBe(day)
})

// In São Paulo 4 November 2018 began at one. Stepping on from there reaches the 5th at one as
// well, so that day is listed only because the range runs to the end of its last day.
test.each([
  ['across a leap day', 'Asia/Shanghai', '2024-02-27', '2024-03-01', '27二 28三 29四 01五'],
  ['for a single day', 'Asia/Shanghai', '2024-02-27', '2024-02-27', '27二'],
  ['where a day begins at one', 'America/Sao_Paulo', '2018-11-03', '2018-11-05', '03六 04日 05一'],
  ['not at all backwards', 'Asia/Shanghai', '2024-03-01', '2024-02-27', ''],
  ['not at all without an end', 'Asia/Shanghai', '2024-03-01', '', ''],
])('days are listed %s', (_what, zone, first, last, days) => {
  vi.stubEnv('TZ', zone)
  expect(
    getMonthBetween(first, last)
      .map(({ sday, sweek }) => sday.slice(8) + sweek)
      .join(' '),
  ).toBe(days)
})

test('ranges and starts of days are local', () => {
  // One second before midnight, a range reckoned in another zone than the local one could fall on
  // a different day.
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 23, 59, 59) })
  const midnight = new Date(2024, 2, 5).getTime()
  expect(getTodayTimes('beginTime', 'endTime')).toEqual({
    beginTime: '2024-03-05 00:00:00',
    endTime: '2024-03-05 23:59:59',
  })
  expect(getDateMidnight()).toBe(midnight)
  expect(getDateMidnight('2024-03-05 15:30:00')).toBe(midnight)
  expect(getYearTimes(new Date(2024, 0, 1).getTime())).toEqual({
    beginTimeStartTime: '2024-01-01 00:00:00',
    beginTimeEndTime: '2024-12-31 23:59:59',
  })
})

test('the day of a card', () => {
  // The day loses its zero while the month keeps it, and the two spaces at the end belong to the
  // result.
  expect(yearAndMonth('2023-05-07 10:20:30')).toBe('2023-05-7  ')
  expect(yearAndMonth('')).toBe('')
})
