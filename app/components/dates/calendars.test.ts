// @vitest-environment happy-dom
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { settled, top } from '../../testing'
import { answers, asked, said, seen, show, startPlaces, tap } from '../testing'
import { fdate } from '../../core/filters'
import MonthCalendar from './MonthCalendar.vue'
import MrqCalendar from './MrqCalendar.vue'
import MyCalendar from './MyCalendar.vue'
import RqCalendar from './RqCalendar.vue'
import RqCalendarEdit from '../unused/RqCalendarEdit.vue'
import RqCalendarPast from './RqCalendarPast.vue'
import SignCalendar from './SignCalendar.vue'
import { useMonthMarks } from './useMonthMarks'

beforeAll(() => {
  HTMLElement.prototype.scrollTo = () => undefined
  // A clock that goes on: what is tapped in the moment in which it was drawn does nothing.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, advanceTimeDelta: 1 })
  startPlaces()
})
// Set again before each test, because some of them move the clock to another day. The strips below
// count from this Wednesday.
beforeEach(() => void vi.setSystemTime(new Date('2027-03-10T14:25')))
afterAll(() => void vi.useRealTimers())

/** The app comes back to the foreground on another day. */
async function comeBack(day: string): Promise<void> {
  vi.setSystemTime(new Date(`${day}T08:00`))
  document.dispatchEvent(new Event('visibilitychange'))
  await settled()
}
const chosen = () => top().querySelector('[aria-pressed=true]')?.textContent
/** The days that are chosen, cannot be chosen or have a text. */
const special = () =>
  [...top().querySelectorAll('.week button')].map(day => seen(day)).filter(text => /✓|✗|班/.test(text))
const marked = () => top().querySelector('.marked, .today')?.textContent

// Without `isToday` the seven days end yesterday, and with it they end today. The months run up to
// the one before the current month, so March is missing.
test.each<[string, object, object, string]>([
  ['the months before this one', MrqCalendar, {}, '2027 02月 08月 09月 10月 11月 12月 01月 ✓ 02月'],
  [
    'the month that a page is about',
    MrqCalendar,
    { month: '2027-01' },
    '2027 01月 08月 09月 10月 11月 12月 ✓ 01月 02月',
  ],
  ['the last seven days', SignCalendar, {}, '三 03 四 04 五 05 六 06 日 07 一 08 ✓ 二 09'],
  [
    'the last seven days with today',
    SignCalendar,
    { isToday: true, day: '2027-03-08' },
    '四 04 五 05 六 06 日 07 ✓ 一 08 二 09 三 10',
  ],
  ['rankings', MyCalendar, { isToday: true }, '四 04 五 05 六 06 日 07 一 08 二 09 ✓ 三 10'],
])('%s', async (_, part, given, expected) => {
  await show(part, given)
  expect.soft(seen()).toBe(expected)
})

// The last two columns are what is chosen at first and after a return on 2 April: the previous
// month, yesterday, or today, depending on the strip.
test.each([
  [MrqCalendar, '01月', 'change', '2027-01', '02月', '03月'],
  [SignCalendar, '05', 'chooseDate', '2027-03-05', '09', '01'],
  [MyCalendar, '05', 'chooseDate', '2027-03-05', '09', '01'],
  [RqCalendarPast, '05', 'change', '2027-03-05', '10', '02'],
])('a strip tells what is chosen, and begins anew on another day', async (part, day, name, value, first, next) => {
  const { told } = await show(part)
  expect(chosen()).toContain(first)
  const places = [...top().querySelectorAll('button')].filter(({ textContent }) => textContent!.includes(day))
  // A strip of more than a month can hold the same number twice, such as 5 February and 5 March.
  // The last match is the later one.
  places.at(-1)!.click()
  await settled()
  expect(chosen()).toContain(day)
  expect(told).toEqual([[name, value]])
  await comeBack('2027-04-02')
  expect(chosen()).toContain(next)
})

test('what is scored by the day begins on the given day, or today', async () => {
  const { told } = await show(RqCalendarPast, { isTime: '2027-03-04' })
  const days = [...top().querySelectorAll('li')].map(({ textContent }) => textContent)
  // The strip has 24 days of February and 10 of March, and ends today. A day that is given is told
  // at once, though nobody tapped it.
  expect([days.length, days[0], days.at(-1), chosen(), marked(), told]).toEqual([
    34,
    '五05',
    '三10',
    '四04',
    '三10',
    [['change', '2027-03-04']],
  ])
  const given = await show(RqCalendarPast, { isTime: '2027-03-04', isToday: true })
  // With `isToday` the given day is not chosen, and nothing is told at the start.
  expect([chosen(), given.told]).toEqual(['三10', []])
})

