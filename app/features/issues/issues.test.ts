// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import {
  afresh,
  answerWith,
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
  WORDS,
  write,
  type Fields,
} from '../../../tests/wholeApp'
import { today } from '../../core/dates'
import { soon, top } from '../../testing'

// The app is started once for all tests here, so whatever a test leaves behind must be cleared by
// `afresh`.
beforeAll(startWholeApp)
beforeEach(afresh)
// The last test sets the clock to another year. Restoring it here, not at the end of that test,
// works even if an expectation fails.
afterEach(() => void vi.useRealTimers())

offerPeople()
// The id matters: tapping 一队 in a form must end up as `teamId` '60' in the body that is sent.
answerWith('/Org/query', [{ ...record('/Org/query'), id: '60', label: '一队' }])
// Both plan queries give the same plan, so a form that picks it sends `planId` '5' whichever of
// the two it asks.
for (const path of ['/Plan/query', '/Plan/teamQueryPlan'])
  answerWith(path, [{ ...record(path), id: '5', planCode: 'P', planStatus: 1 }])

/**
 * Opens the picker with this label and confirms without choosing, which takes the entry it stands
 * on. The bodies below expect '1' for it.
 */
const wheel = (name: string) => [name, '确定']
const plan = ['所属计划', 'P、', '确定']
const [leader, member, district] = ['/pagesC/vpagesA', '/pagesA/vpageA', '/pagesB/vpageA']
/**
 * The parts that several expected bodies share are kept apart: what was found, the allocation
 * inside a team, and the district's order to a team.
 */
const found = { checkLevel: '1', description: WORDS, fileList: [] }
/**
 * '81' is the person tapped as K1, and '80' in other bodies is K0.
 */
const inside = { rectifyLeaderId: '81', rectifyHelperList: [], teamRectifyPeriod: today(), teamRectifyRequire: WORDS }
const ordered = { teamId: '60', rectifyPeriod: today(), rectifyRequire: WORDS }

// Each row gives the page, the taps that fill its pickers, the texts to write, the family of
// endpoints and the exact body expected. Fields that were not touched are listed too, such as an
// empty `planId`, because the form sends them all.
test.each<[page: string, taps: string[], texts: Record<string, string>, sends: string, body: Fields]>([
  [
    `${leader}/quality/quality`,
    [
      plan,
      wheel('问题类型'),
      wheel('检查级别'),
      wheel('紧急程度'),
      ['内部责任人', 'K0', '确认', '负责人', 'K1', '确认'],
    ].flat(),
    { 外部责任人: '赵', 处理结果: '停工' },
    'QualityIssues',
    {
      ...{ planId: '5', type: '1', checkTime: today(), urgencyDegree: '1', exDirectorName: '赵', directorList: ['80'] },
      ...{ dealResult: '停工', ...found, isRectify: 0, rectifyType: 2, keepReason: '', ...inside },
    },
  ],
  [
    `${leader}/standard/standard`,
    [wheel('检查级别'), wheel('紧急程度'), ['否']].flat(),
    { 处理结果: '停工', 不整改原因: '已报废' },
    'StandardIssues',
    {
      ...{ planId: '', checkDate: today(), urgencyDegree: '1', dealResult: '停工', ...found, keepReason: '已报废' },
      ...{ isRectify: 1, rectifyWayState: 2, ...inside, rectifyLeaderId: '' },
    },
  ],
  [
    `${district}/hiddenDanger/hiddenDanger`,
    [wheel('隐患类型'), wheel('检查级别'), wheel('紧急程度'), ['处理班组', '一队', '确认']].flat(),
    {},
    'HiddenDangerRecord',
    { planId: '', type: '1', checkDate: today(), urgencyDegree: '1', ...found, ...ordered },
  ],
  [`${member}/else/else`, wheel('检查级别'), {}, 'UnStandardIssues', { planId: '', checkDate: today(), ...found }],
  [
    `${leader}/threeDisobeying/threeDisobeying`,
    [wheel('三违性质'), wheel('三违类型'), wheel('检查级别'), ['违规人员', 'K0', '确认']].flat(),
    { 处理结果: '罚款', 处罚依据: '条例' },
    'ThreeViolateRecord',
    {
      ...{ planId: '', nature: '1', type: '1', occurTime: today(), userList: ['80'], ...found },
      ...{ disposeResult: '罚款', punishBasis: '条例' },
    },
  ],
  [
    `${district}/accident/accident`,
    ['1', '事故班组', '一队', '确认'],
    { 处理情况: '送医' },
    'AccidentRecord',
    { accidentTime: today(), type: '1', planId: '', teamId: '60', reason: WORDS, disposeRes: '送医', fileList: [] },
  ],
])('an issue is put on record with all that the form asks: %s', async (page, taps, texts, family, body) => {
  await open(page)
  const send = /Violate|Accident/.test(family) ? '提交' : '确定'
  await tap(send)
  // The send button is tapped on an untouched form first: required fields must stop the request
  // before it leaves.
  expect(sent).toEqual([])
  await tap(...taps)
  await write(texts)
  // The server refuses the first complete attempt. The page must stay open and show the server's
  // own message, so that nothing typed is lost.
  Object.assign(reply, { code: 1, msg: '负责人已离开' })
  await tap(send)
  expect([top().dataset.path, told()]).toEqual([page, '负责人已离开'])
  Object.assign(reply, { code: 0, msg: '' })
  await tap(send)
  // The refused attempt was recorded as well, so it is cut off here. What remains must be exactly
  // one request, made by the second tap with the form still filled in.
  expect(sent.slice(1)).toEqual([{ name: `POST /${family}/add`, body }])
  // Success is told and the form is left.
  expect([top().dataset.path === page, told()]).toEqual([false, '添加成功'])
})

