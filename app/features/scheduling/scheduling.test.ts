// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import {
  afresh,
  answerWith,
  asked,
  buttonsIn,
  offerPeople,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  told,
  type Fields,
} from '../../../tests/wholeApp'
import { search } from '../../../tests/visits'
import { addDays, addMonths } from '../../components/dates/monthGrid'
import { dayFromNow, today } from '../../core/dates'
import { back } from '../../platform/navigator'
import { settled, soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)
// Also runs after a failed test, so faked timers cannot leak into the next one.
afterEach(() => void vi.useRealTimers())

offerPeople()
const early = { shiftType: '早班', beginTime: '08:00', endTime: '16:00' }
const late = { shiftType: '中班', beginTime: '16:00', endTime: '23:59' }
const system = { schedulingType: '三班制', schedulingTypeId: '3' }
/**
 * The same shifts as the server names them, with `scheduling` in place of `shiftType`.
 */
const shifts = [early, late].map(({ shiftType, ...times }) => ({ scheduling: shiftType, ...times }))
const schedule = shifts.map(shift => ({ ...shift, ...system }))
answerWith('/Scheduling/schedulingTypeId', schedule)
/**
 * Makes today the only day with a status. The given fields are spread last and override the
 * defaults of a free day without attendance.
 */
const ofDay = (fields: object) => {
  const path = '/PersonSchedulingDetail/lastMonthAndNextMonthSchedule'
  answerWith(path, [{ date: today(), isSchedule: false, isAttendance: 0, schedulingId: 's1', ...fields }])
}
// Puts back a free day and a team with a shift system before each test; a test that needs another
// state sets it before it opens the page.
beforeEach(() => {
  record('/Org/findById', { isSchedule: 1, scheduleId: '3' })
  ofDay({})
})

/**
 * Rows count from 0. Cell 0 is the row's name, so the first day is cell 1.
 */
const tapCell = async (row: number, cell: number) => {
  top().querySelectorAll('tbody.rows tr')[row]!.querySelectorAll<HTMLElement>('th, td')[cell]!.click()
  await settled()
}
const [first, last] = ['2026-03-05', '2026-03-06']
const header = { classType: '三班制', classTypeId: '3', orgId: 'own team', description: '' }

// Walks through the refusals in the order the pages check them, from a missing range to an
// incomplete grid, before anything is sent.
test('a schedule is published with the shifts that were set, and again after a refusal', async () => {
  const grid = '/pagesC/vpagesA/personSchedu/toSchedule'
  await open('/pagesC/vpagesA/personSchedu/createSchedule')
  await tap('去排班')
  expect(told()).toBe('请选择正确的时间范围')
  // A range takes two taps; the same day twice makes a range of one day.
  await tap(today(), today(), '去排班')
  expect(told()).toBe('请选择人员')
  await tap('选择人员', 'K0', '确定（已选1人）', '去排班')
  await soon(() => expect(top().dataset.path).toBe(grid))
  await tap('设置班次')
  expect(told()).toBe('请先选择需要设置的内容')
  await tap('发布排班')
  await soon(() => expect(told()).toBe('还有人员未排班'))
  await tapCell(0, 1)
  await tap('设置班次')
  expect(buttonsIn()).toEqual(expect.arrayContaining(['早班', '中班', '休']))
  // A code other than 0 stands for a refusal by the server. The message is shown and the grid
  // stays open, so the same shifts can be sent again.
  Object.assign(reply, { code: 1, msg: '已排班' })
  await tap('早班', '发布排班')
  await soon(() => expect(told()).toBe('已排班'))
  expect(top().dataset.path).toBe(grid)
  Object.assign(reply, { code: 0, msg: '' })
  await tap('发布排班')
  // The refused request is counted too, so the second one makes two.
  await soon(() => expect(sent).toHaveLength(2))
  const person = { code: 'K0', userId: '80', name: '李', date: today(), classTypeId: '3', createdBy: '1' }
  // Looks at the first attempt. Its `loaded` has a single item, the cell as it was read, which was
  // still empty.
  expect(sent[0]).toEqual({
    name: 'POST /PersonScheduling/add',
    body: {
      ...{ ...header, beginTime: today(), endTime: today(), createdBy: '1', num: 1, updatedBy: '', updatedTime: '' },
      personSchedulingDetailList: [{ ...early, ...person, loaded: [{ shiftType: '' }] }],
    },
  })
  await soon(() => expect(told()).toBe('发布成功'))
})

