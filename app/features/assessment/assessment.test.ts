// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import type { PersonDay } from '../../../contract/assessment/personDay'
import { OVERTAKEN } from '../../../contract/core/endpoint'
import {
  afresh,
  answerWith,
  asked,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  told,
  write,
  type Fields,
} from '../../../tests/wholeApp'
import { addMonths } from '../../components/dates/monthGrid'
import { dayFromNow, today } from '../../core/dates'
import { settled, soon, top } from '../../testing'
import { convertNumberToChinese } from './chineseNumber'
import { sectionsOf } from './daySections'

// The app starts once for all tests, so pages that were opened and answers that were set can
// outlast a test. `afresh` runs before each one, which lets them count what was sent from zero.
beforeAll(startWholeApp)
beforeEach(afresh)

/**
 * Presses the first button in the footer of the top page and throws if there is none. What follows
 * from a reply may take longer than `settled` waits, hence the `soon` after some calls.
 */
const confirm = async () => {
  top().querySelector<HTMLElement>('.page-footer button')!.click()
  await settled()
}
/**
 * Lays the given fields over a recorded row. The place in the list gives the id and the name, so
 * the second row is `1` and 乙; there are names for four rows. Given fields come last and win, as
 * with `membersId: '80'` further down.
 */
const people = (path: string, rows: Fields[]) =>
  answerWith(
    path,
    rows.map((fields, place) => ({
      ...{ ...record(path), description: '', membersId: `${place}`, membersName: '甲乙丙丁'[place] },
      ...fields,
    })),
  )
/**
 * Null when the person has no such field, which is how the tests tell a missing field from an
 * empty one.
 */
const field = (label: string) => top().querySelector<HTMLInputElement>(`[aria-label=${label}]`)

test('a day is scored for those who had work, as long as its month is open', async () => {
  const [page, path] = ['/pagesC/vpagesA/assessmentToday/assessmentToday', '/DailyAssess/query']
  const open_ = { assessDate: today(), taskStatus: true, isMonthlyAssess: false, score: null }
  const rows = [open_, { ...open_, score: 90 }, { ...open_, taskStatus: false }, { ...open_, isMonthlyAssess: true }]
  people(path, rows)
  await open(page)
  expect(questions[path]).toEqual({ assessDate: today() })
  // In order: open without a score, so 100 is proposed; scored with 90; without work, so there is
  // no field; and with the month already confirmed, so the field is empty and locked.
  expect([...'甲乙丙丁'].map(name => field(`${name}的得分`)?.value)).toEqual(['100', '90', undefined, ''])
  expect(field('丁的得分')!.disabled).toBe(true)
  // An empty score and one with three decimals are both stopped on the page, before anything is
  // sent.
  for (const [score, fault] of [
    ['', '还有人员未考核'],
    ['1.234', '只能输入数字且最多两位小数'],
  ] as const) {
    await write({ 甲的得分: score })
    await confirm()
    expect([sent.length, told()]).toEqual([0, fault])
  }
  await write({ 甲的得分: '95.5' })
  // Somebody else scores him meanwhile.
  people(path, [{ ...open_, score: 70 }, ...rows.slice(1)])
  // Leaving the page and coming back makes it ask again, and so it meets the 70. The typed 95.5
  // must stay, with a note about the change.
  await open('/pagesC/vpagesA/task/index')
  await tap('返回')
  await soon(() => expect(top().textContent).toContain('得分已改为70'))
  expect(field('甲的得分')!.value).toBe('95.5')
  // Emptied so that the requests found after the refusal are known to be new ones.
  asked.length = 0
  Object.assign(reply, { code: 1, msg: '已被修改' })
  await confirm()
  await soon(() => expect(asked).toEqual(expect.arrayContaining([path, '/DailyAssess/dailyAssessNum'])))
  Object.assign(reply, { code: 0, msg: '' })
  await confirm()
  const written = (score: unknown) => ({ score, description: '' })
  // Index 0 is the refused attempt. 丙 and 丁 are left out, while 乙 goes along with his untouched
  // 90. For 甲 `loaded` holds 70, the score that was last read, and not the empty one from the
  // first visit.
  expect(sent[1]).toEqual({
    name: 'POST /DailyAssess/addAndSave',
    body: [
      { membersId: '0', assessDate: today(), ...written('95.5'), loaded: [written(70), written(70)] },
      { membersId: '1', assessDate: today(), ...written(90), loaded: [written(90), written(90)] },
    ],
  })
})

