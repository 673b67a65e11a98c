// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import {
  afresh,
  answerWith,
  buttonsIn,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  told,
  WORDS,
  type Fields,
} from '../../../tests/wholeApp'
import { dayFromNow, today } from '../../core/dates'
import { soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)

/**
 * The fields that identify one person in queries and rows. With the day and the shift added as
 * `of`, they serve as a page's query, as part of a row and as part of an expected body.
 */
const person = { code: 'K0', name: '李', orgId: '60', orgName: '一队', post: '1', userId: '80' }
const of = { ...person, date: today(), shiftType: '早班' }

test('what somebody does today is saved with how he is', async () => {
  // The ids come from the places in the list, so 出勤 is '0' and 事假 is '1'. Choosing 事假 below is
  // therefore expected as attendanceId '1'.
  const types = ['出勤', '事假'].map((name, id) => ({ ...record('/bAttendanceType/pageQuery'), id: `${id}`, name }))
  answerWith('/bAttendanceType/pageQuery', types)
  const item = { id: 'm1', name: '饮酒', state: 0 }
  answerWith('/Mentality/pageQuery', [item])
  const path = '/AttendanceDetail/findByUserIdAndDateAndShiftType'
  answerWith(path, { attendanceId: '', attendanceMentalityList: [], mentalityRemark: '' })
  await open('/pagesC/vpagesA/signIn/edit', of)
  // The page gets all of `of` in its address but may ask with these three fields only, as
  // `toEqual` fails on any extra one.
  expect(questions[path]).toEqual({ userId: '80', date: today(), shiftType: '早班' })
  await tap('保存')
  // An empty attendanceId means that nothing is recorded yet. Without a choice, saving has to stop
  // at the message, before any request is sent.
  expect([sent.length, told()]).toEqual([0, '请选择在岗状态'])
  await tap('事假', '安全状态', '异常', '保存')
  const known = { userId: '80', date: today(), attendanceId: '', mentalityRemark: '' }
  // mentalityIsNormal is 1 for 异常, despite its name. The table of states of mind further down
  // expects the same: 0 is 正常 and 1 is 异常.
  const record_ = { attendanceId: '1', mentalityIsNormal: 1, mentalityRemark: '', ...of }
  const unset = { id: '', createdBy: '', createdTime: '', tenantId: '', updatedBy: '', updatedTime: '', isDelete: 0 }
  const answers = [{ ...item, state: 1, remark: WORDS }]
  // The body also carries what the page had loaded, so `item` stands here with its old state 0,
  // while the answers that are sent have state 1. Building both from the same list would hide a
  // page that overwrites what it loaded.
  const loaded = [{ ...known, attendanceMentalityList: [item] }, { attendanceMentalityList: [] }]
  expect(sent).toEqual([
    {
      name: 'POST /AttendanceDetail/add',
      body: [{ ...record_, ...unset, attendanceMentalityList: answers, loaded }],
    },
  ])
})

