// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { DailyTaskStatus, SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import { TaskType } from '../../../contract/tasks/types'
import {
  afresh,
  answerWith,
  buttonsIn,
  offerPeople,
  open,
  questions,
  record,
  sent,
  startWholeApp,
  taken,
  tap,
  tick,
  told,
  write,
  type Fields,
} from '../../../tests/wholeApp'
import { dayFromNow, today } from '../../core/dates'
import { settled, soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)

// These answers are set once, while the file loads. Later tests pick 米 and K0 again without
// setting them up, so the answers have to outlast the afresh before each test.
offerPeople()
answerWith('/Unit/query', [{ ...record('/Unit/query'), id: '7', unit: '米' }])
answerWith('/Plan/teamQueryPlan', [{ ...record('/Plan/teamQueryPlan'), id: '5', planCode: 'P', planStatus: 1 }])
answerWith('/Operation/tree', [{ ...record('/Operation/tree'), id: '91' }])
const team = 'own team'
const { NOT_STARTED, IN_PROGRESS, COMPLETED, STOP } = TaskStatus

/**
 * Finds the form of one sub-task on the current page. The numbers in the labels start at 1.
 */
const part = (number: number) => top().querySelector(`[aria-label=任务${number}]`)!
/**
 * Queries the page on each call, because the cards change after a tap or an answer.
 */
const cards = () => [...top().querySelectorAll('article')]
const days = { beginTime: today(), endTime: today() }

test('a task of the own team is sent with all that was entered and chosen', async () => {
  await open('/pagesC/vpagesA/task/add')
  await tap('选择所属计划', 'P、', '确定', '计量单位', '米', '确定')
  expect(questions['/Plan/teamQueryPlan']).toEqual({ orgId: team, planStatusList: '1,2' })
  await write({ 任务名称: '清煤', 数量: '12.5', 任务简介: '早班' })
  await tap('选择标准工序')
  await tick()
  await tap('下一步')
  await tick()
  await tap('确定', '确认')
  // The quantity is typed as text but has to leave as the number 12.5.
  const task = { taskName: '清煤', taskNum: 12.5, unit: '米', introduction: '早班', planId: '5', ...days }
  expect(taken()).toEqual([
    { name: 'POST /Task/selfBuidPlan', body: { ...task, operationList: [{ operationId: '91' }] } },
  ])
})

/**
 * Standard work is sent with these four texts empty: newRow and rowOf fill them in for custom work
 * only.
 */
const texts = { operationStandard: '', safetyStandard: '', note: '', description: '' }

test('a task is split into what was entered, and no further than it goes', async () => {
  record('/Task/findById', { weight: 60, taskNum: 100, surplusNum: 40, unit: '米' })
  await open('/pagesC/vpagesA/task/editTask', { id: '1', standardId: '9', standardName: '割煤' })
  // The share is already filled in from the task, but nobody is responsible and there is no
  // quantity, so the rules of rowForm hold everything back.
  await tap('下发')
  expect(sent).toEqual([])
  await tap('负责人员', 'K0', '确认', '任务成员', 'K1', '确认')
  await write({ 分派数量: '10', 任务占比: '20' })
  // The second row copies the first as it stands, people included, but gets what is left: 40 - 10
  // = 30 metres and 60 - 20 = 40 percent. That is why its body below differs in just these two
  // fields.
  await tap('新增任务信息')
  const first = {
    ...{ teamTaskId: '1', type: 0, taskName: '割煤', operationId: '9', ...days, ...texts },
    ...{ directorId: '80', memberList: [{ membersId: '81' }], taskNum: 10, unit: '米', weight: 20 },
  }
  // Each limit is passed by the smallest step: 20 + 40.01 is over 60 percent, and 10 + 30.01 is
  // over 40 metres. The empty quantity shows that a fault names the row it is in.
  for (const [field, text, fault] of [
    ['任务占比', '40.01', '（剩余60%）'],
    ['分派数量', '30.01', '（未分派40米）'],
    ['分派数量', '', '任务2'],
  ] as const) {
    // In a row, the first input is the quantity and the second the share. The valid value is kept
    // and written back after the attempt, so that each round has one fault alone and the last
    // sending succeeds.
    const { value } = part(2).querySelectorAll('input')[field === '任务占比' ? 1 : 0]!
    await write({ [field]: text }, part(2))
    await tap('下发')
    expect(told()).toContain(fault)
    await write({ [field]: value }, part(2))
  }
  expect(sent).toEqual([])
  await tap('下发')
  expect(taken()).toEqual([
    {
      name: 'POST /SubTask/addFromApp',
      body: [
        { ...first, loaded: [{ memberList: [] }] },
        { ...first, taskNum: 30, weight: 40 },
      ],
    },
  ])
  // Both ways of this form close pages after sending, and with 20 + 40 = 60 percent given out
  // there is no next part to offer.
  expect(top().dataset.path).not.toBe('/pagesC/vpagesA/task/editTask')
})

