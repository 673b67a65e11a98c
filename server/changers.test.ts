/*
 * Checks for each endpoint that changes something who may use it and who gets a message about it.
 * Rows that suit the cases are looked up in the test database while the file loads, and request
 * bodies are made from them. Each role then attempts the same change, and the roles that were not
 * refused and the people who were told are compared with the table. A second, shorter table checks
 * that a leader gets no message about what he did himself.
 */
import { expect, test, vi } from 'vitest'
import type { Endpoints } from '../contract/endpoints'
import { attempt, roles } from './testHelpers/attempt'
import { client } from './core/database'
import { testServer } from './testing'

// Only the date is held still, so timers go on running for whatever awaits them. It is set before
// the server is prepared, and noon keeps the day the same in China and in UTC.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
const today = '2026-11-18'
await testServer()

/**
 * Narrows a query to the machines of one team for which A1001 is liable, so that the cases about
 * devices have a known person to tell.
 */
const ofDevice = "device_id in (select id from device where team_id = 'team-1-1' and liable_id = 'user-A1001')"
/**
 * Takes the first row that fits. When none does, the result is undefined, and reading a column
 * from it stops the whole file before a test has run. The type says string throughout, though
 * numbers come back as numbers.
 */
const one = (sql: string) => client.prepare(sql).all()[0] as Record<string, string>
const idOf = (table: string, where: string) => one(`select id from ${table} where ${where}`).id!

/**
 * His requests for leave by state: the one in state 1 has an open approval step and serves for
 * cancelling and approving, the one in state 0 for changing and deleting.
 */
const leave = (state: number) =>
  one(
    `select * from application where created_by = 'user-A1001' and flow_class = '请假申请' and apply_state = ${state}`,
  )
const waiting = leave(1)
const step = one(`select * from approval_step where is_open = 1 and application_id = '${waiting.id}'`)
const leaveForm = {
  leaveTypeId: 'attendance-type-7',
  beginTime: today,
  endTime: today,
  leaveReason: '复查',
  leaveDays: 1,
  fliePath: [],
}

/**
 * Work that A1001 has been given, and the task it came from. The body below repeats that task's
 * own name, unit, quantity and weight, with the dates moved to today; the case adds who is to
 * direct it.
 */
const given = one("select * from daily_task where status = 1 and director_id = 'user-A1001'")
const work = one(`select * from sub_task where id = '${given.sub_task_id}'`)
const split = {
  id: work.id!,
  type: 0,
  taskName: work.task_name!,
  unit: work.unit!,
  taskNum: work.task_num!,
  weight: work.weight!,
  beginTime: today,
  endTime: today,
  memberList: [],
}
/**
 * Several cases share this row, one of them deleting it, and all roles try each change. They
 * therefore count on an attempt leaving the rows as they were.
 */
const notGiven = idOf('sub_task', "status = 0 and director_id = 'user-A1002' and not is_deleted")
const ownTask = idOf('team_task', "status = 0 and type = 1 and org_id = 'team-1-1'")
/**
 * More than 1 must still be free, as the case issues a quantity of 1. An item with 10 planned and
 * 8 allocated fits, one with 9 allocated does not.
 */
const planItem = idOf(
  'plan_item',
  "task_num > allocated_num + 1 and operation_status < 2 and plan_id in (select id from plan where org_id = 'district-1' and plan_status < 3)",
)

/**
 * An open task about a reported problem, by its stage. At stage 0 nobody has been put to it, so
 * the worker is an empty text; at stage 1 it is with A1001.
 */
const issueTask = (stage: number, worker: string) =>
  one(
    `select t.* from issue_task t join issue on issue.id = problem_id where t.status = 0 and task_type = ${stage} and worker_id = '${worker}' and team_id = 'team-1-1'`,
  )
const [reported, allocated] = [issueTask(0, ''), issueTask(1, 'user-A1001')]

/**
 * A daily check that is due today and has no visit yet.
 */
const check = one(
  `select * from due_check where visit_id is null and check_cycle = '每天' and first_day = '${today}' and ${ofDevice}`,
)
/**
 * The item looked at has to belong to the same machine and the same cycle as the check. The 1 in
 * isNormal reports a fault, which is why the person liable is told in the cases below.
 */
