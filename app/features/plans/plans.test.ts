// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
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

offerPeople()
answerWith('/Unit/query', [{ ...record('/Unit/query'), id: '7', unit: '米' }])
answerWith('/Operation/tree', [{ ...record('/Operation/tree'), id: '91', label: '割煤' }])
const days = { beginTime: today(), endTime: today() }
/**
 * Finds a task by its place in the form, counted from 1. In spite of the `!` it yields null when
 * there is no such task, which a later test relies on.
 */
const part = (number: number) => top().querySelector(`[aria-label=任务${number}]`)!

async function chooseUnit(number: number): Promise<void> {
  // The plan and its tasks have a unit row each, so the search is kept within the one task.
  const rows = [...part(number).querySelectorAll<HTMLElement>('[role=button]')]
  rows.find(({ textContent }) => textContent!.includes('计量单位'))!.click()
  await settled()
}

/**
 * Goes from the form through the category and the operation back to the form, ticking one entry on
 * each of the two pages.
 */
async function addStandard(): Promise<void> {
  await tap('新增任务')
  await tick()
  await tap('下一步')
  await tick()
  await tap('确定')
}

test('a plan is sent with its tasks, whose weights add up', async () => {
  await open('/pagesB/vpageA/plan/add')
  await write({ 计划编码: 'P1', 计划名称: '掘进', 数量: '100', 计划简介: '三月' })
  await tap('确定')
  expect([sent.length, top().textContent]).toEqual([0, expect.stringContaining('请选择负责人')])
  // The first 确定 closes the unit picker and the second submits the plan, which is then refused for
  // having no task.
  await tap('负责人', 'K0', 'K1', '确认', '计量单位', '米', '确定', '确定')
  expect(told()).toBe('请添加任务')
  await addStandard()
  await soon(() => expect(part(1)).toBeTruthy())
  await tap('新增任务')
  // A task that is not filled in yet blocks the next one, and the message names it.
  expect(told()).toContain('任务1')
  await write({ 任务数量: '60', '权重(%)': '60' }, part(1))
  await chooseUnit(1)
  await tap('米', '确定')
  // The same operation a second time has to be turned down.
  await addStandard()
  expect(told()).toBe('该任务已存在')
  await tap('新增任务', '自定义任务')
  await write({ 任务内容: '清理' })
  await tap('确定')
  // 60 + 39.99 = 99.99, just short of the 100 that the weights must add up to.
  await write({ 任务数量: '5', '权重(%)': '39.99' }, part(2))
  await chooseUnit(2)
  await tap('米', '确定', '确定')
  expect([sent.length, told()]).toEqual([0, '权重之和必须为100'])
  // Above 100 the rule for the single weight in itemForm speaks first, with the task's number put
  // before its text, and not the one about the sum.
  await write({ '权重(%)': '100.01' }, part(2))
  await tap('确定')
  expect([sent.length, told()]).toEqual([0, '任务2任务占比不能大于100'])
  await write({ '权重(%)': '40' }, part(2))
  await tap('确定')
  const texts = { operationStandard: '', safetyStandard: '', note: '', description: '' }
  // The standard task keeps these blank texts, while the custom one has them replaced by `own`.
  // Amounts and weights were typed as text but are expected as numbers.
  const item = { ...days, ...texts, unit: '米' }
  const plan = { planCode: 'P1', planName: '掘进', planNum: 100, unit: '米', description: '三月', ...days }
  expect(taken()).toEqual([
    {
      name: 'POST /Plan/add',
      body: {
        ...plan,
        directorList: [{ id: '80' }, { id: '81' }],
        planListList: [
          { ...item, isStandard: 1, operationId: '91', operationLabel: '割煤', taskNum: 60, weight: 60 },
          { ...item, isStandard: 0, operationLabel: '清理', taskNum: 5, weight: 40, ...own },
        ],
      },
    },
  ])
})
/**
 * What the four texts of the custom task are sent as, although only its content was typed.
 * Standing below the test that uses it does no harm, since that test runs after the whole module
 * has been evaluated.
 */
const own = { operationStandard: '已处理', safetyStandard: '已处理', note: '已处理', description: '已处理' }