// The task has no quantity and no unit, so only the share limits what is given out, and the unit
// has to be chosen by hand.
test('own work is described, and asks for the next part while some of the task is left', async () => {
  const standard = { operationStandard: '<p>标准</p>', safetyStandard: '安全', note: '注意', description: '其他' }
  record('/Task/findById', { weight: 60, taskNum: null, surplusNum: null, unit: '', ...standard })
  await open('/pagesC/vpagesA/task/custom', { id: '1' })
  await write({ 任务内容: '清理', 分派数量: '7', 任务占比: '20' })
  await tap('负责人员', 'K0', '确认', '计量单位', '米', '确定', '下发任务')
  expect(top().textContent).not.toContain('做完后计为')
  // The standard loses its paragraph tags, because customRow passes the task's texts through
  // withoutTags before they reach the form.
  const own = { teamTaskId: '1', type: 1, taskName: '清理', ...days, ...standard, operationStandard: '标准' }
  const work = { ...own, directorId: '80', memberList: [], taskNum: 7, unit: '米', weight: 20 }
  expect(taken()).toMatchObject([{ name: 'POST /SubTask/addFromApp', body: [work] }])
  // 20 of 60 percent are given out, so 40 are left and the question comes up. Saving goes to
  // another path than issuing, which the last line tells apart.
  await soon(() => expect(document.querySelector('[role=alertdialog]')!.textContent).toContain('继续派发'))
  await tap('保存')
  expect(sent.at(-1)!.name).toBe('POST /SubTask/add')
})

test('work in another unit says how much of the task it stands for', async () => {
  record('/Task/findById', { weight: 60, taskNum: 30, surplusNum: 30, givenNum: 0, unit: '吨' })
  await open('/pagesC/vpagesA/task/editTask', { id: '1', standardId: '9', standardName: '割煤' })
  // As long as the row has the task's own unit, its quantity speaks for itself and no conversion
  // is shown.
  expect(top().textContent).not.toContain('做完后')
  await tap('计量单位', '米', '确定')
  // The row starts with the whole 60 percent of the task, and 60 percent of 30 tonnes are 18.
  expect(top().textContent).toContain('做完后计为60%，即18吨')
})

test('whoever gives out the last share reads how much of the quantity nobody will do', async () => {
  // 5 of 10 tonnes are given out and the last 70 percent are still free. When the row changes to
  // metres it takes that last share, so undoneNum gives 10 - 5 = 5 tonnes that no work covers.
  record('/Task/findById', { weight: 70, taskNum: 10, surplusNum: 5, givenNum: 5, unit: '吨' })
  await open('/pagesC/vpagesA/task/editTask', { id: '1', standardId: '9', standardName: '割煤' })
  const says = () => /还有.+?将不再安排/.exec(top().textContent!)?.[0]
  expect(says()).toBeUndefined()
  await tap('计量单位', '米', '确定')
  expect([says(), top().textContent]).toEqual(['还有5吨将不再安排', expect.not.stringContaining('，即')])
  // With 69 percent one percent is left, so this is not the last share and the other tonnes can
  // still be given out.
  await write({ 任务占比: '69' })
  expect(says()).toBeUndefined()
})