// Each row runs the same move in another tree. The first works on the user's own team and takes 中班
// from the server's list; the second works on team 60 and chooses 休.
test.each([
  ['/pagesC/vpagesA', 'own team', '中班'],
  ['/pagesB/vpageA', '60', '休'],
])('in %s somebody of %s is moved to another shift', async (tree, orgId, wanted) => {
  record('/Org/findById', { isSchedule: 1, scheduleId: '3' })
  const system = { schedulingType: '三班制', schedulingTypeId: '3' }
  const times = { beginTime: '08:00', endTime: '16:00' }
  // The server names two shifts only. 休 is not among them, so where its button is expected the
  // page itself has to add it.
  answerWith(
    '/Scheduling/schedulingTypeId',
    ['早班', '中班'].map(scheduling => ({ scheduling, ...system, ...times })),
  )
  await open(`${tree}/signIn/shift`, { ...of, schedulingId: 's1' })
  expect(questions['/Org/findById']).toEqual({ id: orgId })
  expect(buttonsIn().includes('休')).toBe(wanted === '休')
  // A code other than 0 is a refusal: its message is shown and the page stays open. The choice has
  // to survive that, because the second attempt taps only 保存.
  Object.assign(reply, { code: 1, msg: '已签到' })
  await tap(wanted, '保存')
  expect([told(), top().dataset.path]).toEqual(['已签到', `${tree}/signIn/shift`])
  Object.assign(reply, { code: 0, msg: '' })
  await tap('保存')
  // Spreading `false` adds nothing, so the hours 08:00 to 16:00 are expected for 中班 only, and a
  // rest day goes out without any.
  const day = { schedulingId: 's1', classTypeId: '3', ...(wanted === '中班' && times), userId: '80', code: 'K0' }
  // Here beginTime and endTime are days, both today, whereas in the entry for the person the same
  // names hold hours.
  const schedule = { createdBy: '', beginTime: today(), endTime: today(), orgId, classType: '三班制', classTypeId: '3' }
  const entry = { ...day, name: '李', date: today(), shiftType: wanted, loaded: [{ shiftType: '早班' }] }
  // The refused attempt was sent too and is `sent[0]`. The accepted one is therefore the second.
  expect(sent[1]).toEqual({
    name: 'POST /PersonScheduling/cover',
    body: {
      ...{ ...schedule, description: '', num: 1, updatedBy: '', updatedTime: '' },
      personSchedulingDetailList: [entry],
    },
  })
  await soon(() => expect(top().dataset.path).not.toBe(`${tree}/signIn/shift`))
})

test('a roll call offers for each what his state allows', async () => {
  const path = '/PersonSchedulingDetail/querySchedulingGroup'
  const [row] = record(path).personSchedulingDetailList as Fields[]
  // Answers with a single shift. Each person gets his place as userId, '0', '1' and so on, and his
  // own fields come last, so they win over the recorded row and over `of`.
  const call = (shiftType: string, ...people: Fields[]) =>
    answerWith(path, [
      {
        shiftType,
        personSchedulingDetailList: people.map((fields, place) => ({ ...row, ...of, userId: `${place}`, ...fields })),
      },
    ])
  const cards = () => [...top().querySelectorAll('article')].map(card => buttonsIn(card))
  record('/Org/findById', { isSchedule: 1 })
  const free = { isAttendance: 0, isOpen: 1, attendanceTypeId: '7', attendanceId: '' }
  // Three cases in a row: not signed in yet, signed in with an abnormal state, and without a
  // shift. The third still shows 点击签到, but a tap on it is answered with a message.
  call('早班', free, { ...free, isAttendance: 1, mentalityIsNormal: 1 }, { ...free, shiftType: '' })
  await open('/pagesC/vpagesA/signIn/index')
  expect(questions[path]).toEqual({ orgId: 'own team', date: today() })
  const ways = ['调整班次', '编辑状态']
  expect(cards()).toEqual([['点击签到', ...ways], ways, ['点击签到', ...ways]])
  const isUnfit = [...top().querySelectorAll('article')].map(card => card.textContent!.includes('安全状态异常'))
  expect(isUnfit).toEqual([false, true, false])
  await tap('点击签到')
  expect(sent).toMatchObject([{ name: 'POST /AttendanceDetail/add', body: [{ userId: '0', date: today() }] }])
  // Two cards carry the same label, so the third card's first button is clicked directly. The
  // refusal must leave `sent` at the one request of the first person.
  top().querySelectorAll<HTMLElement>('article')[2]!.querySelector('button')!.click()
  await soon(() => expect(told()).toBe('请先调整班次！'))
  expect(sent).toHaveLength(1)
  await tap('编辑状态')
  await soon(() => expect(location.hash).toMatch(/signIn\/edit.*userId=0.*attendanceTypeId=7/))
  // The person is the same as the first one above and his row still says 早班. Only the label of the
  // group differs, and that alone takes away signing in, both singly and as a batch.
  call('未排班', free)
  await open('/pagesC/vpagesA/signIn/index')
  expect([cards(), buttonsIn().includes('批量签到')]).toEqual([[ways], false])
  // Yesterday is over once none of its shifts runs.
  call('早班', { ...free, isOpen: 0 })
  // On a day other than today, `isOpen` in useShiftGroups depends on the first row of the open
  // shift. With 0 there, the cards lose all their buttons.
  await open('/pagesB/vpageA/signIn/index', { orgId: '60', date: dayFromNow(-1) })
  expect(questions[path]).toEqual({ orgId: '60', date: dayFromNow(-1) })
  expect([cards(), buttonsIn().includes('提交')]).toEqual([[[]], false])
})

