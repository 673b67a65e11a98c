// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import {
  afresh,
  answerWith,
  offerPeople,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  told,
} from '../../../tests/wholeApp'
import { today } from '../../core/dates'
import { settled, soon, top } from '../../testing'

beforeAll(startWholeApp)
beforeEach(afresh)

offerPeople()
const early = { shiftType: '早班', beginTime: '08:00', endTime: '16:00' }
const late = { shiftType: '中班', beginTime: '16:00', endTime: '23:59' }
const system = { schedulingType: '三班制', schedulingTypeId: '3' }
const shifts = [early, late].map(({ shiftType, ...times }) => ({ scheduling: shiftType, ...times }))
const schedule = shifts.map(shift => ({ ...shift, ...system }))
answerWith('/Scheduling/schedulingTypeId', schedule)
const ofDay = (fields: object) => {
  const path = '/PersonSchedulingDetail/lastMonthAndNextMonthSchedule'
  answerWith(path, [{ date: today(), isSchedule: false, isAttendance: 0, schedulingId: 's1', ...fields }])
}
beforeEach(() => {
  record('/Org/findById', { isSchedule: 1, scheduleId: '3' })
  ofDay({})
})

const tapCell = async (row: number, cell: number) => {
  top().querySelectorAll('tbody.rows tr')[row]!.querySelectorAll<HTMLElement>('th, td')[cell]!.click()
  await settled()
}
const [first, last] = ['2026-03-05', '2026-03-06']
const header = { classType: '三班制', classTypeId: '3', orgId: 'own team', description: '' }

test('a schedule is published with the shifts that were set, and again after a refusal', async () => {
  const grid = '/pagesC/vpagesA/personSchedu/toSchedule'
  await open('/pagesC/vpagesA/personSchedu/createSchedule')
  await tap('去排班')
  expect(told()).toBe('请选择正确的时间范围')
  await tap(today(), today(), '去排班')
  expect(told()).toBe('请选择人员')
  await tap('选择人员', 'K0', '确定（已选1人）', '去排班')
  await soon(() => expect(top().dataset.path).toBe(grid))
  await tap('设置班次')
  expect(told()).toBe('请先选择需要设置的内容')
  await tap('发布排班')
  await soon(() => expect(told()).toBe('还有人员未排班'))
  await tapCell(0, 1)
  await tap('设置班次', '早班', '发布排班')
  Object.assign(reply, { code: 1, msg: '已排班' })
  await soon(() => expect(told()).toBe('已排班'))
  expect(top().dataset.path).toBe(grid)
  Object.assign(reply, { code: 0, msg: '' })
  await tap('发布排班')
  await soon(() => expect(sent).toHaveLength(2))
  const person = { code: 'K0', userId: '80', name: '李', date: today(), classTypeId: '3', createdBy: '1' }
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
  const rows = [{ id: '80', name: '李', jobNumber: 'K0', disabled: true, dateList }]
  await open('/pagesC/vpagesA/personSchedu/toEditSchedule', { startDate: first, endDate: last }, { rows, schedule })
  await tapCell(0, 2)
  expect(told()).toBe('已作废，不可编辑')
  await tapCell(0, 1)
  await tap('设置班次', '中班', '发布排班')
  await soon(() => expect(sent).toHaveLength(1))
  const person = { code: 'K0', userId: '80', name: '李', date: first, classTypeId: '3' }
  expect(sent[0]).toMatchObject({
    name: 'POST /PersonScheduling/updateApp',
    body: {
      personSchedulingDetailList: [{ ...late, ...stored, ...person, id: 'd1', loaded: [{ shiftType: '早班' }] }],
    },
  })
  expect((sent[0]!.body as { personSchedulingDetailList: [] }).personSchedulingDetailList).toHaveLength(1)
})

test('a district publishes the shifts of its teams', async () => {
  const group = { id: 'g1', orgId: '60', schedulingTeamId: '', orgName: '一队', schedulingTeamName: '' }
  answerWith('/Schgroup/findSchTeam', [{ ...group, classType: '三班制', classTypeId: '3', detailList: shifts }])
  const rows = [{ id: 'g1', name: '一队', orgId: '60', schedulingTeamId: '', dateList: [] }]
  const days = { startDate: first, endDate: last }
  await open('/pagesB/vpageA/personSchedu/toSchedule', days, { rows, schedule: [] })
  expect(questions['/Schgroup/findSchTeam']).toEqual({ orgId: 'own team' })
  // The name chooses the whole row.
  await tapCell(0, 0)
  await tap('设置班次', '中班', '发布排班')
  await soon(() => expect(sent).toHaveLength(1))
  const team = { orgTeamId: 'g1', teamId: '60', schedulingTeamId: '', teamName: '一队', classTypeId: '3' }
  const entry = { ...late, ...team, createdBy: '1', loaded: [{ shiftType: '' }] }
  expect(sent[0]).toEqual({
    name: 'POST /GroupclientScheduling/add',
    body: {
      ...{ ...header, beginTime: first, endTime: last, createdBy: '1', team: '一队' },
      groupclientSchedulingDetails: [first, last].map(date => ({ ...entry, date })),
    },
  })
})

test.each([
  ['createSchedule', { isSchedule: true }, '不能选择已排班的日期'],
  ['editSchedule', { isSchedule: false }, '不能选择未排班或已签到的日期'],
  ['editSchedule', { isSchedule: true, isAttendance: 1 }, '不能选择未排班或已签到的日期'],
])('in %s a day that is %j is refused at once', async (page, fields, reason) => {
  ofDay(fields)
  await open(`/pagesC/vpagesA/personSchedu/${page}`)
  await tap(today())
  expect([told(), top().querySelector('[aria-pressed=true]')]).toEqual([reason, null])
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
  await soon(() => expect(questions[path]).toEqual({ date: today(), personSchedulingId: 's1' }))
  const cards = [...top().querySelectorAll('li.card')].map(({ textContent }) => textContent)
  expect(cards).toEqual(['早班：08:00-16:00早班：2人李、王', '休息休息：1人赵'])
})