// What the sub-task took itself counts as free again. The share may reach 10 + 30 = 40 percent, so
// after 25 the new row gets 15. The quantity may reach 5 + 20 = 25 metres, so after 15 it gets 10.
test('part of a sub-task becomes a new one, out of what it took itself', async () => {
  record('/Task/findById', { weight: 10, taskNum: 100, surplusNum: 5, unit: '米' })
  const subTask = record('/SubTask/findById', {
    id: '3',
    type: 1,
    taskNum: 20,
    weight: 30,
    unit: '米',
    teamTaskId: '1',
  })
  await open('/pagesC/vpagesA/task/wait/edit', {}, subTask)
  await write({ 分派数量: '15', 任务占比: '25' })
  await tap('新增任务信息', '确定')
  // The edited sub-task keeps its id, while the new row must have none, or it would pass for the
  // same sub-task.
  const rows = taken()[0]!.body as Fields[]
  expect(rows.map(({ id, taskNum, weight }) => [id, taskNum, weight])).toEqual([
    ['3', 15, 25],
    [undefined, 10, 15],
  ])
})

test('what waits offers what can be done with it', async () => {
  const path = '/SubTask/otherWaitDailyIssuedSubTask'
  const [running, later] = [SubTaskStatus.IN_PROGRESS.value, { beginTime: dayFromNow(1), endTime: dayFromNow(2) }]
  const open_ = (status: number) => ({ openTask: { id: '66', status, dailyTime: '2024-05-07' } })
  // Inside this test IN_PROGRESS is the state of a daily task and hides the one of TaskStatus from
  // the top of the file.
  const { IN_PROGRESS, WAIT_CONFIRM } = DailyTaskStatus
  // Each case changes some fields of the same record and lists the buttons in the order they
  // appear. An open daily task replaces 下发任务 by the step it needs next, and work that begins
  // tomorrow can only be edited.
  const cases: [Fields, string[]][] = [
    [{}, ['删除任务', '编辑任务']],
    [open_(IN_PROGRESS.value), ['编辑任务', '去处理']],
    [{ status: running, ...days }, ['终止任务', '编辑任务', '下发任务']],
    [{ status: running, ...days, ...open_(IN_PROGRESS.value) }, ['终止任务', '编辑任务', '去处理']],
    [{ status: running, ...days, ...open_(WAIT_CONFIRM.value) }, ['编辑任务', '去确认']],
    [{ status: running, ...later }, ['编辑任务']],
    [{ status: running }, ['删除任务', '编辑任务']],
    [{ status: SubTaskStatus.NOT_STARTED.value, ...days }, ['编辑任务', '下发任务']],
  ]
  const row = record(path, { openTask: undefined, hasLeft: false })
  record('/SubTask/waitDailyIssuedSubTask', { openTask: undefined })
  // The place in the list becomes the id, so the requests below show which card was used.
  answerWith(
    path,
    cases.map(([fields], place) => ({ ...row, id: `${place}`, ...fields })),
  )
  await open('/pagesC/vpagesA/task/wait/index')
  expect(buttonsIn(cards()[0])).toEqual(['编辑任务', '下发任务'])
  await tap('其他未下发')
  expect(cards().map(buttonsIn)).toEqual(cases.map(([, buttons]) => buttons))
  // The three characters after the date are the state of the open daily task. Cases whose last
  // button is neither 去处理 nor 去确认 have no such text, so both sides are undefined for them.
  expect(cards().map(({ textContent }) => textContent!.match(/2024-05-07的任务(.{3})/)?.[1])).toEqual(
    cases.map(([, buttons]) => ({ 去处理: '未提交', 去确认: '待确认' })[buttons.at(-1)!]),
  )
  // The first card with this button is the third case, hence the id 2. The same card is also the
  // first that offers 下发任务.
  await tap('终止任务', '确定')
  const content = { planStatus: SubTaskStatus.STOP.value, changeContent: '任务状态:进行中->已终止' }
  expect(sent).toEqual([{ name: 'POST /SubTask/updateType', body: { planId: '2', planLabel: '1', ...content } }])
  await tap('下发任务')
  expect(sent.at(-1)).toEqual({ name: 'POST /DailyTask/add', body: [{ subTaskId: '2' }] })
  for (const [button, page] of [
    ['去处理', '/pagesC/vpagesA/task/assigned/detail'],
    ['去确认', '/pagesC/vpagesB/task/dailyTask/detail'],
  ] as const) {
    // The button leads away from the list, so each round opens it again. The page has to ask for
    // 66, the id of the open daily task, not for that of the sub-task.
    await open('/pagesC/vpagesA/task/wait/index')
    await tap('其他未下发', button)
    await soon(() => expect([top().dataset.path, questions['/DailyTask/findById']]).toEqual([page, { id: '66' }]))
  }
})