test('a published schedule is changed where it still counts', async () => {
  const stored = { schedulingId: 's1', createdBy: '9', createdTime: '2026-03-01', attendanceTypeId: '' }
  const dateList = [
    { ...stored, ...early, id: 'd1', date: first },
    { ...stored, id: 'd2', date: last, shiftType: '作废' },
  ]
  // The second day is void: it can neither be selected nor sent, which the steps below check one
  // after the other.
  const rows = [{ id: '80', name: '李', jobNumber: 'K0', disabled: true, dateList }]
  await open('/pagesC/vpagesA/personSchedu/toEditSchedule', { startDate: first, endDate: last }, { rows, schedule })
  await tapCell(0, 2)
  expect(told()).toBe('已作废，不可编辑')
  await tapCell(0, 1)
  await tap('设置班次', '中班', '发布排班')
  await soon(() => expect(sent).toHaveLength(1))
  const person = { code: 'K0', userId: '80', name: '李', date: first, classTypeId: '3' }
  // The stored ids and `createdBy` 9 go back unchanged although user 1 is publishing, and `loaded`
  // tells which shift the change started from.
  expect(sent[0]).toMatchObject({
    name: 'POST /PersonScheduling/updateApp',
    body: {
      personSchedulingDetailList: [{ ...late, ...stored, ...person, id: 'd1', loaded: [{ shiftType: '早班' }] }],
    },
  })
  // Of the two days only the first is sent, as `entriesOf` drops the void one.
  expect((sent[0]!.body as { personSchedulingDetailList: [] }).personSchedulingDetailList).toHaveLength(1)
})

test('a district publishes the shifts of its teams', async () => {
  const group = { id: 'g1', orgId: '60', schedulingTeamId: '', orgName: '一队', schedulingTeamName: '' }
  answerWith('/Schgroup/findSchTeam', [{ ...group, classType: '三班制', classTypeId: '3', detailList: shifts }])
  // The row comes without cells, yet an entry for each of the two days is expected: the grid has
  // to fill in the empty days itself.
  const rows = [{ id: 'g1', name: '一队', orgId: '60', schedulingTeamId: '', dateList: [] }]
  const days = { startDate: first, endDate: last }
  const onPublished = vi.fn()
  await open('/pagesB/vpageA/personSchedu/toSchedule', days, { rows, schedule: [], onPublished })
  expect(questions['/Schgroup/findSchTeam']).toEqual({ orgId: 'own team' })
  // The name chooses the whole row.
  await tapCell(0, 0)
  await tap('设置班次', '中班', '发布排班')
  await soon(() => expect(sent).toHaveLength(1))
  // The ids change their names on the way out: the row's `id` is sent as `orgTeamId` and its
  // `orgId` as `teamId`.
  const team = { orgTeamId: 'g1', teamId: '60', schedulingTeamId: '', teamName: '一队', classTypeId: '3' }
  const entry = { ...late, ...team, createdBy: '1', loaded: [{ shiftType: '' }] }
  expect(sent[0]).toEqual({
    name: 'POST /GroupclientScheduling/add',
    body: {
      ...{ ...header, beginTime: first, endTime: last, createdBy: '1', team: '一队' },
      groupclientSchedulingDetails: [first, last].map(date => ({ ...entry, date })),
    },
  })
  // Whoever opened the grid is told the first day of the range, not the whole of it.
  await soon(() => expect(onPublished).toHaveBeenCalledWith(first))
})

// Creating needs a day without a schedule; editing needs one with a schedule and without
// attendance.
test.each([
  ['createSchedule', { isSchedule: true }, '不能选择已排班的日期'],
  ['editSchedule', { isSchedule: false }, '不能选择未排班或已签到的日期'],
  ['editSchedule', { isSchedule: true, isAttendance: 1 }, '不能选择未排班或已签到的日期'],
])('in %s a day that is %j is refused at once', async (page, fields, reason) => {
  ofDay(fields)
  await open(`/pagesC/vpagesA/personSchedu/${page}`)
  // Emptied in place, since an imported binding cannot be assigned. It happens after opening, so
  // that only requests caused by the tap would be left in it.
  asked.length = 0
  await tap(today())
  // The refusal comes from the statuses already loaded: the reason is shown, no day stays pressed
  // and nothing is asked of the server.
  expect([told(), top().querySelector('[aria-pressed=true]'), asked]).toEqual([reason, null, []])
})

