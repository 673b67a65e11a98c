// @vitest-environment happy-dom
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { settled, soon, top } from '../../testing'
import { seen, show, startPlaces, tap } from '../testing'
import DateRangeLine from './DateRangeLine.vue'
import DateRangePopup from './DateRangePopup.vue'
import { fdatetime } from '../../core/filters'
import JaDatepicker from './JaDatepicker.vue'
import KtDatepicker from './KtDatepicker.vue'
import MonthButton from './MonthButton.vue'
import PeriodField from './PeriodField.vue'
import PeriodLine from './PeriodLine.vue'
import TimeChose from './TimeChose.vue'

// The limits and default days expected below are counted from this clock: 2017 and 2037 lie ten
// years to either side of it. Timers stay real, since Date alone is faked.
beforeAll(() => {
  // A clock that goes on: what is tapped in the moment in which it was drawn does nothing.
  vi.useFakeTimers({
    now: new Date('2027-03-10T14:25'),
    toFake: ['Date'],
    shouldAdvanceTime: true,
    advanceTimeDelta: 1,
  })
  startPlaces()
})
afterAll(() => void vi.useRealTimers())

/** The ends of each column of the wheel, and what it stands on. */
const wheel = () =>
  [...top().querySelectorAll('.van-picker-column')]
    .map(column => {
      // The items stand in order, so the first and the last show the limits: months 3 to 12
      // standing on 3 read as '3月-12月:3月'.
      const items = [...column.querySelectorAll('.van-picker-column__item')].map(({ textContent }) => textContent)
      const at = column.querySelector('.van-picker-column__item--selected')?.textContent
      return `${items[0]}-${items.at(-1)}:${at}`
    })
    .join(' ')
/**
 * A text with a time is read as local time, a date alone as midnight UTC.
 */
const at = (date: string) => new Date(date).getTime()
const written = (time: unknown) => fdatetime(time as number)

test('a date in milliseconds keeps its time, and by default begins now', async () => {
  const { props } = await show(KtDatepicker, { modelValue: '' })
  expect(seen()).toBe('请选择时间')
  await tap('请选择时间')
  // Without a value the wheel stands on the day of the clock, which is its lower limit too, so the
  // months begin at 3 and the days at 10.
  expect(wheel()).toBe('2027年-2037年:2027年 3月-12月:3月 10日-31日:10日')
  await tap('取消')
  props.modelValue = at('2027-03-10T14:25:36.789')
  // The new value has to be drawn before its text can be tapped.
  await settled()
  await tap('2027-03-10', '11日', '确定')
  // The wheel has no column for the time, so 14:25:36.789 must come through unchanged while the
  // 10th becomes the 11th.
  expect([seen(), props.modelValue]).toEqual(['2027-03-11', at('2027-03-11T14:25:36.789')])
})

// A limit cuts a column only while the columns before it stand on that limit: up to 2027-04-05 the
// wheel stands in March, so the days still run to 31. The last row shows that `after` moves the
// wheel to 6 May but leaves the months beginning at 3.
test.each([
  ['any day', { isSetMinDate: false }, '2017年-2037年:2027年 1月-12月:3月 1日-31日:10日'],
  ['from a day on', { minDate: at('2027-02-01') }, '2027年-2037年:2027年 2月-12月:3月 1日-31日:10日'],
  ['up to a day', { maxDate: at('2027-04-05') }, '2027年-2027年:2027年 3月-4月:3月 10日-31日:10日'],
  [
    'minutes',
    { mode: 'dateminute', modelValue: at('2027-03-11T08:07') },
    '2027年-2037年:2027年 3月-12月:3月 10日-31日:11日 0时-23时:8时 0分-59分:7分',
  ],
  ['months', { mode: 'year-month' }, '2027年-2037年:2027年 3月-12月:3月'],
  ['not before the beginning', { after: at('2027-05-06') }, '2027年-2037年:2027年 3月-12月:5月 1日-31日:6日'],
])('a date in milliseconds: %s', async (_, given, columns) => {
  await show(KtDatepicker, { modelValue: '', title: '日期', ...given })
  // An empty field is tapped by its placeholder, whatever is drawn after it. A value in minutes
  // has a space of its own, as in '2027-03-11 08:07', so there the whole text is needed.
  await tap(seen().split(' ')[0] === '请选择时间' ? '请选择时间' : seen())
  expect.soft(wheel()).toBe(columns)
})

// By default the time is not kept: 08:07:09 comes back as 00:00:00. With 'date' it is left out,
// and with 'datetime' the minutes stay and the seconds become 00.
test.each([
  [{}, '2027-03-05 08:07:09', '2027-03-05', '2027-03-06 00:00:00'],
  [{ mode: 'dateminute', valueFormat: 'date' }, '2027-03-05 08:07', '2027-03-05 08:07', '2027-03-06'],
  [{ mode: 'dateminute', valueFormat: 'datetime' }, '2027-03-05 08:07', '2027-03-05 08:07', '2027-03-06 08:07:00'],
])('a date is written as its form has it: %o', async (given, modelValue, text, changed) => {
  const { props } = await show(JaDatepicker, { modelValue, ...given })
  expect(seen()).toBe(text)
  await tap(text, '6日', '确定')
  expect(props.modelValue).toBe(changed)
})