const team = 'own team'
/**
 * One fixed day for pages that take it from their address, and the current month as the first
 * seven characters of a day: 2026-03-05 gives 2026-03.
 */
const [day, month] = ['2026-03-05', today().slice(0, 7)]
// Each row gives a page, its query, what is tapped, and the exact filter expected for each path. A
// filter without orgId, as on the district's page of today, is part of the expectation: adding a
// team there would fail.
test.each<[page: string, query: Record<string, string>, taps: string[], asks: Record<string, Fields>]>([
  [
    '/pagesC/vpagesA/salary/index',
    {},
    [],
    {
      '/AttendanceDetail/teamDailyArrive': { orgId: team, queryDate: today() },
      '/AttendanceDetail/countGroupDailyAttendance': { orgIds: team, queryDate: today() },
    },
  ],
  [
    '/pagesB/vpageA/salary/weekindex',
    { orgId: '60', sdate: day, teamName: '一队' },
    [],
    { '/AttendanceDetail/teamDailyArrive': { orgId: '60', queryDate: day } },
  ],
  [
    '/pagesB/vpageA/salary/index',
    {},
    [],
    {
      '/AttendanceDetail/countGroupDailyArrive': { queryDate: today() },
      '/AttendanceDetail/countGroupDailyAttendance': { queryDate: today() },
    },
  ],
  ['/pagesB/vpageA/salary/detail', {}, [], { '/AttendanceDetail/countAttendanceTypeDetail': { queryDate: today() } }],
  ['/pagesA/vpageA/salary/index', {}, [], { '/DailyAssess/findAll': { assessDate: dayFromNow(-1), orgId: team } }],
  ['/pagesA/vpageA/salary/weekindex', {}, [], { '/ReUserLearning/queryFromWeek': { orgId: team } }],
  [
    '/pagesC/vpagesD/attendance/overtimeHours',
    { date: '2026-03' },
    [],
    { '/OvertimeDetai/query': { orgId: team, date: '2026-03', status: '3' } },
  ],
  [
    '/pagesC/vpagesD/attendance/attendanceDetails',
    { date: day },
    [],
    { '/AttendanceDetail/queryAllName': { orgId: team, queryDate: day } },
  ],
  [
    '/pagesA/vpageD/attendance/myAttendance',
    {},
    [],
    {
      '/AttendanceMonthly/queryOne': { userId: '1', queryDate: month },
      '/AttendanceDetail/queryOne': { userId: '1', queryDate: today() },
      '/OvertimeDetai/queryOne': { userId: '1', queryDate: today() },
      '/AttendanceDetail/queryAllName': { userId: '1', orgId: team, date: month },
    },
  ],
  [
    '/pagesC/vpagesD/attendance/myAttendance',
    {},
    ['班组统计'],
    { '/AttendanceDetail/countDailyAttendance': { orgId: team, queryDate: today() } },
  ],
  [
    '/pagesB/vpageA/signIn/signIn',
    {},
    [],
    { '/PersonSchedulingDetail/querySchedulingTeam': { orgId: team, date: today() } },
  ],
  [
    '/pagesB/vpageA/signIn/signIn',
    {},
    ['1点名签到'],
    { '/PersonSchedulingDetail/querySchedulingPerson': { orgId: '1', date: today() } },
  ],
])('%s with %j asks for what it is about', async (page, query, taps, asks) => {
  // Several rows expect the same path, such as teamDailyArrive in the first two. Without this, a
  // question left from an earlier row could be compared before the page has asked its own.
  for (const path of Object.keys(asks)) delete questions[path]
  await open(page, query)
  await tap(...taps)
  for (const [path, filter] of Object.entries(asks)) await soon(() => expect(questions[path]).toEqual(filter))
})

