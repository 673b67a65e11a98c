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
  tick,
  told,
  write,
} from '../../../tests/wholeApp'
import { settled, soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)

const FORM = '/pagesA/vpageA/changeShifts/index'
const likely = {
  ...{ planId: '5', onDutyDate: '2020-03-05', onDutyClass: '早班', nextShiftTeamId: '62' },
  ...{ nextShiftDate: '2020-03-06', nextShiftClass: '中班', nextShiftDirectorId: '81' },
}
answerWith('/TaskHandover/findLikely', likely)
// Users 1 and 3 share a shift, so it must be offered once but ask for the work of both, as '1,3'.
// User 4 has an entry that is no shift and must not be offered.
answerWith('/TaskHandover/findClassByOrgIdAndDate', [
  { userId: '1', shiftType: '早班' },
  { userId: '2', shiftType: '中班' },
  { userId: '3', shiftType: '早班' },
  { userId: '4', shiftType: '休' },
])
answerWith('/User/findByOrgId', [{ ...record('/User/findByOrgId'), id: '81', name: '王' }])
/**
 * Both teams get the parent '6', which is the id of the one entry below without a parent.
 */
const team = { ...record('/Org/findByUserId'), parentId: '6' }
answerWith('/Org/findByUserId', [
  { ...team, id: '6', label: '区队', parentId: '' },
  { ...team, id: '62', label: '二队' },
  { ...team, id: '63', label: '三队' },
])
const path = '/TaskHandover/getSubTaskInfo'
/**
 * The work is answered with `taskName` and `status`, while the form sends the same values on as
 * `body` and `taskStatus`. Calling this again in the middle of a test changes what the next
 * question finds.
 */
const work = (completedNum: number) =>
  answerWith(path, [{ taskName: '割煤', unit: '刀', taskNum: 6, completedNum, status: 1 }])
const tool = { ...record('/tools/pageQuery'), id: '41', code: 'T1', name: '扳手' }
answerWith('/tools/pageQuery', [tool])

// Follows one handover through three attempts: held back because the work has changed, refused by
// the server, and accepted.
test('a shift is handed over with what has been done, as it was read', async () => {
  work(4)
  await open(FORM)
  await tap('按排班填写')
  await soon(() => expect(questions[path]).toEqual({ userIds: '1,3', planId: '5', date: '2020-03-05' }))
  await soon(() => expect(top().textContent).toContain('任务完成数量：4'))
  // The same tool is chosen twice on purpose. The second time must not add another row, which the
  // single input below proves.
  for (let time = 0; time < 2; time++) {
    await tap('新增')
    await tick('tr')
    await tap('确定')
  }
  expect(top().querySelectorAll('input[aria-label=扳手交接数量]')).toHaveLength(1)
  await write({ 扳手交接数量: '2' })
  const notes = top().querySelector('textarea')!
  notes.value = '注意顶板'
  // A value set by script fires no event in the DOM, so the form would not hear of the notes
  // without this one.
  notes.dispatchEvent(new Event('input'))
  // Somebody has reported meanwhile.
  work(5)
  // The page has shown 4 and the work now stands at 5. This first tap must send nothing and ask
  // the user to check the new number.
  await tap('提交')
  expect([sent.length, told()]).toEqual([0, '请核对后再次提交'])
  // With code 1 the handover goes out but is refused, so the form has to stay on top and show the
  // server's message.
  Object.assign(reply, { code: 1, msg: '已交接' })
  await tap('提交')
  expect([top().dataset.path, told()]).toEqual([FORM, '已交接'])
  Object.assign(reply, { code: 0, msg: '' })
  await tap('提交')
  // The form sends the tool's `id` as `toolsId` and the typed '2' as the number 2, so the expected
  // tool is built without its `id`.
  const { id, ...tools } = tool
  // The count sent is 5, the one that was read after the report, and not the 4 that stood there at
  // first.
  const taskList = [{ body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus: 1 }]
  const body = { ...likely, description: '注意顶板', taskList, toolList: [{ ...tools, toolsId: id, num: 2 }] }
  // The first entry is the attempt that was refused. Cutting it off leaves exactly one further
  // request.
  expect(sent.slice(1)).toEqual([{ name: 'POST /TaskHandover/add', body }])
  await soon(() => expect(top().dataset.path).not.toBe(FORM))
})