const look = {
  standardId: idOf('check_standard', `check_cycle = '每天' and device_id = '${check.device_id}'`),
  isNormal: 1,
  checkResult: 1,
  description: '漏油',
  imgList: [],
}
/**
 * Open to-dos for his machines, by type: the cases take 2 for faults found in a check and 0 for
 * maintenance.
 */
const taskOf = (type: number) => idOf('device_task', `not is_handle and task_type = '${type}' and ${ofDevice}`)
const fault = one(`select * from fault where not is_handle and ${ofDevice}`)
/**
 * The outer id is that of the visit in which the fault was found, the inner one that of the fault.
 * The case that starts from a to-do puts the to-do's id in place of the outer one.
 */
const repair = { id: fault.visit_id!, details: [{ id: fault.id!, isHandle: 1, handleByName: '王建国' }] }
const maintenance = { deviceId: check.device_id!, maintainTime: `${today} 08:00:00`, description: '换油', imgList: [] }

/** What is sent, from whom it is taken, and who is told. */
type Change = [keyof Endpoints, object, string, string?]

// The third column lists roles in the order of the roles table, the fourth lists receivers in the
// order of their user ids. People without a role appear there by id, and a missing fourth column
// means that nobody is told.
test.each<Change>([
  ['GET /LeaveDetail/cancel', { id: waiting.source_id }, 'himself'],
  ['PUT /LeaveDetail/update', { id: leave(0).source_id, ...leaveForm }, 'himself'],
  ['DELETE /LeaveDetail/delete', [leave(0).source_id], 'himself'],
  [
    'POST /Process/completeTask',
    { result: '同意', message: '', instanceId: waiting.instance_id, taskId: step.task_id, applyId: waiting.id },
    'leader',
  ],

  ['POST /DailyTask/add', [{ subTaskId: notGiven }], 'leader', 'colleague, user-A1003, user-A1004'],
  ['POST /DailyTask/submitDailyTask', { id: given.id, completedNum: 0, completedHours: 1 }, 'himself'],
  [
    'POST /DailyTask/confirmDailyTask',
    { id: idOf('daily_task', "status = 3 and org_id = 'team-1-1'"), completedNum: 0, completedHours: 1 },
    'leader',
  ],
  ['POST /DailyTask/updateType', { planId: given.id, planStatus: 5 }, 'leader', 'himself, colleague'],
  ['POST /SubTask/add', [{ ...split, directorId: 'user-A1002' }], 'leader', 'himself, colleague'],
  ['POST /SubTask/updateType', { planId: notGiven, planStatus: 5 }, 'leader'],
  ['DELETE /SubTask/deleteById', { id: notGiven }, 'leader'],
  ['PUT /Task/update', { id: ownTask, taskName: '整理', beginTime: today, endTime: today }, 'leader'],
  ['DELETE /Task/deleteById', { id: ownTask }, 'leader'],
  [
    'POST /Task/issueTask',
    {
      planListId: planItem,
      orgId: 'team-1-1',
      jointOrgList: [{ orgId: 'team-1-2' }],
      taskNum: 1,
      beginTime: today,
      endTime: today,
    },
    'district',
    'leader, other team',
  ],

  [
    'POST /HiddenDangerRecord/assignTask',
    {
      taskId: reported.id,
      problemId: reported.problem_id,
      urgencyDegree: '1',
      isRectify: 0,
      rectifyWayState: 2,
      rectifyLeaderId: 'user-A1001',
      teamRectifyPeriod: today,
      teamRectifyRequire: '补网',
    },
    'leader',
    'himself',
  ],
  [
    'POST /HiddenDangerRecord/submitReview',
    { taskId: allocated.id, problemId: allocated.problem_id, rectifyTime: today, rectifyResult: '已补网' },
    'himself',
  ],

  [
    'POST /DeviceCheckRecord/add',
    { deviceId: check.device_id, details: [look] },
    'himself, colleague, leader',
    'himself',
  ],
  ['POST /DeviceCheckRecord/update', { id: check.id, details: [look] }, 'himself, colleague, leader', 'himself'],
  // What was put right on the spot waits for nobody.
  [
    'POST /DeviceCheckRecord/update',
    { id: check.id, details: [{ ...look, isHandle: 1 }] },
    'himself, colleague, leader',
  ],
  ['POST /DeviceCheckRecord/handle', repair, 'himself, colleague, leader, district'],
  [
    'POST /DeviceCheckRecord/deviceTask/handleCheckException',
    { ...repair, id: taskOf(2) },
    'himself, colleague, leader, district',
  ],
  ['POST /DeviceMaintainRecord/add', maintenance, 'himself, colleague, leader, district'],
  ['POST /DeviceTask/handleMaintain', { ...maintenance, id: taskOf(0) }, 'himself, colleague, leader, district'],

  [
    'POST /AttendanceDetail/add',
    [{ userId: 'user-A1001', date: today, attendanceId: 'attendance-type-1' }],
    'leader, district',
  ],
  [
    'POST /PersonScheduling/cover',
    {
      orgId: 'team-1-1',
      beginTime: today,
      endTime: today,
      personSchedulingDetailList: [{ userId: 'user-A1001', date: today, shiftType: '休' }],
    },
    'leader, district',
  ],
  ['POST /DailyAssess/addAndSave', [{ membersId: 'user-A1001', assessDate: today, score: 90 }], 'leader'],
  [
    'GET /TaskHandover/finish',
    { id: idOf('handover', "task_status = 0 and next_shift_director_id = 'user-A1001'") },
    'himself',
  ],
  [
    'POST /LearningDistribution/add',
    {
      knowledgeBaseId: idOf('course', 'is_publish = 1'),
      endTime: '2026-12-01',
      minDuration: 60,
      distributionUsers: [{ userId: 'user-A1001' }],
    },
    'himself, colleague, leader, district',
    'himself',
  ],
  ['PUT /User/modifySignature', { id: 'user-A1001', signature: '' }, 'himself'],
  ['PUT /User/accountUpdate', { id: 'user-A1001', isDisabled: 1 }, 'himself', 'colleague, leader'],
])('%s is taken from whom it should be, and whom it concerns is told', async (name, sent, takenFrom, told = '') => {
  // The roles try at the same time. An attempt without a refusal counts as taken.
  const tried = await Promise.all(roles.map(async ([role, who]) => ({ role, ...(await attempt(who, name, sent)) })))
  // Messages from all attempts are put together, so one that goes out for a single role shows up
  // here too. An attempt that brings no list adds nothing.
  const receivers = tried.flatMap(({ told = [] }) => told)
  const roleOf = (id: string) => roles.find(([, who]) => id === `user-${who}`)?.[0] ?? id
  // Receivers are sorted by id before they become roles, and the set drops those who were told in
  // more than one attempt. The reasons for refusals serve as the message when the comparison
  // fails.
  expect(
    {
      takenFrom: tried.flatMap(({ role, refusal }) => (refusal === undefined ? role : [])).join(', '),
      told: [...new Set(receivers.sort().map(roleOf))].join(', '),
    },
    [...new Set(tried.map(({ refusal }) => refusal))].join(),
  ).toEqual({ takenFrom, told })
})