test('a schedule has the days around today, without those that are taken', async () => {
  const { told, props, own } = await show(RqCalendar, { disabledDate: ['2027-03-11'] })
  const days = [...top().querySelectorAll('li')].map(({ textContent }) => textContent)
  // From 7 February to 10 April: 22 + 31 + 10 = 63 days.
  expect([days.length, days[0], days.at(-1), chosen(), marked()]).toEqual([63, '日07', '六10', '三10', '三10'])
  expect(top().querySelector('li :disabled')!.textContent).toContain('11')
  ;[...top().querySelectorAll('li button')].at(-1)!.dispatchEvent(new Event('click'))
  await settled()
  expect(told).toEqual([['change', '2027-04-10']])
  props.disabledDate = ['2027-03-10']
  await settled()
  // Today is now among the taken days, so the way back is refused with a message and the count of
  // events stays at 1.
  await tap('回到今日')
  expect([said(), told.length]).toEqual(['今日不可选择！', 1])
  own.value.getDataRang()
  await settled()
  expect([chosen(), told.length]).toEqual([expect.stringContaining('10'), 1])
})

test('a month shows what is written under its days, and what can be chosen', async () => {
  const { told, props } = await show(MonthCalendar, {
    chosen: ['2027-03-05', '2027-03-08'],
    marks: { '2027-03-06': '早班', '2027-04-01': '夜班' },
    first: '2027-03-03',
    last: '2027-03-30',
  })
  // The days 1, 2 and 31 lie outside `first` and `last` and cannot be chosen. Both limits
  // themselves can, since 3 and 30 are not listed.
  expect([seen().slice(0, 29), special()]).toEqual([
    '上个月 2027年3月 下个月 日 一 二 三 四 五 六',
    [
      '✗2027-03-01  1',
      '✗2027-03-02  2',
      '✓2027-03-05  5',
      '2027-03-06 早班 6 早班',
      '✓2027-03-08  8',
      '✗2027-03-31  31',
    ],
  ])
  const inside = [...top().querySelectorAll('.inside')].map(({ textContent }) => textContent)
  // Only the days between the two chosen ones count as inside, here 6 and 7, without the ends.
  expect([inside, top().querySelector('.today')!.textContent]).toEqual([['6早班', '7'], '10'])
  await tap('2027-03-06 早班', '下个月')
  // All 30 days of April lie after `last`. The text under its first day is shown nevertheless.
  expect([special().length, special()[0]]).toEqual([30, '✗2027-04-01 夜班 1 夜班'])
  await tap('上个月', '上个月')
  expect(seen()).toContain('2027年2月')
  expect(told).toEqual([
    ['day', '2027-03-06'],
    ['month', '2027-04'],
    ['month', '2027-03'],
    ['month', '2027-02'],
  ])
  // The month was turned by hand before, so a likely month that arrives late must not carry the
  // reader away. In the next test nobody has turned, and it does.
  props.likely = '2027-05-01'
  await settled()
  expect(seen()).toContain('2027年2月')
})

test('a month that is probably wanted is shown until somebody turns', async () => {
  const load = vi.fn()
  const { props } = await show(MonthCalendar, { source: { status: 'failed', load } })
  expect(seen()).toContain('下个月 加载失败，点击重试')
  await tap('加载失败，点击重试')
  expect(load).toHaveBeenCalledOnce()
  props.likely = '2027-05-01'
  await settled()
  expect(seen()).toContain('2027年5月')
})

test('months that were seen keep the texts under their days', async () => {
  answers['/marks'] = ({ month }: { month: string }) => ({ [`${month}-01`]: '早班' })
  const month = ref('2027-03')
  let made!: ReturnType<typeof useMonthMarks>
  const ask = () => fetch(`/marks?month=${month.value}`).then(reply => reply.json())
  // The composable runs in the setup of a small component, so that its watchers have an owner as
  // they would on a page.
  await show({ setup: () => ((made = useMonthMarks(month, ask)), () => 'x') })
  month.value = '2027-04'
  await settled()
  // Each month is asked for once, and its marks are added to those already there instead of
  // replacing them.
  expect([made.marks, asked]).toEqual([
    {
      '2027-03-01': '早班',
      '2027-04-01': '早班',
    },
    ['/marks?month=2027-03', '/marks?month=2027-04'],
  ])
})

const shift = { date: '2027-03-10', scheduling: '早班', iconColor: 'red' }
/** Moments as days. */
const readable = (event: unknown[]) => event.map(value => (typeof value === 'number' ? fdate(value) : value))
/**
 * The carousel holds three pages, and the middle one is what the reader sees. Its neighbours would
 * add the days of other weeks.
 */
const dotted = () =>
  [...top().querySelectorAll('.van-swipe-item:nth-child(2) .dot')].map(dot => dot.parentElement!.textContent)
const page = () => seen([...top().querySelectorAll('.van-swipe-item')][1])