test('all is issued that was seen and still waits', async () => {
  const path = '/SubTask/waitDailyIssuedSubTask'
  const row = record(path)
  const rows = (...ids: string[]) =>
    answerWith(
      path,
      ids.map(id => ({ ...row, id })),
    )
  rows('1', '2')
  await open('/pagesC/vpagesA/task/wait/index')
  expect(questions[path]).toEqual({ orgId: team })
  // Between opening and tapping, 1 stops waiting and 3 arrives. Only 2 is in both lists: 1 must
  // not be issued twice, and nobody has seen 3 yet.
  rows('2', '3')
  await tap('一键下发')
  expect(sent).toEqual([{ name: 'POST /DailyTask/add', body: [{ subTaskId: '2' }] }])
  expect(cards()).toHaveLength(2)
  // Leaves an answer with a single waiting row in place of the two from above.
  rows('1')
})

// Both the id and the list decide: only sub-task 1 opened with isBtn 0 can be deleted or issued.
// The standard can be read in all three cases.
test.each([
  ['1', '0', ['删除任务', '下发任务']],
  ['1', '1', []],
  ['2', '0', []],
])('sub-task %s, opened from list %s, offers %j', async (id, isBtn, offered) => {
  await open('/pagesC/vpagesA/task/wait/detail', { id, isBtn })
  expect(buttonsIn().filter(name => name !== '返回')).toEqual(['查看任务标准', ...offered])
  if (!offered.length) return
  await tap('删除任务', '是的')
  // Deleting and issuing are tried on a freshly opened page each, since the first ends the work
  // with it.
  await open('/pagesC/vpagesA/task/wait/detail', { id, isBtn })
  await tap('下发任务')
  expect(sent).toEqual([
    { name: 'DELETE /SubTask/deleteById', body: { id } },
    { name: 'POST /DailyTask/add', body: [{ subTaskId: id }] },
  ])
})

test('only work that goes on can be closed', async () => {
  const task = record('/DailyTask/findById')
  // Changes the record in place, as the loop does with the status, so that the page opened next
  // reads the new values.
  Object.assign(task.subTaskVo as Fields, { taskName: '割煤' })
  for (const { value } of DailyTaskStatus.toMap()) {
    Object.assign(task, { status: value })
    await open('/pagesC/vpagesA/task/assigned/detail', { id: '6' })
    const isOpen = value === DailyTaskStatus.IN_PROGRESS.value
    // The status is compared along with the buttons so that a failure tells which one it was.
    expect([value, buttonsIn().includes('编辑任务'), buttonsIn().includes('关闭任务')]).toEqual([value, isOpen, isOpen])
    if (isOpen) await tap('关闭任务', '确定')
  }
  const change = { planId: '6', planLabel: '割煤', planStatus: 5, changeContent: '任务状态:进行中->已关闭' }
  expect(sent).toEqual([{ name: 'POST /DailyTask/updateType', body: change }])
})

test('a task offers what its state allows, if the team has made it', async () => {
  const row = record('/Task/pageQuery')
  // One row for each pair of type and status, in the order of the two lists. The id joins both
  // values, so 11 is type 1 with status 1.
  const rows = TaskType.toMap().flatMap(({ value: type }) =>
    TaskStatus.toMap().map(({ value: status }) => ({ ...row, id: `${type}${status}`, type, status })),
  )
  answerWith('/Task/pageQuery', rows)
  await open('/pagesC/vpagesA/task/index')
  // Only the first two states of the second type have a button, which makes 4 and 5 the places to
  // act on.
  expect(cards().map(card => buttonsIn(card).length)).toEqual([0, 0, 0, 0, 1, 1, 0, 0])
  const act = async (place: number) => {
    cards()[place]!.querySelector('button')!.click()
    await settled()
  }
  await act(4)
  expect(buttonsIn().filter(name => /编辑|删除|终止/.test(name))).toEqual(['编辑', '删除'])
  // The list still shows the task as not started, but it has begun meanwhile. Editing asks for the
  // present state and refuses.
  record('/Task/findById', { status: IN_PROGRESS.value })
  await tap('编辑')
  expect(told()).toBe('只能编辑班组创建的未开始任务')
  record('/Task/findById', { status: NOT_STARTED.value })
  await act(4)
  await tap('编辑')
  await soon(() => expect(top().dataset.path).toBe('/pagesC/vpagesA/task/edit'))
  await tap('返回')
  await act(5)
  await tap('终止')
  const change = { planStatus: STOP.value, changeContent: '任务状态:进行中->已终止', remark: '' }
  expect(sent).toEqual([{ name: 'POST /Task/updateType', body: { planId: '11', planLabel: '1', ...change } }])
  // The test leaves the answer for the list as it was, yet the stopped task loses its button.
  expect(cards().map(card => buttonsIn(card).length)).toEqual([0, 0, 0, 0, 1, 0, 0, 0])
})