test('somebody is responsible for a quality issue, from inside or outside', async () => {
  await open(`${district}/quality/quality`)
  await tap(
    ...plan,
    ...wheel('问题类型'),
    ...wheel('检查级别'),
    ...wheel('紧急程度'),
    '整改班组',
    '一队',
    '确认',
    '确定',
  )
  // The pickers have been answered but neither an outside name nor an inside person is given. No
  // single field is wrong then, so the message comes from the `fault` of the whole quality report.
  expect([sent.length, told()]).toEqual([0, '外部责任人和内部责任人至少填一个'])
})

/**
 * These two ids go into the address of a task's page and must come back unchanged in the body it
 * sends.
 */
const problem = { problemId: '4', taskId: '8' }

// Way 2 sends no person, so both user fields stay empty. Way 1 insists on one, and choosing K0
// fills in the id '80' and the name.
test.each([
  ['C', 'vpagesB', 'quality', 2, {}],
  ['A', 'vpageB', 'standard', 1, { rectifyUserId: '80', rectifyUserName: '李' }],
])('how an issue was put right is sent, unless somebody was faster: %s', async (tree, part, kind, way, person) => {
  const family = { quality: 'QualityIssues', standard: 'StandardIssues' }[kind]
  const page = `/pages${tree}/${part}/task/${kind}Problem/handle`
  // State 1 is one in which the work is still to be done; the states tried at the end of this test
  // are not.
  record(`/${family}/findById`, { status: 1 })
  await open(page, { ...problem, rectifyWayState: way })
  if (way === 1) {
    await tap('确定')
    expect([sent.length, top().textContent]).toEqual([0, expect.stringContaining('整改人不能为空')])
    await tap('处理人员', 'K0', '确认')
  }
  await tap('确定')
  const result = { rectifyTime: today(), rectifyResult: WORDS, resultDes: '', rectifyUserId: '', rectifyUserName: '' }
  // `person` is spread last so that it replaces the empty user fields of `result` in the second
  // case.
  expect(sent).toEqual([{ name: `POST /${family}/submitReview`, body: { ...problem, ...result, ...person } }])
  await soon(() => expect(top().dataset.path).toBe(`/pages${tree}/vpage/backlog/index`))
  // The address still describes an open task, but the record fetched says that it has moved on.
  // The page must then say so and offer no button, or a second result could be sent.
  for (const status of [3, 4]) {
    record(`/${family}/findById`, { status })
    await open(page, { ...problem, rectifyWayState: way })
    expect([top().textContent!.includes('该任务已处理'), buttonsIn().includes('确定')]).toEqual([true, false])
  }
})