test('an application has its dates between the first and the last', async () => {
  // The limits are given in milliseconds and `after` as a text; both have to work together.
  const limits = { minDate: at('2027-03-02'), maxDate: at('2027-04-05'), after: '2027-03-08' }
  await show(JaDatepicker, { modelValue: '', ...limits })
  await tap('请选择')
  expect(wheel()).toBe('2027年-2027年:2027年 3月-4月:3月 2日-31日:8日')
  await tap('取消')
  // Opening the wheel on the 8th chooses nothing, so the field is still empty after cancelling.
  expect(seen()).toBe('请选择')
})

test('the end of a task opens at its beginning', async () => {
  const { props } = await show(PeriodField, { begin: at('2027-03-12T00:00'), end: '' })
  expect(seen()).toBe('任务时间 2027-03-12 至 请选择时间')
  await tap('请选择时间')
  expect(wheel()).toBe('2027年-2037年:2027年 3月-12月:3月 10日-31日:12日')
  await tap('确定')
  // The day comes from the beginning and the time from the clock, so the end is 14:25 on the 12th
  // and not the same moment as the beginning.
  expect([written(props.begin), written(props.end)]).toEqual(['2027-03-12 00:00', '2027-03-12 14:25'])
  // Without a beginning the wheel falls back to the day of the clock, and `isSetMinDate` opens the
  // years before it.
  await show(PeriodField, { begin: '', end: '', isSetMinDate: false })
  await tap('请选择时间')
  expect(wheel()).toBe('2017年-2037年:2027年 1月-12月:3月 1日-31日:10日')
})

// Both take a month as their value, so the wheel has no column of days. It must reach back before
// the clock, as 2027-02 is already past.
test.each([
  ['a list', MonthButton, {}],
  ['a page', PeriodLine, {}],
])('the month of %s changes with the wheel', async (_, part, given) => {
  const { props } = await show(part, { modelValue: '2027-02', ...given })
  await tap('2027-02')
  expect(wheel()).toBe('2017年-2037年:2027年 1月-12月:2月')
  await tap('5月', '确定')
  expect([props.modelValue, seen()]).toEqual(['2027-05', '2027-05'])
})

test('a range has two days, or one, and can be cleared', async () => {
  const { props } = await show(DateRangeLine, { modelValue: ['2027-03-01', '2027-03-02'] })
  expect(seen()).toBe('2027-03-01 至 2027-03-02 清除日期')
  // Two equal days stand for a single day, which is written once.
  props.modelValue = ['2027-03-01', '2027-03-01']
  await settled()
  expect(seen()).toBe('2027-03-01 清除日期')
  await tap('清除日期')
  // Clearing leaves undefined and not an empty pair, and the button for clearing goes as well.
  expect([props.modelValue, seen()]).toEqual([undefined, ''])
})

test('a range is chosen with two taps', async () => {
  const { props } = await show(DateRangePopup, { show: true, first: '2027-03-02', last: '2027-03-20' })
  const day = async (text: string) => {
    // A cell may hold words beside its number, so only the digits are compared. The first match
    // will do, because both limits lie in the same month.
    const found = [...top().querySelectorAll<HTMLElement>('.van-calendar__day')].find(
      ({ textContent }) => textContent!.replace(/\D/g, '') === text,
    )!
    found.click()
    await settled()
    return found.className
  }
  // The 1st and the 21st lie one day outside the limits on either side.
  expect(await day('1')).toContain('disabled')
  expect(await day('21')).toContain('disabled')
  await day('5')
  // The first tap is only half a range: nothing is written yet and the popup stays open.
  expect([props.modelValue, props.show]).toEqual([undefined, true])
  await day('8')
  expect([props.modelValue, props.show]).toEqual([['2027-03-05', '2027-03-08'], false])
  // The second tap closed the popup, so it is opened again. Tapping one day twice gives a range of
  // that day, with both ends equal.
  props.show = true
  await settled()
  await day('9')
  await day('9')
  expect(props.modelValue).toEqual(['2027-03-09', '2027-03-09'])
})

test('an export is about a named range, or about two days', async () => {
  const { told } = await show(TimeChose, { typeShow: true, startDate: '2027-03-01', endDate: '2027-03-04' })
  expect(wheel()).toBe('1990年-2027年:2027年 1月-12月:3月 1日-31日:1日')
  await tap('近一周')
  expect(seen()).toContain('2027-03-03 2027-03-10')
  const named = () => [...top().querySelectorAll('.chosen')].map(({ textContent }) => textContent)
  // The start is the end being edited, so it is marked together with the name of the range.
  expect(named()).toEqual(['近一周', '2027-03-03'])
  await tap('2027-03-10', '8日')
  // Once the end moves from the 10th to the 8th, the days no longer fit 近一周 and the name loses its
  // mark.
  expect(named()).toEqual(['2027-03-08'])
  await tap('确定')
  expect(told[0]).toEqual(['returnDate', { startTime: '2027-03-03', endTime: '2027-03-08', isclose: false }])
  // The message about closing comes after the one with the days, so it is waited for.
  await soon(() => expect(told[1]).toEqual(['returnDate', { isclose: true }]))
  // Without days both ends are today, and without `typeShow` no names are offered.
  await show(TimeChose)
  expect(seen()).toContain('2027-03-10 2027-03-10')
  expect(seen()).not.toContain('近一周')
})
