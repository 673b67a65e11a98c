import { expect, test } from 'vitest'
import { isShift } from '../contract/scheduling/shifts'
import { client } from './core/database'
import { addDays, today } from './core/dates'
import { testServer } from './testing'

const { decide, get } = await testServer()

/** What people pass on: sent with a slip, then put right by the same person. */
interface Slip {
  slip(): Promise<unknown>
  /** Everything here has to be taken. */
  putRight(): Promise<unknown>
  /** What the other side sees in the end. */
  seen(): Promise<unknown>
  shows: unknown
}

const shiftOf = async (orgId: string) =>
  (await get('C1001', 'GET /TaskHandover/findClassByOrgIdAndDate', { orgId, date: today() })).find(({ shiftType }) =>
    isShift(shiftType),
  )!.shiftType

const handOver = async (changes: object) =>
  get('C1001', 'POST /TaskHandover/add', {
    planId: (await get('C1001', 'GET /Plan/findByOrgIdAndPlanStatusList', { statusList: '1', orgId: 'team-1-1' }))[0]!
      .id,
    ...{ onDutyDate: today(), onDutyClass: await shiftOf('team-1-1') },
    ...{ nextShiftDate: today(), nextShiftClass: await shiftOf('team-1-2'), nextShiftTeamId: 'team-1-2' },
    taskList: [{ body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus: 1 }],
    ...{ toolList: [], description: '注意机尾淋水', ...changes },
  })

const days = { beginTime: today(), endTime: addDays(today(), 3) }
const subTaskNamed = async (name: string, list: 'waitDailyIssuedSubTask' | 'otherWaitDailyIssuedSubTask') =>
  (await get('C1001', `GET /SubTask/${list}`)).find(({ taskName }) => taskName === name)!
const workOf = async (who: string, name: string) =>
  (await get(who, 'GET /DailyTask/queryApp', { directorId: `user-${who}`, status: 1 })).find(
    ({ taskName }) => taskName === name,
  )!

/** A leader gives somebody 4 of 10 metres. */
async function giveWork(taskName: string, directorId: string): Promise<void> {
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName, ...days, taskNum: 10, unit: '米' })
  const [task] = (await get('C1001', 'GET /Task/pageQuery', { blurry: taskName })).content
  const part = { teamTaskId: task!.id, type: 1, taskName, ...days, directorId, taskNum: 4, unit: '米', weight: 100 }
  await get('C1001', 'POST /SubTask/add', [part])
}
const issue = async (subTaskId: string) => get('C1001', 'POST /DailyTask/add', [{ subTaskId }])

const report = async (rectifyTime: string, taskId?: string) => {
  const [issue] = (await get('C1001', 'GET /HiddenDangerRecord/pageQuery')).content
  const result = { problemId: issue!.id, taskId, rectifyTime, rectifyResult: '已装网' }
  await get('A1001', 'POST /HiddenDangerRecord/submitReview', result)
  return issue!.id
}

/** A schedule of today. */
const plan = (shiftType: string, ...people: string[]) => ({
  ...{ orgId: 'team-1-1', beginTime: today(), endTime: today() },
  personSchedulingDetailList: people.map(userId => ({ userId, date: today(), shiftType })),
})

const slips: Record<string, Slip> = {
  'work that was given to somebody else': {
    slip: () => giveWork('补网', 'user-A1002'),
    async putRight() {
      const part = await subTaskNamed('补网', 'waitDailyIssuedSubTask')
      await get('C1001', 'POST /SubTask/add', [{ ...part, directorId: 'user-A1001', taskNum: 5 }])
      await issue(part.id)
    },
    seen: () => workOf('A1001', '补网'),
    shows: { taskNum: 5 },
  },
  'a day of work that was confirmed too early': {
    async slip() {
      await giveWork('清煤', 'user-A1001')
      await issue((await subTaskNamed('清煤', 'waitDailyIssuedSubTask')).id)
      const done = { id: (await workOf('A1001', '清煤')).id, completedNum: 1, completedHours: 1 }
      await get('A1001', 'POST /DailyTask/submitDailyTask', done)
      await get('C1001', 'POST /DailyTask/confirmDailyTask', done)
    },
    putRight: async () => issue((await subTaskNamed('清煤', 'otherWaitDailyIssuedSubTask')).id),
    seen: () => workOf('A1001', '清煤'),
    shows: { dailyTime: today() },
  },
  'a rectification with the day of its report': {
    async slip() {
      await get('C1001', 'POST /HiddenDangerRecord/add', {
        ...{ type: '1', urgencyDegree: '2', checkLevel: '1', description: '护网缺失', checkDate: addDays(today(), -2) },
        ...{ rectifyWayState: 2, teamRectifyPeriod: today(), teamRectifyRequire: '补网' },
        ...{ rectifyLeaderId: 'user-A1001', rectifyHelperList: [] },
      })
      const [task] = await get('A1001', 'GET /ProblemRectification/queryHelper', { status: 0 })
      await decide('C1001', await report(today(), task!.id), '不同意')
    },
    putRight: () => report(addDays(today(), -1)),
    async seen() {
      const [{ id } = { id: '' }] = (await get('C1001', 'GET /HiddenDangerRecord/pageQuery')).content
      return get('C1001', 'GET /HiddenDangerRecord/findById', { id })
    },
    shows: { rectifyTime: addDays(today(), -1) },
  },
  'a shift that was handed over to somebody else': {
    slip: () => handOver({ nextShiftDirectorId: 'user-A1012' }),
    putRight: () => handOver({ nextShiftDirectorId: 'user-C1002' }),
    async seen() {
      const waiting = { nextShiftDirectorId: 'me', taskStatus: 0 }
      return (await get('C1002', 'GET /TaskHandover/queryMin', waiting))[0]
    },
    shows: { createdBy: 'user-C1001', onDutyDate: today() },
  },
  'a shift on a day that has no schedule yet': {
    async slip() {
      for (const table of ['schedule', 'planned_shift', 'attendance'])
        client.exec(`delete from ${table} where org_id = 'team-1-1'`)
      await get('C1001', 'POST /PersonScheduling/cover', plan('夜班', 'user-A1001'))
    },
    putRight: () => get('C1001', 'POST /PersonScheduling/add', plan('早班', 'user-A1001', 'user-A1002')),
    seen: () =>
      get('A1001', 'GET /PersonSchedulingDetail/query', {
        ...{ userId: 'user-A1001', createdStartTime: today(), createdEndTime: today() },
      }),
    shows: [{ shiftType: '早班' }],
  },
}

test.each(Object.entries(slips))('put right: %s', async (_, { slip, putRight, seen, shows }) => {
  await slip()
  await putRight()
  expect(await seen()).toMatchObject(shows as object)
})