test('an issue is handed to those who put it right, or kept for a reason', async () => {
  const page = '/pagesC/vpagesB/task/standardProblem/toAllocate'
  record('/StandardIssues/findById', { status: 0, client: 1, urgencyDegree: '' })
  await open('/pagesC/vpagesB/task/standardProblem/standardAssign', { ...problem, status: 1 })
  // The record has state 0 in both openings and only the address differs, so it is the `status` of
  // the task in the address that takes the button away.
  expect(buttonsIn()).not.toContain('去处理')
  await open('/pagesC/vpagesB/task/standardProblem/standardAssign', { ...problem, status: 0 })
  await tap('去处理')
  await soon(() => expect(top().dataset.path).toBe(page))
  await tap('确定')
  expect([sent.length, top().textContent]).toEqual([0, expect.stringContaining('负责人不能为空')])
  // The record came without an urgency, so it has to be chosen here before the allocation can be
  // sent.
  await tap(...wheel('紧急程度'), '负责人', 'K1', '确认', '协同人员', 'K0', '确认', '确定')
  const body = { ...problem, urgencyDegree: '1', isRectify: 0, rectifyWayState: 2, keepReason: '', ...inside }
  // `inside` holds an empty list of helpers, which is replaced by K0's id because a helper was
  // chosen as well.
  expect(sent).toEqual([{ name: 'POST /StandardIssues/assignTask', body: { ...body, rectifyHelperList: ['80'] } }])
  await soon(() => expect(top().dataset.path).toBe('/pagesC/vpage/backlog/index'))
  // Emptied so that `sent[0]` below is the request of the second round.
  sent.length = 0
  await open(page, { ...problem, client: 1, urgencyDegree: '3' })
  await tap('否', '确定')
  // When the issue is kept, the urgency '3' from the address goes along untouched, a reason is
  // sent and the leader's id is empty.
  expect(sent[0]!.body).toMatchObject({ urgencyDegree: '3', isRectify: 1, keepReason: WORDS, rectifyLeaderId: '' })
  // An issue that has already left state 0 cannot be allocated again, even if its page is opened
  // directly.
  record('/StandardIssues/findById', { status: 1 })
  await open(page, problem)
  expect([top().textContent!.includes('该任务已处理'), buttonsIn().includes('确定')]).toEqual([true, false])
})

// The first two rows show that states 1 and 5 can be handled. Each of the next three changes one
// thing that forbids it: the issue's state, the task's state, or the worker. The last row shows
// that another worker's id does not matter in tree B.
test.each([
  ['C', 1, '0', '1', true],
  ['C', 5, '0', '1', true],
  ['C', 3, '0', '1', false],
  ['C', 1, '1', '1', false],
  ['C', 1, '0', '2', false],
  ['B', 1, '0', '2', true],
])('in tree %s an issue in state %i, of a task in state %s and of %s, can be handled: %s', async (...of) => {
  const [tree, state, status, workerId, expected] = of
  record('/HiddenDangerRecord/findById', { status: state, rectifyWayState: 2 })
  const part = tree === 'C' ? 'vpagesB' : 'vpageB'
  await open(`/pages${tree}/${part}/task/hiddenProblem/hiddenProblem`, { ...problem, status, workerId })
  expect(buttonsIn().includes('去处理')).toBe(expected)
  // Where no button is expected there is nothing to tap, and the rest applies only to issues that
  // can be handled.
  if (!expected) return
  await tap('去处理')
  await soon(() => expect(location.hash).toContain('hiddenProblem/handle'))
  // State 5 opens the same page as state 1, but marked as an edit in the address.
  expect(location.hash.includes('handleEdit=1')).toBe(state === 5)
})