const danger = {
  type: '1',
  urgencyDegree: '1',
  checkLevel: '1',
  checkDate: today,
  description: '顶网破损',
  teamRectifyPeriod: today,
  teamRectifyRequire: '补网',
}
/**
 * Leaving out A1001 keeps this apart from the work that the first table uses. The update runs
 * while the file loads, thus before the tests of either table.
 */
const ownWork = idOf('daily_task', "status = 1 and org_id = 'team-1-1' and director_id <> 'user-A1001'")
// With the leader as its director, the person to be told about the closing is the one who closes
// it.
client.exec(`update daily_task set director_id = 'user-C1001' where id = '${ownWork}'`)

test.each<[string, keyof Endpoints, object]>([
  [
    'puts right himself what he reports',
    'POST /HiddenDangerRecord/add',
    { ...danger, rectifyWayState: 2, rectifyLeaderId: 'user-C1001' },
  ],
  ['has others put right what he reports', 'POST /HiddenDangerRecord/add', { ...danger, rectifyWayState: 1 }],
  ['closes his own work', 'POST /DailyTask/updateType', { planId: ownWork, planStatus: 5 }],
])('a leader who %s is told nothing that he knows', async (_, name, sent) => {
  // Just the list of receivers is compared. It has to be there and be empty; a missing list would
  // fail as well.
  expect(await attempt('C1001', name, sent)).toMatchObject({ told: [] })
})
