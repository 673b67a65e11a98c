/*
 * Plays through mistakes that people make and then correct, and checks that the correction is what
 * others see afterwards. A case in slips sends something wrong, sends it again put right through
 * the server's endpoints, and reads the result, often as the person it is meant for. The helpers
 * above the table wrap those requests. The clock is fixed before the server's modules are loaded,
 * and the cases run one after the other on one database, so a case finds what earlier ones left.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { isShift } from '../contract/scheduling/shifts'

// In the evening, work would already be given out for the next day.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T10:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
/**
 * Static imports run before any statement of a module, so these are awaited here instead: dates
 * worked out while they load already follow the fixed clock.
 */
const { client } = await import('./core/database')
const { addDays, today } = await import('./core/dates')
const { everyDay, planShifts, testServer } = await import('./testing')
const { decide, get } = await testServer()
planShifts('team-1-1', everyDay('早班'), ['A1001'])

/** What people pass on: sent with a slip, then put right by the same person. */
interface Slip {
  slip(): Promise<unknown>
  /** Everything here has to be taken. */
  putRight(): Promise<unknown>
  /** What the other side sees in the end. */
  seen(): Promise<unknown>
  /**
   * Compared with toMatchObject, so fields that are not named here may hold anything.
   */
  shows: unknown
}

/**
 * Takes the first entry of today that isShift accepts; with none, reading shiftType throws and the
 * case fails.
 */
const shiftOf = async (orgId: string) =>
  (await get('C1001', 'GET /TaskHandover/findClassByOrgIdAndDate', { orgId, date: today() })).find(({ shiftType }) =>
    isShift(shiftType),
  )!.shiftType

/**
 * changes is spread last and so wins over the fields before it. The two calls below differ in the
 * receiving person alone; team, day and shifts stay the same, which makes the second a correction
 * of the first.
 */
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
/**
 * The cases use the first list for work that was never issued, and the second for work of which a
 * day has already been confirmed.
 */
const subTaskNamed = async (name: string, list: 'waitDailyIssuedSubTask' | 'otherWaitDailyIssuedSubTask') =>
  (await get('C1001', `GET /SubTask/${list}`)).find(({ taskName }) => taskName === name)!
const workOf = async (who: string, name: string) =>
  (await get(who, 'GET /DailyTask/queryApp', { directorId: `user-${who}`, status: 1 })).find(
    ({ taskName }) => taskName === name,
  )!

/** A leader gives somebody 4 of 10 metres. */
async function giveWork(taskName: string, directorId: string): Promise<void> {
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName, ...days, taskNum: 10, unit: '米' })
  // The plan is found again by searching for its name, so a case that gives work needs a taskName
  // of its own.
  const [task] = (await get('C1001', 'GET /Task/pageQuery', { blurry: taskName })).content
  const part = { teamTaskId: task!.id, type: 1, taskName, ...days, directorId, taskNum: 4, unit: '米', weight: 100 }
  await get('C1001', 'POST /SubTask/add', [part])
}
const issue = async (subTaskId: string) => get('C1001', 'POST /DailyTask/add', [{ subTaskId }])

/**
 * Reports on the first issue of the list and returns its id, which decide needs. Inside, issue is
 * that record and hides the function of the same name above. The correcting call gives no taskId.
 */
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

/** What somebody has applied for last. */
const newest = async (who: string, flowClass: string) =>
  (await get(who, 'GET /Apply/pageQuery', { flowClass })).content[0]!.sourceId
/**
 * decide gets no third argument here; the cases that refuse something pass 不同意.
 */
const grant = async (who: string, flowClass: string) => decide('C1001', await newest(who, flowClass))

// Runs once, after the server is set up and before the first case, so attendance already filled in
// for today is gone when leave and overtime are applied for.
client.exec(`DELETE FROM attendance WHERE date = '${today()}'`)
const takeLeave = async (leaveTypeId: string) => {
  const day = { beginTime: today(), endTime: today() }
  await get('A1002', 'POST /LeaveDetail/addAudit', { leaveTypeId, ...day, leaveReason: '回家', fliePath: [] })
  await grant('A1002', '请假申请')
}
/**
 * From 08:00 to 12:00 is 4 hours, to 10:00 is 2. The case expects 2: a result of 6 would mean that
 * both applications were added up.
 */
const workOvertime = async (endTime: string) => {
  const times = { beginTime: `${today()} 08:00`, endTime: `${today()} ${endTime}` }
  await get('A1003', 'POST /OvertimeDetai/addAudit', { ...times, overtimeReason: '抢修', fliePath: [] })
  await grant('A1003', '加班申请')
}

/**
 * Both calls choose the course by the same rule, the first one with a fileType, and issue it to
 * the same person; only endTime differs.
 */