test('a task of a plan is given to a team, no more of it than is left', async () => {
  const teams = ['掘进一队', '掘进二队'].map((label, place) => ({ ...record('/Org/query'), id: `6${place}`, label }))
  answerWith('/Org/query', teams)
  // 50 less the 20 already given out leaves 30, the limit that the amounts below are tried
  // against.
  const fields = { id: '4', planId: '2', taskNum: 50, allocatedNum: 20, unit: '米', endTime: dayFromNow(3) }
  const item = record('/PlanList/query', fields)
  // The third argument is the payload that the page before would hand over: the task and its plan.
  await open('/pagesB/vpageA/plan/taskItem', { id: '4' }, { item, plan: record('/Plan/findById') })
  expect(questions['/PlanList/query']).toEqual({ planId: '2' })
  await tap('分派')
  expect(top().textContent).toContain('请选择责任班组')
  await tap('责任班组', '掘进一队', '确认', '协同班组')
  // The team in charge must not be offered as a helper, so one of the two teams remains.
  expect(buttonsIn().filter(name => name.startsWith('掘进'))).toEqual(['掘进二队'])
  await tap('掘进二队', '确认')
  await write({ 分派数量: '30.01', 备注说明: '早班' })
  await tap('分派')
  expect([sent.length, told()]).toEqual([0, '分派数量不能大于待分配数量（剩余30米）'])
  await write({ 分派数量: '0' })
  await tap('分派')
  expect([sent.length, told()]).toEqual([0, '分派数量不能为0'])
  await write({ 分派数量: '30' })
  // Whoever helps another team does not help himself.
  await tap('责任班组', '掘进二队', '确认')
  expect(buttonsIn()).not.toContain('删除掘进二队')
  // Making the helper the team in charge has emptied the helpers, so both are chosen anew before
  // the final submission.
  await tap('责任班组', '掘进一队', '确认', '协同班组', '掘进二队', '确认', '分派')
  const given = { planListId: '4', orgId: '60', jointOrgList: [{ orgId: '61' }], taskNum: 30, introduction: '早班' }
  // The work begins today and ends with the last day of the task, neither of which was typed.
  const body = { ...given, beginTime: today(), endTime: dayFromNow(3) }
  expect(taken()).toEqual([{ name: 'POST /Task/issueTask', body }])
  await soon(() => expect(document.body.textContent).toContain('当前任务已下发'))
})

test('the tasks of a plan lead on with the one that is chosen', async () => {
  const item = record('/PlanList/query', { id: '4', operationCode: 'G1', operationLabel: '割煤' })
  // The chosen task is the second one, so a page that simply took the first would show 别的.
  answerWith('/PlanList/query', [{ ...item, id: '3', operationLabel: '别的' }, item])
  for (const [button, page] of [
    ['确定', '/pagesB/vpageA/plan/taskItem'],
    ['派发记录', '/pagesB/vpageA/plan/records'],
  ] as const) {
    await open('/pagesB/vpageA/plan/detail', { id: '2' })
    expect(questions['/PlanList/query']).toEqual({ planId: '2' })
    await tap(button)
    expect(told()).toBe('请选择任务')
    await tap('G1-割煤', button)
    await soon(() => expect(top().dataset.path).toBe(page))
    // G1-割煤 is the code and the label joined by a dash, as nameOf does it.
    await soon(() => expect(top().textContent).toContain('G1-割煤'))
  }
  // The loop ends on the records page, which asks by the id of the chosen task and not by that of
  // the plan.
  await soon(() => expect(questions['/Task/masterPageQuery']).toEqual({ planListId: '4', isMaster: '1' }))
  await tap('展开')
  expect(top().textContent).toContain('负责班组')
})

