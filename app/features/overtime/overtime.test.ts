// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import {
  afresh,
  answerWith,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  told,
  write,
} from '../../../tests/wholeApp'
import { today } from '../../core/dates'
import { settled, soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)

/** Turns the wheel to an hour of today. */
async function pick(row: string, hour: number): Promise<void> {
  await tap(row)
  // The fourth column holds the hours. parseInt reads 08 as 8 and ignores text behind the number.
  // The minutes stay as the picker has them.
  const hours = top().querySelectorAll('.van-picker-column')[3]!.querySelectorAll('li')
  ;[...hours].find(({ textContent }) => parseInt(textContent!) === hour)!.click()
  await settled()
  await tap('确定')
}

test.each(['/pagesA/vpageA', '/pagesC/vpagesA'])('overtime is applied for with its plan and hours: %s', async tree => {
  const page = `${tree}/workOvertime/workOvertime`
  answerWith('/Plan/teamQueryPlan', [{ ...record('/Plan/teamQueryPlan'), id: '5', planName: '掘进' }])
  await open(page)
  // The list leaves out 0, the value of a plan that has not started.
  expect(questions['/Plan/teamQueryPlan']).toEqual({ orgId: 'own team', planStatusList: '1,2,3,4,5,6' })
  expect(top().textContent).toContain('掘进')
  await tap('确定')
  expect([sent.length, top().textContent]).toEqual([0, expect.stringContaining('请选择开始时间')])
  await pick('开始时间', 12)
  await pick('结束时间', 10)
  expect(told()).toBe('结束时间不能小于等于开始时间')
  // From 12 to 10 makes -2 hours, which shows up only in the tree whose page sets showsNegative;
  // hoursOf itself stops at 0.
  expect(top().textContent!.includes('-2.00')).toBe(tree === '/pagesA/vpageA')
  await tap('确定')
  expect(sent).toEqual([])
  await pick('结束时间', 14)
  await pick('开始时间', 12)
  expect(told()).not.toBe('开始时间不能大于等于结束时间')
  expect(top().textContent).toContain('加班时长(时)2.00')
  await write({ 加班事由: '抢修' })
  Object.assign(reply, { code: 1, msg: '该时段已申请' })
  await tap('确定')
  expect([top().dataset.path, told()]).toEqual([page, '该时段已申请'])
  Object.assign(reply, { code: 0, msg: '' })
  await tap('确定')
  // pick sets the hour alone, so whatever minutes the picker had are accepted.
  const [begin, end] = [12, 14].map(hour => expect.stringMatching(`^${today()} ${hour}:\\d\\d$`))
  const hours = { beginTime: begin, endTime: end, overtimeHours: '2.00' }
  const body = { ...hours, planId: '5', overtimeReason: '抢修', status: 1, fliePath: [] }
  // sent[0] is the attempt that was turned down, so the accepted one comes second.
  expect(sent[1]).toEqual({ name: 'POST /OvertimeDetai/addAudit', body })
  await soon(() => expect(top().dataset.path).not.toBe(page))
})

test('overtime that is asked for again keeps its plan, its hours and its proofs', async () => {
  const path = '/Plan/teamQueryPlan'
  answerWith(path, [
    { ...record(path), id: '5', planName: '掘进' },
    { ...record(path), id: '6', planName: '回采' },
  ])
  // Makes 2.5 hours: 9,000,000 ms / 36,000 = 250, which hoursOf divides by 100. It is sent as
  // 2.50.
  const hours = { beginTime: '2026-03-05 08:00', endTime: '2026-03-05 10:30' }
  const fliePath = [{ name: 'old.png', url: '/files/old.png' }]
  // The stored plan is the second in the list, so a form that fell back on the first would be
  // caught.
  const stored = { planId: '6', overtimeReason: '抢修', ...hours, fliePath }
  record('/OvertimeDetai/findById', { ...stored, status: 4 })
  // The second round has no plan at all, which must stay so instead of turning into one from the
  // list.
  for (const planId of ['6', '']) {
    record('/OvertimeDetai/findById', { planId })
    // Clears what the round before has sent, so that a single request can be expected. The record
    // changed just above has to outlast it.
    afresh()
    await open('/pagesA/vpageB/myCreation/overtime/detail', { sourceId: '5', applyState: 4 })
    await tap('重新编辑')
    await soon(() => expect(top().textContent).toContain(planId ? '回采' : '不选择此计划'))
    expect(top().querySelectorAll('img[src*="old.png"]')).toHaveLength(1)
    await write({ 加班事由: '检修' })
    await tap('确定')
    // planId is taken out and put back only when it is filled, so in the second round the
    // comparison says nothing about it.
    const { planId: _, ...kept } = stored
    const body = {
      id: '5',
      ...kept,
      ...(planId && { planId }),
      overtimeReason: '检修',
      overtimeHours: '2.50',
      status: 1,
    }
    expect(sent).toMatchObject([{ name: 'PUT /OvertimeDetai/update', body }])
  }
})