test('the numbers of what waits and what was given out are those of now on coming back', async () => {
  const waiting = record('/SubTask/waitDailyIssuedSubTask')
  // Takes the number of waiting sub-tasks and of those issued today. The same row is repeated, as
  // only the length matters, and open is a number here, not the function that opens a page.
  const count = (...[open, issued]: number[]) => {
    answerWith('/SubTask/waitDailyIssuedSubTask', Array(open).fill(waiting))
    answerWith('/DailyTask/count', issued)
  }
  count(3, 4)
  await open('/pagesC/vpagesA/task/index')
  expect(buttonsIn()).toEqual(expect.arrayContaining(['待下发(3)', '今日已下发(4)']))
  await tap('待下发')
  await soon(() => expect(top().dataset.path).toBe('/pagesC/vpagesA/task/wait/index'))
  // The numbers change while another page is on top, so the old ones would still be there if
  // coming back did not ask again.
  count(1, 6)
  await tap('返回')
  await soon(() => expect(buttonsIn()).toEqual(expect.arrayContaining(['待下发(1)', '今日已下发(6)'])))
})

/**
 * Some lists want the day with its first and last second, unlike the plain dates in days.
 */
const ofToday = { beginTime: `${today()} 00:00:00`, endTime: `${today()} 23:59:59` }

// The filter is what a page asks for when it opens. Where there are taps, the last column is the
// question after them, with new states added to those chosen from the start: 0,1 becomes 0,1,2.
test.each<[page: string, path: string, filter: Fields, taps?: string[], then?: Fields]>([
  [
    '/pagesC/vpagesA/task/index',
    '/Task/pageQuery',
    { orgId: team, statusList: '0,1' },
    ['筛选', '班组创建', '状态', '已完成'],
    { orgId: team, statusList: '0,1,2', type: '0' },
  ],
  [
    '/pagesC/vpagesA/task/records',
    '/DailyTask/pageQuery',
    { orgId: team, statusList: '1,3' },
    ['筛选', '已关闭'],
    { orgId: team, statusList: '1,3,5' },
  ],
  ['/pagesC/vpagesA/task/assigned/index', '/DailyTask/pageQuery', { orgId: team, ...ofToday }],
  ['/pagesC/vpagesA/renwu/index', '/Task/pageQuery', { orgId: team }],
  ['/pagesB/vpageA/renwu/index', '/DailyTask/countTeamDailyTask', ofToday],
])('%s asks for what it is about', async (page, path, filter, taps, then) => {
  await open(page)
  expect(questions[path]).toEqual(filter)
  if (!taps) return
  await tap(...taps)
  await soon(() => expect(questions[path]).toEqual(then))
})

test('a standard operation is chosen before it is given out, while there is something to give', async () => {
  const page = '/pagesC/vpagesA/task/detail'
  const operation = { ...record('/Task/operationTree'), operationCode: 'G1', label: '割煤', parentId: '', id: '91' }
  answerWith('/Task/operationTree', [operation])
  for (const [status, text] of [
    [COMPLETED.value, '该任务已完成'],
    [STOP.value, '该任务已终止'],
  ] as const) {
    record('/Task/findById', { status })
    await open(page, { id: '1' })
    expect([top().textContent!.includes(text), buttonsIn().includes('下一步')]).toEqual([true, false])
  }
  record('/Task/findById', { status: IN_PROGRESS.value })
  await open(page, { id: '1' })
  await tap('下一步')
  expect(told()).toBe('请先选择工序')
  await tick()
  await tap('下一步')
  // The name joins code and label. The splitting form takes it from the address as the name of the
  // first row.
  await soon(() => expect(location.hash).toContain(`standardId=91&standardName=${encodeURIComponent('G1-割煤')}`))
})