test('a month is confirmed with a word to what differs', async () => {
  const [page, path] = ['/pagesC/vpagesA/monthlyAssessment/monthlyAssessment', '/MonthlyAssess/query']
  // Reckoned from today, because the page opens on the month before when the query names none.
  const month = addMonths(today(), -1).slice(0, 7)
  const row = { id: '1', assessDate: month, sumScore: 1000, actualScore: null }
  // The third row has neither an id nor a sum: he counts as not assessed, but needs no remark and
  // is not sent.
  people(path, [row, { ...row, id: '2', actualScore: 900 }, { ...row, id: '', sumScore: null }])
  await open(page)
  expect(questions[path]).toEqual({ assessDate: month })
  // These are 甲 and 丙, whose `actualScore` is null.
  expect(top().textContent).toContain('未考核:2')
  const needsRemark = () => [...top().querySelectorAll('li.card')].map(card => !!card.querySelector('em'))
  expect(needsRemark()).toEqual([true, true, false])
  expect(field('乙的得分')!.disabled).toBe(false)
  // 800 is 200 away from the sum of 1000, and only the remark is asked for. With 799 the gap is
  // 201, and a warning comes first.
  await write({ 甲的得分: '800' })
  await confirm()
  expect([sent.length, told()]).toEqual([0, '请输入备注说明'])
  await write({ 甲的得分: '799' })
  await confirm()
  expect([sent.length, told()]).toEqual([0, '得分差异过大，请再次确认'])
  // Pressing again accepts the gap, so the check moves on to the missing remark.
  await confirm()
  expect([sent.length, told()]).toEqual([0, '请输入备注说明'])
  await write({ 甲的备注: '缺勤' })
  asked.length = 0
  // Being overtaken makes the page load the list again and opens a dialog, which has to be
  // confirmed before the next attempt.
  Object.assign(reply, { code: OVERTAKEN, msg: '已被修改' })
  await confirm()
  await soon(() => expect(asked).toContain(path))
  document.querySelector<HTMLElement>('.van-dialog__confirm')!.click()
  Object.assign(reply, { code: 0, msg: '' })
  await confirm()
  const written = (actualScore: unknown, description = '') => ({ actualScore, description })
  // 乙 is sent without a remark, since his 900 was stored before and stays as it is. 甲 keeps the
  // score and the remark that were typed before the list was loaded again.
  expect(sent[1]).toEqual({
    name: 'PUT /MonthlyAssess/checkUpdate',
    body: [
      { id: '1', assessDate: month, ...written('799', '缺勤'), openDays: [], loaded: [written(''), written('')] },
      { id: '2', assessDate: month, ...written(900), openDays: [], loaded: [written(900), written(900)] },
    ],
  })
  // What nobody earned has to be explained, too.
  people(path, [{ ...row, sumScore: 0, actualScore: 0 }])
  await open(page)
  expect(needsRemark()).toEqual([true])
})

test('who has read which days a month locks can confirm it', async () => {
  const month = addMonths(today(), -1).slice(0, 7)
  people('/MonthlyAssess/query', [{ id: '1', assessDate: month, sumScore: 90, actualScore: null }])
  await open('/pagesC/vpagesA/monthlyAssessment/monthlyAssessment')
  await write({ 甲的得分: '90' })
  // Every month has a 28th, so the day exists whichever month the test runs in.
  const openDays = [`${month}-28`]
  // The days are listed under the id of the monthly row, here `1`, and not under `membersId`,
  // which is `0`.
  Object.assign(reply, { code: OVERTAKEN, msg: '还有人员未考核', data: { 1: openDays } })
  await confirm()
  document.querySelector<HTMLElement>('.van-dialog__confirm')!.click()
  Object.assign(reply, { code: 0, msg: '', data: null })
  await confirm()
  // The first attempt names no open days. Once the dialog is confirmed, the second one repeats the
  // days that the server had named.
  expect(sent.map(({ body }) => body)).toMatchObject([[{ openDays: [] }], [{ openDays, actualScore: '90' }]])
})