test('another team or day empties what was chosen for it', async () => {
  await open(FORM)
  await tap('按排班填写')
  const shown = () =>
    ['当班班次', '下一班班次', '下一班负责人'].map(name => top().querySelector(`[aria-label=${name}]`)!.textContent)
  // The leader is filled in by id, '81', and shown by the name that belongs to it in the people of
  // the team.
  expect(shown()).toEqual(['班次早班', '班次中班', '负责人：王'])
  await tap('当班班次')
  const offered = () => [...top().querySelectorAll('.van-picker li')].map(({ textContent }) => textContent)
  // Four people make two choices: the shift that two of them share counts once, and 休 is left out.
  expect(offered()).toEqual(['早班', '中班'])
  await tap('取消', '下一班班组')
  // Another team for the next shift empties that shift and its leader, which come after the team
  // in `needed`. The shift on duty comes before it and stays.
  top().querySelectorAll<HTMLElement>('.van-picker li')[1]!.click()
  await tap('确定')
  expect(shown()).toEqual(['班次早班', '班次--', '负责人：--'])
  await tap('当班日期')
  // The day on duty comes before all three fields that are read here, so a new one must empty each
  // of them.
  top().querySelector<HTMLElement>('.van-calendar__day:not(.van-calendar__day--disabled)')!.click()
  await settled()
  expect(shown()).toEqual(['班次--', '班次--', '负责人：--'])
})

// The button is there only while the handover still waits, with status 0, and goes to user '1', as
// whom the test runs. The other two rows break one condition each.
test.each([
  [0, '1', ['确认']],
  [0, '2', []],
  [1, '1', []],
])('a handover that is %i, for %s, offers %j', async (taskStatus, nextShiftDirectorId, offered) => {
  record('/TaskHandover/findById', { id: '9', taskStatus, nextShiftDirectorId })
  await open('/pagesA/vpageB/task/handover/detail', { id: '9' })
  expect(top().textContent).toContain(taskStatus ? '已确认' : '待确认')
  expect(buttonsIn().filter(name => name === '确认')).toEqual(offered)
  // Without the button there is nothing to tap, so these rows end here.
  if (!offered.length) return
  await tap('确认')
  expect(sent).toEqual([{ name: 'GET /TaskHandover/finish', body: { id: '9' } }])
})

test('handovers are those that the user made, or takes over', async () => {
  await open('/pagesA/vpageA/changeShifts/details')
  // The list opens with what the user made. The other tab must ask by `nextShiftDirectorId`
  // instead of `createdBy`, not by both.
  expect(questions['/TaskHandover/pageQuery']).toEqual({ createdBy: '1' })
  await tap('提交我的')
  await soon(() => expect(questions['/TaskHandover/pageQuery']).toEqual({ nextShiftDirectorId: '1' }))
})

test('a handover tells how its tasks stand, and whom it goes to', async () => {
  // The two tasks differ in their status alone, so 未开始 has to come from 0 and 待确认 from 3. Their
  // number is the 2 in the label tapped below.
  const tasks = [0, 3].map(taskStatus => ({ body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus }))
  const days = { onDutyDate: '2020-03-05', nextShiftDate: '2020-03-06', nextShiftDirectorName: '王' }
  record('/TaskHandover/findById', { ...days, taskList: tasks })
  await open('/pagesA/vpageA/changeShifts/viewdetails', { id: '9' })
  expect(top().textContent).toMatch(/当班日期：2020-03-05.*下班日期：2020-03-06.*负责人：王/)
  await tap('任务总数量：2')
  await soon(() => expect(top().textContent).toMatch(/未开始.*待确认/))
})

test('whoever finds no shift to hand over reads what to do', async () => {
  answerWith('/TaskHandover/findClassByOrgIdAndDate', [])
  await open(FORM)
  // Before a day is chosen no shifts are asked for, and a missing answer must not be taken for an
  // empty one. The advice may appear only after the day is tapped.
  expect(top().textContent).not.toContain('没有排班')
  await tap('当班日期')
  top().querySelector<HTMLElement>('.van-calendar__day:not(.van-calendar__day--disabled)')!.click()
  await soon(() => expect(top().textContent).toMatch(/当天没有排班.*请班组长先排班.*请联系管理员/))
})
