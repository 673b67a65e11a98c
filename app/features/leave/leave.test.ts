// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { AuditStatus } from '../../../contract/core/recordModel'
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
  write,
} from '../../../tests/wholeApp'
import { today } from '../../core/dates'
import { back } from '../../platform/navigator'
import { settled, soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)

const type = record('/bAttendanceType/query')
// Two types with different ids are needed. The new application sends '7', the first, without
// choosing it; the one asked for again must keep '8', which a fall back to the first would change.
answerWith('/bAttendanceType/query', [
  { ...type, id: '7', name: '事假' },
  { ...type, id: '8' },
])

test('leave is applied for with a reason, and asked for again after a refusal', async () => {
  const page = '/pagesA/vpageA/leave/leave'
  await open(page)
  expect(questions['/bAttendanceType/query']).toEqual({ isDefault: '0' })
  await write({ 请假事由: '复查' })
  await tap('添加图片')
  // The first attempt is turned down with code 1, so the form has to stay open with the message,
  // and the second tap has to send what was typed before.
  Object.assign(reply, { code: 1, msg: '该日期已请假' })
  await tap('确定')
  expect([top().dataset.path, told()]).toEqual([page, '该日期已请假'])
  Object.assign(reply, { code: 0, msg: '' })
  await tap('确定')
  // Nobody picks a date in this test: both ends start as today, and since both count, that makes 1
  // day.
  const days = { beginTime: today(), endTime: today(), leaveDays: 1 }
  const body = {
    leaveTypeId: '7',
    leaveReason: '复查',
    ...days,
    status: 1,
    fliePath: [{ name: 'photo.png', url: '/files/photo.png' }],
  }
  // The first entry is the attempt that was turned down, hence the slice.
  expect(sent.slice(1)).toEqual([{ name: 'POST /LeaveDetail/addAudit', body }])
  await soon(() => expect(top().dataset.path).not.toBe(page))
})

test.each(['LeaveDetail', 'OvertimeDetai'])('an own application offers what its state allows: %s', async family => {
  const page = `/pagesA/vpageB/myCreation/${family === 'LeaveDetail' ? 'leave' : 'overtime'}/detail`
  const { Draft, Unaudit, Refuse } = AuditStatus
  // A state that is not listed here must offer no button at all; the loop below falls back to an
  // empty list for it.
  const offered: Record<number, string[]> = {
    [Draft.value]: ['重新编辑', '删除'],
    [Unaudit.value]: ['撤销'],
    [Refuse.value]: ['重新编辑'],
  }
  // A page without a footer is read as an empty paragraph, so it gives no buttons where a lookup
  // on null would throw.
  const footer = () => buttonsIn(top().querySelector('.page-footer') ?? document.createElement('p'))
  for (const { value: status } of AuditStatus.toMap()) {
    record(`/${family}/findById`, { status })
    await open(page, { sourceId: '5', applyState: 1 })
    // The status stands on both sides only so that a failing comparison tells which state it was.
    expect([status, footer()]).toEqual([status, offered[status] ?? []])
    // Only withdrawing and deleting are carried out here, each with its confirmation. Editing
    // again leads to another page and is tried on its own below.
    const way = ['撤销', '删除'].find(name => footer().includes(name))
    if (way) await tap(way, '是的')
  }
  // The order follows the states: the draft is deleted before the waiting one is withdrawn.
  // Deleting takes a list of ids in the body, withdrawing a single id as a question.
  expect(sent).toEqual([
    { name: `DELETE /${family}/delete`, body: ['5'] },
    { name: `GET /${family}/cancel`, body: { id: '5' } },
  ])
  record(`/${family}/findById`, { status: Refuse.value, leaveReason: '复查', overtimeHours: '2.50' })
  await open(page, { sourceId: '5', applyState: 1 })
  expect(top().textContent).toContain(family === 'LeaveDetail' ? '请假原因：复查' : '加班时长(小时)：2.50')
  await tap('重新编辑')
  await soon(() => expect(location.hash).toMatch(/vpageA.*[?&]id=5/))
  // Lists that only show pass no state.
  record(`/${family}/findById`, { status: Draft.value })
  await open(page, { sourceId: '5' })
  expect(footer()).toEqual([])
})