test('somebody who rests is signed in only after a change of his shift, but gets his rest back', async () => {
  const path = '/PersonSchedulingDetail/querySchedulingGroup'
  const [row] = record(path).personSchedulingDetailList as Fields[]
  // Not signed in (0), the person stays on the roll call when 编辑状态 is tapped. Already signed in
  // (1), the edit page opens, which is where his rest can be restored.
  for (const isAttendance of [0, 1]) {
    const resting = { ...row, ...of, shiftType: '休', isOpen: 1, isAttendance }
    answerWith(path, [{ shiftType: '休', personSchedulingDetailList: [resting] }])
    await open('/pagesC/vpagesA/signIn/index')
    await tap('编辑状态')
    await soon(() => expect(top().dataset.path).toBe(`/pagesC/vpagesA/signIn/${isAttendance ? 'edit' : 'index'}`))
  }
})

test.each([
  [11, true],
  [5, false],
])('whoever is number %i of his team stands on top of the list, too: %s', async (place, isRepeated) => {
  const path = '/ReUserLearning/queryFromWeek'
  // 90 divided by 60 is shown as 1.50分钟. All twelve have the same duration, so only the order of
  // the answer decides who has which place.
  const rows = Array.from({ length: 12 }, (_, index) => ({ name: `第${index + 1}人`, studyDuration: 90, avatar: '' }))
  answerWith(path, rows)
  localStorage.userName = `第${place}人`
  await open('/pagesA/vpageA/salary/weekindex')
  const list = [...top().querySelectorAll('ol.card li')].map(({ textContent }) => textContent!)
  // Nine of the twelve rows are expected in this list. Place 5 is one of them and appears once;
  // place 11 appears there and again as an extra entry, which makes ten.
  expect(list).toHaveLength(isRepeated ? 10 : 9)
  expect(list.filter(text => text.includes('我'))).toEqual(Array(isRepeated ? 2 : 1).fill(`${place}我1.50分钟`))
})

test('people are counted by what they do, over all teams', async () => {
  const people = (...names: string[]) => names.map(name => ({ name }))
  // The answer is keyed by attendance type, then split by team. The count shown adds up the teams:
  // two people and one make 3人.
  answerWith('/AttendanceDetail/countAttendanceTypeDetail', {
    出勤: [
      { teamName: '一队', attemdamceDetailVoList: people('李', '王') },
      { teamName: '二队', attemdamceDetailVoList: people('赵') },
    ],
  })
  await open('/pagesB/vpageA/salary/detail')
  expect(top().textContent).toContain('出勤3人一队：李、王二队：赵')
  const teams = [4, 5].map(num => ({ ...record('/AttendanceDetail/countGroupDailyArrive'), teamId: `${num}`, num }))
  answerWith('/AttendanceDetail/countGroupDailyArrive', teams)
  await open('/pagesB/vpageA/salary/index')
  // The ring's total is the sum over the teams, 4 and 5, and not the number of teams.
  await soon(() => expect(top().querySelector('svg .total')!.textContent).toBe('9'))
})

test.each([
  [0, '正常'],
  [1, '异常'],
  [null, ''],
])('a state of mind of %s is %s', async (mentalityIsNormal, word) => {
  record('/AttendanceDetail/queryOne', { mentalityIsNormal })
  await open('/pagesA/vpageD/attendance/myAttendance')
  // 加班 directly after the word pins down that nothing else is shown between them. For null the
  // pattern is 精神状态：加班, so an unknown state must not read as 正常.
  await soon(() => expect(top().textContent).toMatch(new RegExp(`精神状态：${word}加班`)))
})

test('what was recorded of somebody is what his page begins with', async () => {
  const answers = [{ id: 'm1', name: '饮酒', state: 1, remark: '酒味' }]
  const path = '/AttendanceDetail/findByUserIdAndDateAndShiftType'
  // This answer has no mentalityIsNormal, yet the body is expected to have 1: the page must derive
  // it from what was recorded. Saving without a change sends the answers and the remark back as
  // they came.
  answerWith(path, { attendanceId: '0', attendanceMentalityList: answers, mentalityRemark: '复查' })
  await open('/pagesC/vpagesA/signIn/edit', of)
  await tap('保存')
  const body = { attendanceId: '0', attendanceMentalityList: answers, mentalityIsNormal: 1, mentalityRemark: '复查' }
  expect(sent).toMatchObject([{ body: [body] }])
})