const learn = async (endTime: string) => {
  const { content } = await get('C1001', 'GET /KnowledgeBase/page', { blurry: '' })
  const { id: knowledgeBaseId } = content.find(({ fileType }) => fileType !== undefined)!
  const order = { knowledgeBaseId, endTime, minDuration: 600, distributionUsers: [{ userId: 'user-A1009' }] }
  await get('C1001', 'POST /LearningDistribution/add', order)
}

/**
 * The keys become the names of the tests. shows is worked out while the table is built and the
 * functions run later; today() agrees in both because the fixed clock does not move.
 */
const slips: Record<string, Slip> = {
  'work that was given to somebody else': {
    slip: () => giveWork('补网', 'user-A1002'),
    async putRight() {
      const part = await subTaskNamed('补网', 'waitDailyIssuedSubTask')
      // The part goes back with the id it was listed under, now for 5 metres and another person.
      // This comes before issue, while the part is still on the waiting list.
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
    // Only 1 of the 4 metres was confirmed, so the work is looked up in the other list and issued
    // for today once more.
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
    // The issue was found on 14 March. Its rectification is first reported for the 16th and
    // refused, then reported again for the 15th.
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
    // Asked by C1002, whom the first handover did not name; a correction that kept the old
    // receiver would not show up here.
    async seen() {
      const waiting = { nextShiftDirectorId: 'me', taskStatus: 0 }
      return (await get('C1002', 'GET /TaskHandover/queryMin', waiting))[0]
    },
    shows: { createdBy: 'user-C1001', onDutyDate: today() },
  },
  'leave of the wrong kind, after it was granted': {
    slip: () => takeLeave('attendance-type-7'),
    putRight: () => takeLeave('attendance-type-8'),
    // Both applications cover today, so the entry found for the day has to take its name from the
    // second one.
    seen: async () =>
      (await get('C1001', 'GET /AttendanceDetail/queryAllName', { userId: 'user-A1002', date: today() })).find(
        ({ date }) => date === today(),
      ),
    shows: { attendanceTypeName: '年休假' },
  },
  'overtime that was too long, after it was granted': {
    slip: () => workOvertime('12:00'),
    putRight: () => workOvertime('10:00'),
    seen: () => get('C1001', 'GET /OvertimeDetai/queryOne', { userId: 'user-A1003', queryDate: today() }),
    shows: { overtimeHours: 2 },
  },
  'a return of goods that was refused for its quantity': {
    async slip() {
      const [goods] = await get('A1005', 'GET /StockGoods/query', { orgId: 'team-1-1' })
      const lines = { returnStorageGoodsBoList: [{ ids: goods!.id, num: 3 }] }
      await get('A1005', 'POST /ReturnStorageOrder/add', {
        returnStorageName: '锚杆',
        returnedId: 'user-A1005',
        ...lines,
      })
      await decide('C1001', await newest('A1005', '物料退库申请'), '不同意')
    },
    async putRight() {
      const id = await newest('A1005', '物料退库申请')
      const [line] = await get('A1005', 'GET /ReturnStorageOrder/query', { id })
      const lines = { returnStorageGoodsBoList: [{ ...line, num: 2 }] }
      // id comes after line, so the order's id holds even where the line brings one of its own.
      // The list added last carries the quantity 2 in place of the refused 3.
      await get('A1005', 'PUT /ReturnStorageOrder/update', { ...line, id, ...lines })
    },
    async seen() {
      const id = await newest('A1005', '物料退库申请')
      return (await get('C1001', 'GET /ReturnStorageOrder/query', { id }))[0]
    },
    shows: { num: 2, orderStatus: 1 },
  },
  'a course that was issued until another day': {
    slip: () => learn(addDays(today(), 1)),
    putRight: () => learn(addDays(today(), 9)),
    // Today is 16 March, so the end moves from the 17th to the 25th, and that day is expected to
    // count up to its last second.
    seen: async () => (await get('A1009', 'GET /LearningDistribution/forMeList', { isBacklog: 1 }))[0],
    shows: { endTime: `${addDays(today(), 9)} 23:59:59` },
  },
  'a shift on a day that has no schedule yet': {
    async slip() {
      // Emptied for the whole team and not just for today, so a case added below would find
      // team-1-1 with little more than the schedule made here.
      for (const table of ['schedule', 'planned_shift', 'attendance'])
        client.exec(`delete from ${table} where org_id = 'team-1-1'`)
      await get('C1001', 'POST /PersonScheduling/cover', plan('夜班', 'user-A1001'))
    },
    putRight: () => get('C1001', 'POST /PersonScheduling/add', plan('早班', 'user-A1001', 'user-A1002')),
    // Arrays have to match in length too, so a night shift left beside the early one fails as well
    // as one left in its place.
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