test('a decision is about the step that waits now, and says what was decided last', async () => {
  const path = '/userTask/taskListByCategorySearchList'
  record(path, { taskId: '88' })
  const page = '/pagesC/vpagesB/check/leaveApplication'
  // The address names task 8, but the task list answers 88. The decision must carry 88, because
  // the one in the address may be out of date by the time somebody decides.
  await open(page, { sourceId: '5', processInstanceId: '7', taskId: '8', applyId: '9' })
  await soon(() => expect(questions[path]).toEqual({ applyId: '9' }))
  const isAsked = () => top().querySelector<HTMLElement>('.opinion')!.style.display !== 'none'
  await tap('同意')
  expect(isAsked()).toBe(true)
  // It has been decided meanwhile, and sent again.
  record(path, { taskId: '89' })
  // Going to another page and back makes the page ask for the waiting task again. It is now 89,
  // not 88, so an opinion that was begun for the old step has to close.
  await open('/start')
  back()
  await soon(() => expect(isAsked()).toBe(false))
  record(path, { taskId: '88' })
  await open('/start')
  back()
  // The task must have been read again before the tap, or the opinion would open for step 89 and
  // close once 88 arrives.
  await settled()
  // Agreeing is cancelled and refusing chosen instead, so the body below must say 不同意: the last
  // choice counts, not the first.
  await tap('同意', '取消', '驳回')
  Object.assign(reply, { code: 1, msg: '已由他人处理' })
  await tap('确认')
  expect([top().dataset.path, told()]).toEqual([page, '已由他人处理'])
  Object.assign(reply, { code: 0, msg: '' })
  await tap('确认')
  const body = { result: '不同意', message: '已处理', instanceId: '7', taskId: '88', applyId: '9' }
  expect(sent.slice(1)).toEqual([{ name: 'POST /Process/completeTask', body }])
  await soon(() => expect(top().dataset.path).toBe('/pagesC/vpage/backlog/index'))
  // With no task waiting there is nothing to decide, so the button to agree has to go although the
  // address still names a task.
  answerWith(path, [])
  await open(page, { sourceId: '5', processInstanceId: '7', taskId: '8', applyId: '9' })
  await soon(() => expect(buttonsIn()).not.toContain('同意'))
})

test('leave that is asked for again keeps its kind, its days and its pictures until they are changed', async () => {
  const days = { beginTime: '2026-03-05', endTime: '2026-03-06' }
  const fliePath = [{ name: 'old.png', url: '/files/old.png' }]
  const stored = { leaveTypeId: '8', leaveReason: '复查', ...days, fliePath }
  record('/LeaveDetail/findById', { ...stored, status: AuditStatus.Refuse.value })
  await open('/pagesA/vpageB/myCreation/leave/detail', { sourceId: '5', applyState: 4 })
  await tap('重新编辑')
  // The 5th and the 6th of March both count, which makes 2 days. Waiting for this text also makes
  // sure that the stored record has reached the form before anything is typed.
  await soon(() => expect(top().textContent).toContain('请假天数2'))
  await write({ 请假事由: '住院' })
  await tap('添加图片', '确定')
  // The stored picture stays in front and the new one is added behind it.
  const pictures = [...fliePath, { name: 'photo.png', url: '/files/photo.png' }]
  const known = { leaveTypeId: '8', ...days, leaveDays: 2, status: 1 }
  const body = { id: '5', ...known, leaveReason: '住院', fliePath: pictures }
  expect(sent).toMatchObject([{ name: 'PUT /LeaveDetail/update', body }])
  // Next to the changed fields the body carries the record as it was loaded, with the old reason
  // and only the old picture. Editing the form must therefore not change the loaded object.
  expect(sent[0]!.body).toMatchObject({ loaded: [{ ...known, leaveReason: '复查', fliePath }] })
})