test.each([
  ['新建排班', {}, {}, '/pagesC/vpagesA/personSchedu/createSchedule'],
  ['新建排班', {}, { isSchedule: 2 }, '请先联系区队长给本班组设置可用的排班班制'],
  ['修改排班', { isSchedule: true }, {}, '/pagesC/vpagesA/personSchedu/editSchedule'],
  ['修改排班', { isSchedule: true, isAttendance: 1 }, {}, '没有可以修改的排班，请先新建排班'],
  ['修改排班', {}, {}, '没有可以修改的排班，请先新建排班'],
])('%s with a day %j and a team %j leads to %s', async (button, day, team, expected) => {
  ofDay(day)
  record('/Org/findById', team)
  await open('/pagesC/vpagesA/personSchedu/index')
  await tap(button)
  // The expected text is either a path or a message, so it may match where the app went or what it
  // said.
  await soon(() => expect([top().dataset.path, told()]).toContain(expected))
})

test('the shifts of a day are those of its schedule', async () => {
  ofDay({ isSchedule: true })
  const path = '/PersonSchedulingDetail/listSchedulingByDate'
  answerWith(path, [
    { ...shifts[0], persons: ['李', '王'] },
    { ...shifts[1], persons: [] },
    { scheduling: '休', beginTime: '', endTime: '', persons: ['赵'] },
  ])
  await open('/pagesC/vpagesA/personSchedu/index')
  // The schedule's id is taken from the status of the day, where `ofDay` has set it to `s1`.
  await soon(() => expect(questions[path]).toEqual({ date: today(), personSchedulingId: 's1' }))
  const cards = [...top().querySelectorAll('li.card')].map(({ textContent }) => textContent)
  // A shift that nobody works gets no card, and the rest day shows no times. The texts run
  // together because `textContent` puts nothing between elements.
  expect(cards).toEqual(['早班：08:00-16:00早班：2人李、王', '休息休息：1人赵'])
})

test('a team goes on as in the week before, if there was one', async () => {
  const path = '/PersonScheduling/view'
  const view = (...days: object[]) => answerWith(path, { personSchedulingDetailList: { 80: days }, resultList: {} })
  // The person is listed but has no entries, which must count as no week at all.
  view()
  await open('/pagesC/vpagesA/personSchedu/createSchedule')
  await tap('沿用上周排班')
  await soon(() => expect(told()).toBe('上周未排班'))
  // The week before is the seven days that end yesterday, so today falls on its first day.
  const week = { beginTime: dayFromNow(-7), endTime: dayFromNow(-1) }
  expect(questions[path]).toEqual({ orgId: 'own team', ...week })
  // Only the first of the seven days has a shift. Repeated from today on, it lands in the first
  // cell, right after the name.
  view({ ...early, date: dayFromNow(-7), name: '李', code: 'K0' })
  await tap('沿用上周排班', '去排班')
  await soon(() => expect(top().querySelector('tbody.rows')?.textContent).toMatch(/李\s*早班/))
  // What was corrected in the grid is still so on the way back to it.
  await tapCell(0, 1)
  await tap('设置班次', '中班', '返回', '去排班')
  await soon(() => expect(top().querySelector('tbody.rows')?.textContent).toMatch(/李\s*中班/))
  await tap('返回')
  // Those shifts were for that day.
  await tap(today(), today(), '去排班')
  // The pattern ends after the name: with newly chosen days the cell must be empty again, and
  // neither the repeated shift nor its correction may carry over.
  await soon(() => expect(top().querySelector('tbody.rows')?.textContent).toMatch(/李\s*$/))
})

test('other days of a published schedule list nobody who was added to those before', async () => {
  const path = '/PersonSchedulingDetail/lastMonthAndNextMonthSchedule'
  const [now, next] = [today(), dayFromNow(1)]
  // Both days belong to the same schedule, so choosing the second one changes the range but not
  // the schedule's id.
  answerWith(
    path,
    [now, next].map(date => ({ date, isSchedule: true, isAttendance: 0, schedulingId: 's1' })),
  )
  const published = { ...early, date: now, name: '王', code: 'K1' }
  answerWith('/PersonScheduling/view', { personSchedulingDetailList: { 81: [published] }, resultList: {} })
  await open('/pagesC/vpagesA/personSchedu/editSchedule')
  const names = () => [...top().querySelectorAll('li .cut')].map(({ textContent }) => textContent)
  await tap(now, now)
  await soon(() => expect(names()).toEqual(['王']))
  await tap('选择人员', 'K0', '确定')
  // The added person stands before the published one, in the same order that `withChanges` gives.
  await soon(() => expect(names()).toEqual(['李', '王']))
  // On the last day of a month tomorrow is on the next page of the calendar, and without this tap
  // the test would fail on that day.
  if (next.endsWith('-01')) await tap('下个月')
  await tap(next, next)
  // The addition belonged to the former range; for the new one only the published person is
  // listed.
  await soon(() => expect(names()).toEqual(['王']))
})