// The rows vary who reported the issue, how far it is and whether it is to be put right. For
// client 3 with `isRectify` 1, the district's deadline and the reason appear, but no way of
// rectifying.
test.each<[Fields, shown: string[], hidden: string[]]>([
  [{ client: 1, status: 0 }, [], ['处理结果', '整改期限', '整改要求', '整改途径', '不整改原因']],
  [{ client: 2, status: 0, isRectify: 0 }, ['处理结果'], ['整改期限', '整改要求', '整改途径']],
  [{ client: 2, status: 4, isRectify: 0 }, ['处理结果', '整改途径'], ['不整改原因']],
  [{ client: 3, status: 1, isRectify: 1 }, ['处理结果', '整改期限', '不整改原因'], ['整改途径']],
])('a record tells what belongs to it: %j', async (fields, shown, hidden) => {
  record('/StandardIssues/findById', fields)
  await open(`${leader}/standard/details`, { id: '4' })
  expect(questions['/StandardIssues/findById']).toEqual({ id: '4' })
  const text = top().textContent!
  // Labels are looked up with their colon, shown ones first. The result equals `shown` only if
  // each of those is present and no hidden one is.
  expect([...shown, ...hidden].filter(label => text.includes(`${label}：`))).toEqual(shown)
})

// Tree C asks about its own team directly. Tree B first fetches the teams below its own and then
// asks with their ids, here the single '60'.
test.each([
  ['/pagesC/vpagesA', 'own team'],
  ['/pagesB/vpageA', '60'],
])('the year of issues in %s is that of %s', async (tree, teams) => {
  await open(`${tree}/secondaryPage/siteSafety/index`)
  const year = today().slice(0, 4)
  await soon(() => expect(questions['/InspectionReport/group/countWithYear']).toEqual({ year, orgIdList: teams }))
  if (tree.startsWith('/pagesB'))
    expect(questions['/Org/query']).toEqual({ organizationLevel: '班组', parentId: 'own team' })
  expect(questions['/AccidentRecord/queryInYearApp']).toEqual({ year, teamIdList: teams })
})

test('whoever helps is not responsible, and others are from outside', async () => {
  await open(`${leader}/else/else`)
  await tap('协同人员', 'K0', '确认', '负责人')
  // K0 was just chosen as a helper, so the list for the leader must offer K1 alone.
  await soon(() => expect(buttonsIn().filter(name => name.startsWith('K'))).toEqual(['K1王']))
  await tap('K1', '确认')
  // Tells which of these labels the form shows now, in this fixed order, so each choice below can
  // be compared as a whole list.
  const rows = () =>
    ['负责人', '协同人员', '整改期限', '整改要求', '不整改原因'].filter(name => top().textContent!.includes(name))
  expect(rows()).toEqual(['负责人', '协同人员', '整改期限', '整改要求'])
  // Work done from outside needs none of these fields. Choosing 否 next brings back just the
  // reason.
  await tap('外部整改')
  expect(rows()).toEqual([])
  await tap('否')
  expect(rows()).toEqual(['不整改原因'])
})

test.each([
  [1, 'blue'],
  [3, 'blue'],
  [4, 'grey'],
])('an issue in state %i is %s in its list', async (status, tone) => {
  record('/StandardIssues/pageQuery', { status })
  await open(`${leader}/standard/record`)
  expect(top().querySelector('.tag')!.className).toContain(tone)
})

test('in a new year the overview counts and lists the issues of that year', async () => {
  await open(`${leader}/secondaryPage/siteSafety/index`)
  const next = String(Number(today().slice(0, 4)) + 1)
  // Only `Date` is faked. Real timers keep running, which the waiting in `soon` and the app's own
  // delays may depend on.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${next}-01-01T08:00:00`) })
  // Coming back to the screen is what makes the page notice the new date; it is not opened again.
  document.dispatchEvent(new Event('visibilitychange'))
  const families = ['ThreeViolateRecord', 'HiddenDangerRecord', 'AccidentRecord', 'QualityIssues', 'StandardIssues']
  const paths = [...families, 'UnStandardIssues'].map(family => `/${family}/queryInYearApp`)
  const years = () => [...paths, '/InspectionReport/group/countWithYear'].map(path => questions[path]?.year)
  // A set with one entry means that all seven queries, six families and the yearly count, have
  // been asked again for the new year. One left behind would add the old year to the set.
  await soon(() => expect(new Set(years())).toEqual(new Set([next])))
})