test('nobody is asked for a score who had no work, or whose shift has not begun', async () => {
  const row = { assessDate: today(), taskStatus: true, isMonthlyAssess: false, score: null, taskNum: 1 }
  // 乙 has a task but no `taskStatus`, so his shift has yet to begin; 丙 has no task at all. 丁 has
  // no task either, but his score of 80 and his `taskStatus` keep him among those who are scored.
  people('/DailyAssess/query', [
    row,
    { ...row, taskStatus: false },
    { ...row, taskStatus: false, taskNum: 0 },
    { ...row, score: 80, taskNum: 0 },
  ])
  await open('/pagesC/vpagesA/assessmentToday/assessmentToday')
  const cards = [...top().querySelectorAll('li .card')].map(({ textContent }) => textContent)
  expect([cards[1], cards[2]]).toEqual([
    expect.stringContaining('还没到上班时间'),
    expect.stringContaining('当天没有任务'),
  ])
  // Emptying the field of somebody who has a score falls back to it, so 80 is sent. In the first
  // test 甲 had none, and there the empty field was refused.
  await write({ 丁的得分: '' })
  await confirm()
  expect(sent[0]!.body).toMatchObject([
    { membersId: '0', score: 100 },
    { membersId: '3', score: 80 },
  ])
})

test('a month that was forgotten takes the scores that are missing', async () => {
  const path = '/MonthlyAssess/query'
  // A fixed month in the past, unlike the month before today's, which the page opens by itself.
  const row = { id: '1', assessDate: '2026-01', sumScore: 1000, actualScore: null }
  people(path, [row, { ...row, actualScore: 900 }])
  await open('/pagesC/vpagesA/monthlyAssessment/monthlyAssessment', { assessDate: '2026-01' })
  expect(questions[path]).toEqual({ assessDate: '2026-01' })
  // In such a month just the missing score can be entered: the 900 of 乙 is locked, whereas last
  // month's 900 in the test above could still be changed.
  expect([...'甲乙'].map(name => field(`${name}的得分`)!.disabled)).toEqual([false, true])
  people(path, [{ ...row, actualScore: 900 }])
  await open('/pagesC/vpagesA/monthlyAssessment/monthlyAssessment', { assessDate: '2026-01' })
  // With no score missing there is nothing to confirm, so the footer is absent.
  expect(top().querySelector('.page-footer')).toBeNull()
})

test('one person is scored from the details of his day', async () => {
  const row = { membersId: '80', membersName: '李', assessDate: '2026-03-05', isMonthlyAssess: false, taskStatus: true }
  // Two different entries, 100 and empty, show that the details page passes `loaded` on as it came
  // instead of building it anew.
  const loaded = [100, ''].map(score => ({ score, description: '' }))
  // The row travels to the details as JSON in the query.
  const item = JSON.stringify({ ...row, score: 100, description: '', loaded })
  const page = '/pagesC/vpagesA/assessmentToday/assessmentTodayDetail'
  await open(page, { daliyItem: item, isCanSubmit: true })
  expect(questions['/DailyAssess/dailyAssessDetail']).toEqual({ membersId: '80', assessDate: '2026-03-05' })
  await write({ 李的得分: '' })
  await confirm()
  expect([sent.length, told()]).toEqual([0, '请先打分再提交'])
  await write({ 李的得分: '88', 备注: '迟到' })
  await confirm()
  const body = [{ membersId: '80', assessDate: '2026-03-05', score: '88', description: '迟到', loaded }]
  expect(sent).toEqual([{ name: 'POST /DailyAssess/addAndSave', body }])
  const confirmed = JSON.stringify({ ...row, isMonthlyAssess: true })
  // Either reason alone takes the footer away: the page that led here forbids it, or the month is
  // confirmed.
  for (const query of [
    { daliyItem: item, isCanSubmit: false },
    { daliyItem: confirmed, isCanSubmit: true },
  ]) {
    await open(page, query)
    expect(top().querySelector('.page-footer')).toBeNull()
  }
})

