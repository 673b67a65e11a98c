// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { answers, asked, seen, show, startPlaces, tap } from '../../components/testing'
import { dayFromNow, today } from '../../core/dates'
import CheckHistory from './CheckHistory.vue'

const check = (checkTime: string) => ({ checkTime, checkUserName: '李', signatureVo: null, details: [] })
const [newest, meant] = [`${today()} 09:00:00`, '2024-05-06 08:00:00']

// The answer holds both checks whatever days are asked for, so the tests read the range from
// `asked` and the opened check from the page.
beforeAll(() => {
  startPlaces()
  answers['/DeviceCheckRecord/findDetailList'] = { deviceCheckResultVos: [check(newest), check(meant)] }
})

/** The checks that are unfolded. */
const unfolded = () =>
  [...document.querySelectorAll('.page:not(.covered) article')]
    .filter(article => article.querySelector('[aria-expanded=true]'))
    .map(article => /时间：\s*(\S+)/.exec(article.textContent!)![1])

// A message about a check of long ago that is done narrows the days to its own. One that is not
// done keeps the last week and still opens its check. With a deviceId in the query, the time of
// the message is passed over and the newest check is opened.
test.each([
  ['a message about a check of long ago', {}, { isChecked: 1, checkTime: meant }, ['2024-05-06', '2024-05-06'], meant],
  ['a message about a new one', {}, { isChecked: 1, checkTime: newest }, [dayFromNow(-7), today()], newest],
  ['a message about one to come', {}, { isChecked: 0, checkTime: meant }, [dayFromNow(-7), today()], meant],
  ['a device', { deviceId: 'd' }, { isChecked: 1, checkTime: meant }, [dayFromNow(-7), today()], newest],
])('%s opens the days and the check that it is about', async (_, query, device, [first, last], open) => {
  answers['/DeviceCheckRecord/findDetailById'] = { deviceId: 'd', ...device }
  await show(CheckHistory, {}, { query: { id: '7', ...query } })
  expect(asked.filter(path => path.includes('List')).at(-1)).toContain(`checkTimeStart=${first}&checkTimeEnd=${last}`)
  // Compared by day, because the pattern stops at the blank before the time.
  expect(unfolded()).toEqual([open.slice(0, 10)])
})

test('a machine that has rested for a week opens the day of its last check', async () => {
  const all = answers['/DeviceCheckRecord/findDetailList']
  // An empty week makes the page ask again, for the one day of the last check.
  answers['/DeviceCheckRecord/findDetailList'] = { deviceCheckResultVos: [] }
  answers['/DeviceCheckRecord/findDetailById'] = { deviceId: 'd', isChecked: 1, checkTime: meant }
  await show(CheckHistory, {}, { query: { id: '7', deviceId: 'd' } })
  // Put back for the test below, which needs both checks.
  answers['/DeviceCheckRecord/findDetailList'] = all
  expect(asked.at(-1)).toContain('checkTimeStart=2024-05-06&checkTimeEnd=2024-05-06')
})

test('several checks can be unfolded, and each is folded alone', async () => {
  await show(CheckHistory, {}, { query: { id: '7', deviceId: 'd' } })
  const folds = () => [...document.querySelectorAll<HTMLElement>('.page:not(.covered) article .fold')]
  expect(folds()).toHaveLength(2)
  // The first check is open from the start, so opening the second gives two, and folding the first
  // leaves the second.
  folds()[1]!.click()
  await tap('点检明细')
  expect(unfolded()).toEqual([today(), '2024-05-06'])
  folds()[0]!.click()
  await tap('点检明细')
  expect(unfolded()).toEqual(['2024-05-06'])
  expect(seen()).toContain('近七天')
})