const year = today().slice(0, 4)
// The states are sent in the order of planStates, which puts 3, paused, before 2, delayed. Tapping
// 已取消 takes its 6 out of the list, as `then` expects.
test.each<[page: string, path: string, filter: Fields, taps?: string[], then?: Fields]>([
  [
    '/pagesB/vpageA/plan/index',
    '/Plan/pageQuery',
    { orgId: 'own team', planStatus: '0,1,3,2,4,5,6' },
    ['筛选', '已取消'],
    { orgId: 'own team', planStatus: '0,1,3,2,4,5' },
  ],
  [
    '/pagesB/vpageA/plan/statistics',
    '/Plan/pageQuery',
    {
      ...{ orgId: 'own team', planStatus: '0,1,3,2,4,5,6' },
      ...{ beginTimeStartTime: `${year}-01-01 00:00:00`, beginTimeEndTime: `${year}-12-31 23:59:59` },
    },
  ],
  ['/pagesB/vpageA/plan/statistics', '/Plan/findStatusStatistics', { orgId: 'own team', year }],
  ['/pagesB/vpageA/plan/historyRecord', '/Task/masterPageQuery', { planId: '2', isMaster: '1' }],
])('%s asks %s for what it is about', async (page, path, filter, taps, then) => {
  // The id is passed to each page, but only the history turns it into a question, as planId; the
  // others ask for the own team.
  await open(page, { id: '2' })
  expect(questions[path]).toEqual(filter)
  if (!taps) return
  await tap(...taps)
  await soon(() => expect(questions[path]).toEqual(then))
})

test('the overview of a year tells how many plans are in each state', async () => {
  // The three counts differ, so a number shown beside the wrong state is noticed. The figure is
  // expected to put delayed plans before paused ones.
  record('/Plan/findStatusStatistics', { quantityNotStarted: 31, suspendedQuantity: 33, quantityInDelay: 32 })
  await open('/pagesB/vpageA/plan/statistics')
  await soon(() => expect(top().querySelector('figure')!.textContent).toMatch(/未开始\s*31.*延期中\s*32.*暂停中\s*33/))
})

test('a choice among the tasks of a plan does not outlast a look at its history', async () => {
  await open('/pagesB/vpageA/plan/detail', { id: '2' })
  await tap('G1-割煤', '历史记录')
  // The history is that of the whole plan, even though a task was chosen.
  await soon(() => expect(questions['/Task/masterPageQuery']).toEqual({ planId: '2', isMaster: '1' }))
  await tap('返回', '确定')
  expect(told()).toBe('请选择任务')
})

test('of several tasks of their own those are added to a plan that were not removed', async () => {
  await open('/pagesB/vpageA/plan/add')
  await tap('新增任务', '自定义任务')
  await soon(() => expect(part(1)).toBeTruthy())
  await write({ 任务内容: '清理' }, part(1))
  // On the page of custom tasks the same button adds another blank task in place.
  await tap('新增任务')
  await write({ 任务内容: '巡查' }, part(2))
  await tap('新增任务')
  await write({ 任务内容: '洒水' }, part(3))
  await tap('删除任务2', '确定')
  await soon(() => expect(top().dataset.path).toBe('/pagesB/vpageA/plan/add'))
  // The tasks are numbered anew after the removal: what was third is now task 2, and there is no
  // task 3.
  await soon(() => expect(part(2)?.textContent).toContain('洒水'))
  expect([part(1).textContent, part(3)]).toEqual([expect.stringContaining('清理'), null])
})

test('how much is given to a team is proposed, and stays what was typed when others give out some', async () => {
  const fields = { id: '4', planId: '2', taskNum: 50, allocatedNum: 20, unit: '米', endTime: dayFromNow(3) }
  // A copy, so that changing the record later does not alter the task the page was opened with.
  const item = { ...record('/PlanList/query', fields) }
  // Here the record itself is the answer, so that what othersGive changes in it reaches the page
  // when it asks again.
  answerWith('/PlanList/query', [record('/PlanList/query')])
  await open('/pagesB/vpageA/plan/taskItem', { id: '4' }, { item, plan: record('/Plan/findById') })
  const amount = () => top().querySelector<HTMLInputElement>('input[placeholder^=剩余任务数量]')!
  const othersGive = async (allocatedNum: number) => {
    record('/PlanList/query', { allocatedNum })
    // Coming back into view is what makes the page ask again. With 25 given out the hint has to
    // say 50 - 25 = 25.00.
    document.dispatchEvent(new Event('visibilitychange'))
    await soon(() => expect(amount().placeholder).toBe(`剩余任务数量为${50 - allocatedNum}.00米`))
  }
  expect(amount().value).toBe('30.00')
  await othersGive(25)
  // Nothing has been typed yet, so the proposal follows the rest from 30.00 down to 25.00.
  expect(amount().value).toBe('25.00')
  await write({ 分派数量: '12' })
  await othersGive(30)
  // 20 would be left now, but the 12 was typed and must not be overwritten.
  expect(amount().value).toBe('12')
})