test('of a day those sections are marked in which something was left undone', () => {
  // Kept as text, so that each call of `marked` parses a day of its own.
  const day = JSON.stringify(record('/DailyAssess/dailyAssessDetail'))
  const marked = (flag: number) => {
    const state = { exceptionFlag: flag, isAnswer: flag, finish: flag }
    // The reviver replaces the three flags at whatever depth they occur, so one number switches
    // all sections of the day at once.
    const of = JSON.parse(day, (key, value) => (key in state ? state[key as 'finish'] : value)) as PersonDay
    return sectionsOf(of, () => '').map(({ title, isMarked }) => [title, !!isMarked])
  }
  // These two are listed but stay unmarked even with the flags at 1.
  const registers = ['三违', '质量问题']
  const titles = ['生产任务', '每日一题', '设备点检', '学习任务', '考试', ...registers]
  // The order counts, too, because the lists are compared with `toEqual`.
  const all = [...titles, '隐患整改', '质量问题整改', '标准化问题整改', '其他问题整改']
  expect(marked(0)).toEqual(all.map(title => [title, false]))
  expect(marked(1)).toEqual(all.map(title => [title, !registers.includes(title)]))
})

const day = '2026-03-05'
const ofDay = { beginTime: `${day} 00:00:00`, endTime: `${day} 23:59:59` }

// Each case opens a page, taps its way on and compares the filter of the last request. A month
// must become its first and last day, so `2026-02` ends on the 28th, and a day must run from
// 00:00:00 to 23:59:59.
test.each<[page: string, query: Record<string, string>, taps: string[], path: string, filter: Fields]>([
  [
    '/pagesC/vpagesB/task/assessmentToday/assessmentToday',
    { assessDate: day },
    [],
    '/DailyAssess/query',
    { assessDate: day },
  ],
  [
    '/pagesC/vpagesB/task/assessmentToday/assessmentToday',
    { assessDate: day },
    ['查看'],
    '/DailyTask/query',
    { ...ofDay, directorId: '0' },
  ],
  [
    '/pagesA/vpageB/task/assessmentMonthly/monthlyAssessment',
    { assessDate: '2026-02' },
    ['查看'],
    '/DailyAssess/queryFromApp',
    { membersId: '0', beginAssessDate: '2026-02-01', endAssessDate: '2026-02-28' },
  ],
  [
    '/pagesA/vpageD/assessment/myAssessment',
    {},
    ['详情'],
    '/DailyTask/query',
    { beginTime: '2024-05-06 00:00:00', endTime: '2024-05-06 23:59:59', directorId: '1' },
  ],
  [
    '/pagesB/vpageA/secondaryPage/assessmenToday/index',
    {},
    ['1总人数'],
    '/DailyAssess/queryAssessDetail',
    { orgId: '1', assessDate: today() },
  ],
])('%s with %j, after %j, asks %s for what it is about', async (page, query, taps, path, filter) => {
  // One row in each list gives the taps something to hit. Its `membersId` is `0`, which is the id
  // that the filters above expect.
  people('/DailyAssess/query', [{}])
  people('/MonthlyAssess/query', [{}])
  // Without this, the question of an earlier case for the same path could satisfy the expectation.
  delete questions[path]
  await open(page, query)
  await tap(...taps)
  await soon(() => expect(questions[path]).toEqual(filter))
})

// `isAnswer` is 0 for a question that was answered. With 1 the result stays blank, although
// `answer` is 0 just as for a wrong one.
test.each([
  [{ isAnswer: 0, answer: 1 }, '正确'],
  [{ isAnswer: 0, answer: 0 }, '错误'],
  [{ isAnswer: 1, answer: 0 }, ''],
])('the question of a day, answered %j, says %s', (fields, result) => {
  const dailyQuestion = { ...fields, createdTime: '', exam: { sourceType: 0 } }
  // The day holds nothing but the question, so its section is the first in the list.
  const [section] = sectionsOf({ dailyQuestion }, () => '')
  expect(section!.items[0]!.rows).toContainEqual({ label: '答题结果：', value: result })
})

// The edges are the tens: 10 and 12 have no leading 一, and 20 ends without a zero.
test.each([
  [1, '一'],
  [10, '十'],
  [12, '十二'],
  [20, '二十'],
  [34, '三十四'],
])('%i is written %s', (value, written) => expect(convertNumberToChinese(value)).toBe(written))

test('a team that has been assessed tells who has no score', async () => {
  // Only null counts as not assessed. A score of 0 is a score, so one of the three is missing.
  people('/DailyAssess/query', [{ score: null }, { score: 0 }, { score: 90 }])
  await open('/pagesC/vpagesB/task/assessmentToday/assessmentToday', { assessDate: day })
  expect(top().textContent).toContain('考核人数：3人未考核：1人')
})