test('a week of a schedule unfolds to its month', async () => {
  const { told } = await show(RqCalendarEdit, {
    ...{ value: '2027-03-10', dateList: [shift], dot_lists: ['2027-3-9'], isBackToday: true },
  })
  // The dot is found although its date is written without leading zeros. The shift of the 10th
  // appears only when the month is unfolded.
  expect([page(), dotted()]).toEqual(['7 8 9 ✓ 10 11 12 13', ['9']])
  expect(told).toEqual([['getDate', new Date('2027-03-10T00:00').getTime(), 'same']])
  await tap('展开')
  expect(page()).toBe(
    '✗ 28 1 2 3 4 5 6 7 8 9 ✓ 10 早班 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 29 30 31 ✗ 1 ✗ 2 ✗ 3',
  )
  expect(told.slice(1).map(readable)).toEqual([
    ['copen', true],
    ['getDate', '2027-03-10', 'same'],
  ])
  await tap('下个月')
  expect(seen()).toContain('2027年4月')
  await tap('收起', '上一周', '回到今天')
  // Turning the month keeps the day of the month, so 10 March leads to 10 April, and the week
  // before that to 3 April. The way back to today tells a change and `backtoday`, but no
  // `getDate`.
  expect(told.slice(3).map(readable)).toEqual([
    ['getDate', '2027-04-10', 'same'],
    [
      'change',
      {
        fulldate: '2027-04-10',
      },
    ],
    ['copen', false],
    ['getDate', '2027-04-10', 'same'],
    ['getDate', '2027-04-03', 'same'],
    [
      'change',
      {
        fulldate: '2027-04-03',
      },
    ],
    [
      'change',
      {
        fulldate: '2027-03-10',
      },
    ],
    ['backtoday', ''],
  ])
})

test('what is written goes to one day after the other, within the month', async () => {
  const { own, told, props } = await show(RqCalendarEdit, {
    value: '2027-03-30',
    headerType: 'left',
    isDefaultOpen: true,
  })
  expect(seen()).toContain('2027 | 3.30')
  // Opening has already told its day, so the list is emptied to leave only what the calls below
  // cause.
  told.length = 0
  // Writes under the chosen day and moves on, returning the next day. On the 31st the text is
  // still written, but false is returned, because the next day would be in another month.
  expect(own.value.setvalue({ sname: '早班', color: 'red' })).toBe('2027-03-31')
  expect(own.value.setvalue({ sname: '夜班', color: 'blue' })).toBe(false)
  await settled()
  expect([said(), told]).toEqual(['请切换到下个月', []])
  expect(page()).toBe(
    '✗ 28 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 29 ✓ 30 早班 31 夜班 ✗ 1 ✗ 2 ✗ 3',
  )
  // With the third argument true, the text of the 30th disappears and no event is sent.
  own.value.get_date(new Date('2027-03-30T00:00').getTime(), 'same', true)
  await settled()
  expect([page().includes('早班'), told]).toEqual([false, []])
  own.value.get_date(new Date('2027-03-02T00:00').getTime())
  // With `next` the call has no effect here: the 2nd stays chosen, and only the call before it is
  // told.
  own.value.get_date(new Date('2027-03-03T00:00').getTime(), 'next')
  await settled()
  expect([chosen(), told.map(readable)]).toEqual(['2', [['getDate', '2027-03-02', 'same']]])
  props.value = '2027-04-05'
  await settled()
  expect([seen().slice(0, 10), told.length]).toEqual(['2027 | 4.5', 2])
})

test('a swipe leads on to the next week, and back', async () => {
  const { told } = await show(RqCalendarEdit, { value: '2027-03-10' })
  // The carousel is driven through Vue's internal instance, by sending its event directly instead
  // of imitating a finger.
  const swipe = top().querySelector('.van-swipe') as unknown as {
    __vueParentComponent: { emit: (name: string, page: number) => void }
  }
  // The three pages form a ring, and the first is 1. So 1 to 2 and 2 to 0 are steps forward, to
  // the 17th and 24th. Then 0 to 2, 2 to 1 and 1 to 0 each go back a week, down to the 3rd.
  for (const place of [2, 0, 2, 1, 0]) swipe.__vueParentComponent.emit('change', place)
  expect(told.filter(([name]) => name === 'change').map(([, day]) => day)).toEqual(
    ['17', '24', '17', '10', '03'].map(day => ({ fulldate: `2027-03-${day}` })),
  )
})

test('a strip scrolls to its day, and stays for one that it does not have', async () => {
  const scroll = vi.spyOn(HTMLElement.prototype, 'scrollTo').mockClear()
  await show(RqCalendar, { startDate: '2027-03-01', endDate: '2027-03-20' })
  // The 10th has nine days before it in the strip, each 56 wide, and 28 is half a day more.
  expect(scroll).toHaveBeenCalledExactlyOnceWith({ left: 9 * 56 + 28, behavior: 'instant' })
  await show(RqCalendar, { startDate: '2027-03-01', endDate: '2027-03-20', day: '2027-05-01' })
  // The day in May is not in the strip, so the count is still that of the first calendar.
  expect(scroll).toHaveBeenCalledOnce()
})

test('a schedule of dots has one for each day that is planned', async () => {
  await show(RqCalendarEdit, { value: '2027-03-10', dateList: [shift], stype: 2, openshow: false, headerType: '' })
  // The dot comes from the shift in `dateList`, as no `dot_lists` are given. The button to unfold
  // and the header with the year are both switched off.
  expect([dotted(), seen().includes('展开'), seen().includes('2027')]).toEqual([['10'], false, false])
})