test('what was given out before can be given out again, once', async () => {
  record('/Task/findById', { weight: 60, taskNum: null, surplusNum: null, unit: '', status: IN_PROGRESS.value })
  const old = { id: '33', type: 1, taskName: '支护', taskNum: 3, weight: 10, unit: '米', directorId: '80' }
  answerWith('/DailyTask/pageQuery', [{ ...record('/DailyTask/pageQuery'), ...old, memberList: [] }])
  await open('/pagesC/vpagesA/task/custom', { id: '1' })
  await write({ 任务内容: '清理', 分派数量: '7', 任务占比: '20' })
  await tap('负责人员', 'K0', '确认', '计量单位', '米', '确定')
  // The same record is chosen twice, but the form may take it only once, so two rows are sent in
  // the end and not three.
  for (let time = 0; time < 2; time++) {
    await tap('新增历史任务')
    await soon(() => expect(cards()).toHaveLength(1))
    expect(questions['/DailyTask/pageQuery']).toMatchObject({ type: '1' })
    cards()[0]!.click()
    await soon(() => expect(top().dataset.path).toBe('/pagesC/vpagesA/task/custom'))
  }
  await tap('保存')
  // The id belongs to the old daily task. rowOf does not pass it on, so it is left out of the
  // comparison.
  const { id: _, ...again } = old
  expect(taken()).toMatchObject([{ body: [{ taskName: '清理' }, again] }])
  expect(taken()[0]!.body).toHaveLength(2)
})

test('a task does not end before it begins, and loses an operation that is taken out', async () => {
  const task = record('/Task/findById', { status: NOT_STARTED.value })
  const page = '/pagesC/vpagesA/task/edit'
  // The task comes with an end one day before its beginning, so confirming has to show the fault
  // and send nothing.
  await open(page, {}, { ...task, beginTime: '2026-03-06', endTime: '2026-03-05' })
  await tap('确认')
  expect([sent.length, top().textContent]).toEqual([0, expect.stringContaining('开始时间不能大于结束时间')])
  await open(page, {}, task)
  await tap('删除1', '确认')
  // toMatchObject also compares the length of arrays, so an operation that was taken out but still
  // sent would fail here.
  expect(sent).toMatchObject([{ body: { planId: '', operationList: [{ operationId: '1' }] } }])
})

// Type 1 is custom work, which brings its own texts along; showStandard sends other types to the
// page that looks the standard up.
test.each([
  [1, '/pagesC/vpagesA/task/customTaskDetail'],
  [0, '/pagesC/vpagesB/task/standard/detail'],
])('the standard of work of type %i stands in %s', async (type, page) => {
  record('/DailyTask/findById', { type })
  await open('/pagesC/vpagesA/task/assigned/detail', { id: '6' })
  await tap('查看任务标准')
  await soon(() => expect(top().dataset.path).toBe(page))
})

test('a task of another team names it', async () => {
  const row = record('/Task/pageQuery')
  // Both rows have the same team name, so it can only be the orgId that decides whether the name
  // is shown.
  answerWith(
    '/Task/pageQuery',
    [team, 'other'].map(orgId => ({ ...row, id: orgId, orgId, orgName: '二队' })),
  )
  await open('/pagesC/vpagesA/renwu/index')
  expect(cards().map(({ textContent }) => textContent!.includes('负责班组：二队'))).toEqual([false, true])
})

test.each([
  [1, false],
  [2, true],
])('a team with %i tasks opens, and tells whether there are more: %s', async (num, isShort) => {
  const path = '/DailyTask/countTeamDailyTask'
  answerWith(path, [{ ...record(path), orgName: '一队', num }])
  await open('/pagesB/vpageA/renwu/index')
  // The people belong to the single tasks, which must not show before the team is opened.
  expect(top().textContent).not.toContain('负责人员')
  await tap('一队')
  expect([top().textContent!.includes('负责人员'), top().textContent!.includes('仅显示最近')]).toEqual([true, isShort])
})