test('own months and days open one group at a time, and lead to the year that they are of', async () => {
  // The month comes without its year, which can be had only from the heading of the group.
  const row = { ...record('/MonthlyAssess/query'), assessDate: '02月', membersId: '80' }
  answerWith('/MonthlyAssess/monthlMyCount', { '2025年': [row], '2024年': [row, row] })
  await open('/pagesA/vpageD/assessment/details/myMonthlyAssessment')
  const rows = () => top().querySelectorAll('tbody tr').length
  // The groups differ in size, so the number of rows tells which one is open: 1 for 2025 and 2 for
  // 2024.
  expect(rows()).toBe(1)
  await tap('2025年')
  expect(rows()).toBe(0)
  await tap('2024年')
  expect(rows()).toBe(2)
  await tap('详情')
  // February ends on the 29th only in a leap year, which proves that the year is that of the
  // opened group.
  const february = { beginAssessDate: '2024-02-01', endAssessDate: '2024-02-29' }
  await soon(() => expect(questions['/DailyAssess/queryFromApp']).toMatchObject(february))
  answerWith('/DailyAssess/dailyCount', { '2026年3月': [{ ...record('/DailyAssess/query'), score: 0 }] })
  await open('/pagesA/vpageD/assessment/myAssessment')
  // With a score of 0 a slash has to stand before the link to the details.
  expect(top().querySelector('tbody')!.textContent).toMatch(/\/\s*详情/)
})

test('of the goods of a task those are listed that were used in the end', async () => {
  // Serves as the pattern for both goods, which differ in what was verified.
  const goods = record('/DailyTask/query').dailyTaskGoodsList as Fields[]
  record('/DailyTask/query', {
    dailyTaskGoodsList: [
      { ...goods[0], id: '1', name: '锚杆', num: 4, verifyNum: 0 },
      { ...goods[0], id: '2', name: '网片', num: 4, verifyNum: null },
    ],
  })
  // `code` is the text `null`, as a query can carry it, and the last check makes sure that it is
  // not shown.
  await open('/pagesC/vpagesB/task/assessmentToday/assessmentTodayDetail', {
    date: day,
    directorId: '80',
    code: 'null',
  })
  // 锚杆 was verified as 0 and drops out. For 网片 nothing was verified yet, so the planned 4 is
  // shown.
  expect([...top().querySelectorAll('details')].map(({ textContent }) => textContent)).toEqual([
    expect.stringMatching(/网片.*数量：4件/),
  ])
  expect(top().textContent).not.toContain('null')
})

test('what was typed for one day stays with it, and goes once it was sent from the details', async () => {
  const [page, path] = ['/pagesC/vpagesA/assessmentToday/assessmentToday', '/DailyAssess/query']
  const row = { assessDate: today(), taskStatus: true, isMonthlyAssess: false, score: 80 }
  people(path, [row])
  await open(page)
  await write({ 甲的得分: '95' })
  const yesterday = dayFromNow(-1)
  people(path, [{ ...row, assessDate: yesterday, score: 70 }])
  // Two selectors, so that the days are found as pressed buttons or as radios. The last but one is
  // yesterday.
  const days = [...top().querySelectorAll<HTMLElement>('[aria-pressed], [role=radio]')]
  days.at(-2)!.click()
  // Waits for the request and then for the 70 before typing, or the new score could end up with
  // the day that was shown before.
  await soon(() => expect(questions[path]).toEqual({ assessDate: yesterday }))
  await soon(() => expect(field('甲的得分')?.value).toBe('70'))
  await write({ 甲的得分: '75' })
  // The name leads to the details, which have to open with the 75 that was typed and not with the
  // stored 70.
  top().querySelector<HTMLElement>('li .who')!.click()
  await soon(() => expect(top().dataset.path).toBe('/pagesC/vpagesA/assessmentToday/assessmentTodayDetail'))
  await soon(() => expect(field('甲的得分')?.value).toBe('75'))
  await write({ 甲的得分: '60' })
  // Changed before confirming, so that the list finds the new score when it asks again on return.
  people(path, [{ ...row, assessDate: yesterday, score: 60 }])
  await confirm()
  await tap('返回')
  await soon(() => expect(top().dataset.path).toBe(page))
  await soon(() => expect(field('甲的得分')!.value).toBe('60'))
  // If the 75 were still kept for that day, the 60 would look like a change by somebody else and
  // bring up the note.
  expect(top().textContent).not.toContain('得分已改为')
})