test('whoever is published stays chosen, and others are found by their number', async () => {
  // K0 is passed both as chosen and as disabled, the state of somebody who already stands in the
  // stored schedule.
  await open('/pagesC/vpagesA/personSchedu/selectPersonAll', { jobNumbers: 'K0', disabledJobNumbers: 'K0' })
  const published = [...top().querySelectorAll('button')].find(({ textContent }) => textContent!.includes('K0'))!
  expect(published.disabled).toBe(true)
  expect(buttonsIn()).toContain('确定（已选1人）')
  await search('K1')
  expect(buttonsIn().filter(name => name.startsWith('K'))).toEqual(['K1王'])
  // Selecting all while the search shows only K1 adds to the choice: K0 is hidden by the search
  // but still counts, which makes two.
  await tap('全选')
  expect(buttonsIn()).toContain('确定（已选2人）')
})

// Each page has to work out its own range: seven days from today or from the given day, so
// 2026-03-05 leads to 2026-03-11, or the whole current month. The last day of the month is the
// first of the next one less a day: from 2026-03-10 over 2026-04-01 to 2026-03-31.
test.each<[page: string, payload: string | undefined, path: string, filter: Fields]>([
  [
    '/pagesC/vpagesA/personSchedu/scheduInfo',
    undefined,
    '/PersonScheduling/view',
    { orgId: 'own team', beginTime: today(), endTime: dayFromNow(6) },
  ],
  [
    '/pagesB/vpageA/personSchedu/scheduInfo',
    first,
    '/GroupclientScheduling/view',
    { orgId: 'own team', beginTime: first, endTime: '2026-03-11' },
  ],
  [
    '/pagesA/vpageD/scheduling/myScheduling',
    undefined,
    '/PersonSchedulingDetail/query',
    {
      ...{ orgId: 'own team', userId: '1', createdStartTime: `${today().slice(0, 7)}-01` },
      createdEndTime: addDays(`${addMonths(today(), 1).slice(0, 7)}-01`, -1),
    },
  ],
])('%s, opened for %s, asks %s for what it is about', async (page, payload, path, filter) => {
  await open(page, {}, payload)
  await soon(() => expect(questions[path]).toEqual(filter))
})

/**
 * Returns a function that first changes what `document.hidden` reads and then fires the event, as
 * a listener looks at the property when the event arrives.
 */
const turnScreen = (isHidden: boolean) => () => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
  document.dispatchEvent(new Event('visibilitychange'))
}
const [lock, unlock] = [turnScreen(true), turnScreen(false)]

test('nothing is published after the grid was left, and once after several taps and a locked phone', async () => {
  const rows = [{ id: '80', name: '李', jobNumber: 'K0', dateList: [{ ...early, id: 'd1', date: first }] }]
  const days = { startDate: first, endDate: first }
  const grid = '/pagesC/vpagesA/personSchedu/toEditSchedule'
  // Only the timeouts are faked, and they still advance with real time, so that waiting steps can
  // finish while the test can also jump ahead.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true, advanceTimeDelta: 1 })
  // The first pass leaves the grid, the second locks the screen. `sent` is not emptied between
  // them, which works because the first pass must send nothing.
  for (const [isLeft, published] of [
    [true, 0],
    [false, 1],
  ] as const) {
    await open(grid, days, { rows, schedule })
    await tapCell(0, 1)
    // Publishing is tapped twice in a row; a single request may come of it.
    await tap('设置班次', '中班', '发布排班', '发布排班')
    if (isLeft) back()
    else lock()
    await vi.advanceTimersByTimeAsync(1500)
    await settled()
    // Nothing may go out in either pass while the grid is left or the screen is dark, even after
    // 1500 ms.
    expect(sent).toHaveLength(0)
    // Runs in both passes: after leaving, a visible screen must not revive the publishing, while
    // after a lock it has to go on.
    unlock()
    await vi.advanceTimersByTimeAsync(1500)
    await settled()
    expect(sent).toHaveLength(published)
  }
})

test('days that somebody else has scheduled meanwhile are not chosen any more', async () => {
  await open('/pagesC/vpagesA/personSchedu/createSchedule')
  // Reads the page anew at each call, since the pressed days change while the test runs.
  const chosen = () => top().querySelectorAll('[aria-pressed=true]').length
  await tap(today(), today())
  expect(chosen()).toBe(1)
  // The page has loaded its statuses already, so the new answer reaches it only when it asks
  // again, which the visibility event below brings about.
  ofDay({ isSchedule: true })
  document.dispatchEvent(new Event('visibilitychange'))
  await soon(() => expect(chosen()).toBe(0))
  await tap('去排班')
  // The same message as without any tap: the range was really dropped, not just drawn as
  // unpressed.
  expect(told()).toBe('请选择正确的时间范围')
})
