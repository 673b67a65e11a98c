/*
 * Checks the to-do lists of the demo users through the server's own endpoints, at a fixed moment
 * just after New Year. The tests cover that the lists are filled, that an entry leaves once it is
 * dealt with, and that counting, paging and order agree. They all share one database and change it
 * directly, so they depend on their order: the first needs the demo data untouched, and the later
 * ones work with what is left.
 */
import { and, eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import type { Endpoints } from '../../../contract/endpoints'
import { client, db } from '../../core/database'
import { now } from '../../core/dates'
import { testServer } from '../../testing'
import { dailyScores } from '../assessment/tables'
import { deviceTasks } from '../deviceTasks/tables'
import { examPapers, examTakers } from '../exams/tables'
import { handovers } from '../handover/tables'
import { partsNow } from '../issuedLearning/service'
import { distributions, learningSignatures } from '../issuedLearning/tables'
import { banners } from './tables'

// The first minutes of a year: nothing has happened yet on this day, in this month and in this year.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-01T00:05:00+08:00') })
/**
 * Must come after the clock is set, so that whatever the server dates while it starts falls on the
 * fake day.
 */
const { get } = await testServer()

// Holds the numbers 1 to 410. Joined with a single row it yields 410 copies, enough to fill two
// pages of 200 and begin a third.
client.exec(
  'CREATE TEMP TABLE generate AS WITH RECURSIVE n(value) AS (SELECT 1 UNION ALL SELECT value + 1 FROM n WHERE value < 410) SELECT value FROM n',
)

type List = Extract<keyof Endpoints, `GET ${string}`>
/**
 * The cast reduces each answer to the ids, the only field that the tests of several lists have in
 * common.
 */
const list = (who: string, name: List, query: object) => get(who, name, query) as Promise<{ id: string }[]>

const daily = 'GET /DailyTask/queryApp'
const rectifications = 'GET /ProblemRectification/queryHelper'
const devices = 'GET /DeviceCheckRecord/deviceTask/query'
const assessments = 'GET /Assess/query'
const handoverList = 'GET /TaskHandover/queryMin'
const learning = 'GET /LearningDistribution/forMeList'
const issued = 'GET /LearningDistribution/myIssuedList'
const exams = 'GET /ExaminationPaper/personalExaminationPaperList'
const approvals = 'GET /userTask/taskListByCategorySearchList'

test.each<[string, [List, object][]]>([
  [
    'A1001',
    [
      [daily, { directorId: 'user-A1001', status: 1 }],
      [daily, { directorId: 'user-A1001', statusList: '3' }],
      [daily, { directorId: 'user-A1001', statusList: '4' }],
      [rectifications, { workerId: 'user-A1001', status: 0 }],
      [rectifications, { workerId: 'user-A1001', status: 1 }],
      [devices, { isHandle: 0, liableId: 'user-A1001' }],
      [devices, { isHandle: 1, liableId: 'user-A1001' }],
      [devices, { createdBy: 'user-A1001' }],
      [handoverList, { nextShiftDirectorId: 'user-A1001', taskStatus: '0' }],
      [handoverList, { nextShiftDirectorId: 'user-A1001', taskStatus: '1' }],
      [handoverList, { createdBy: 'user-A1001', taskStatus: '0' }],
      [learning, { isBacklog: 1 }],
      [exams, {}],
      ['GET /DailyAssess/findAll', { assessDate: '2027-01-01', membersId: 'user-A1001' }],
    ],
  ],
  [
    'C1001',
    [
      [approvals, { sort: 'DESC' }],
      [daily, { assignId: '', directorId: '', statusList: '3' }],
      [daily, { directorId: 'user-C1001', statusList: '1' }],
      [rectifications, { workerId: 'user-C1001', status: 0 }],
      [devices, { isHandle: 0, liableId: 'user-C1001' }],
      [devices, { createdBy: 'user-C1001' }],
      [assessments, { status: 0 }],
      [assessments, { status: 1 }],
      [handoverList, { nextShiftDirectorId: 'user-C1001', taskStatus: '0' }],
      [handoverList, { createdBy: 'user-C1001', taskStatus: '0' }],
      [learning, { isBacklog: 1 }],
      [issued, { isExpired: 0, groupPackage: 1 }],
      [exams, {}],
    ],
  ],
  [
    'B1001',
    [
      [approvals, { sort: 'DESC' }],
      [learning, { isBacklog: 1 }],
      [issued, { isExpired: 0, groupPackage: 1 }],
      [exams, {}],
    ],
  ],
])('the demo user %s has something in every list of to-dos, whatever the day', async (who, lists) => {
  // Collects the empty lists instead of stopping at the first, so that one failure names them all
  // together with their queries.
  const empty = []
  for (const [name, query] of lists) if (!(await list(who, name, query)).length) empty.push([name, query])
  expect(empty).toEqual([])
})

/** The courses of a package are issued, and expire, together. */
const issueTimeOf = (id: string) => db.select().from(distributions).where(eq(distributions.id, id)).get()!.createdTime

/**
 * One query for all the lists below. It carries the filters of each of them, so a list has to
 * ignore the keys that it does not know.
 */
const mine = {
  isBacklog: 1,
  isHandle: 0,
  taskStatus: '0',
  liableId: 'user-A1001',
  nextShiftDirectorId: 'user-A1001',
  learningUserId: 'user-A1001',
}

// Each case gives a statement that is built but not yet run; the test runs it between two readings
// of the list. Two cases use up learning and two use up exams, so the demo data must hold at least
// two open entries of each for A1001.
test.each<[string, List, (id: string) => { run: () => unknown }]>([
  [
    'a device task is handled',
    devices,
    id => db.update(deviceTasks).set({ isHandle: 1 }).where(eq(deviceTasks.id, id)),
  ],
  [
    'a handover is confirmed',
    handoverList,
    id => db.update(handovers).set({ taskStatus: 1 }).where(eq(handovers.id, id)),
  ],
  [
    'a course is learned',
    learning,
    id => {
      const { itemId } = db.select().from(distributions).where(eq(distributions.id, id)).get()!
      // A course is learned only when each of its parts is signed for, so every part gets a row.
      // The rows go straight into the table, without the checks of `signLearning` and without its
      // call of `advance`.
      const signature = { distributionId: id, userId: 'user-A1001', signatureUrl: '', createdTime: now() }
      return db
        .insert(learningSignatures)
        .values(partsNow([itemId])(itemId).map(({ id: partId }) => ({ ...signature, partId })))
    },
  ],
  [
    'learning has expired',
    learning,
    id =>
      db
        .update(distributions)
        .set({ endTime: '2026-12-31 23:59:59' })
        .where(eq(distributions.createdTime, issueTimeOf(id))),
  ],
  [
    'an exam is answered',
    exams,
    id =>
      db
        .update(examTakers)
        .set({ finishTime: '2027-01-01 00:01:00' })
        .where(and(eq(examTakers.paperId, id), eq(examTakers.userId, 'user-A1001'))),
  ],
  [
    'an exam has expired',
    exams,
    id => db.update(examPapers).set({ validityTimeEnd: '2026-12-31 23:59:59' }).where(eq(examPapers.id, id)),
  ],
])('it waits for its own person alone, until %s', async (_, name, finish) => {
  const waiting = (await list('A1001', name, mine)).map(({ id }) => id)
  // The second user sends the same filters, which still name A1001, so naming somebody else must
  // not open that person's list.
  const others = (await list('A1002', name, mine)).map(({ id }) => id)
  // Learning and exams can be given to several people at once, so the same id may rightly stand in
  // both lists. A device task or a handover has one person only.
  if (name === devices || name === handoverList) expect(others.filter(id => waiting.includes(id))).toEqual([])
  const [first, ...rest] = waiting
  finish(first!).run()
  // Comparing with `rest` proves two things: the finished entry is gone, and the others are still
  // there in the same order.
  expect((await list('A1001', name, mine)).map(({ id }) => id)).toEqual(rest)
})

test('an assessment waits for the leader of the team until everybody with a task has a score', async () => {
  // Finds today's row of kind 0 for the team, or undefined if this user is not shown one.
  const stateOfToday = async (who: string) =>
    (await get(who, assessments, { orgId: 'team-1-1' })).find(
      ({ taskType, assessDate }) => taskType === 0 && assessDate === '2027-01-01',
    )
  const before = (await stateOfToday('C1001'))!
  expect(before).toMatchObject({ status: 0 })
  // An ordinary member of the team does not see the row, though he asks with the same query.
  expect(await stateOfToday('A1001')).toBeUndefined()

  // Those who have a task today and no score yet. The comparison is with null, because a score of
  // 0 is a score.
  const open = (await get('C1001', 'GET /DailyAssess/query', { assessDate: '2027-01-01' }))
    .filter(({ taskStatus, score }) => taskStatus && score === null)
    .map(({ membersId: id }) => ({ id }))
  expect(before.unAssessNum).toBe(open.length)
  for (const { id } of open)
    db.insert(dailyScores)
      .values({ id: `score-${id}`, membersId: id, assessDate: '2027-01-01', score: 90 })
      .run()
  // Whoever gets a score moves from one number to the other. With 3 scored and 5 open, `assessNum`
  // goes from 3 to 8 and `unAssessNum` from 5 to 0.
  expect(await stateOfToday('C1001')).toMatchObject({
    status: 1,
    unAssessNum: 0,
    assessNum: before.assessNum + open.length,
  })
})

test.each<[table: string, List, count: List, query: object]>([
  ['daily_task', daily, 'GET /DailyTask/countApp', { directorId: 'user-A1001', statusList: '4' }],
  ['issue_task', rectifications, 'GET /ProblemRectification/countHelper', { status: 1 }],
  ['device_task', devices, 'GET /DeviceCheckRecord/deviceTask/count', { isHandle: 1, liableId: 'me' }],
  ['handover', handoverList, 'GET /TaskHandover/countMin', { nextShiftDirectorId: 'me', taskStatus: 1 }],
])('a long list is counted whole, and read part by part: %s', async (table, name, count, query) => {
  // An entry that already matches the query serves as the model, so its copies match as well.
  const [model] = await list('A1001', name, query)
  const columns = client.prepare(`PRAGMA table_info(${table})`).all() as { name: string }[]
  // Only `id` and `source_id` differ from copy to copy: the copies become `copy-1` to `copy-410`,
  // and `source_id` takes the bare number. The other columns are selected by name and keep the
  // model's values.
  const copied = columns.map(({ name }) => (name === 'id' ? "'copy-' || value" : name === 'source_id' ? 'value' : name))
  client.exec(`INSERT INTO ${table} SELECT ${copied.join()} FROM ${table}, generate WHERE id = '${model!.id}'`)
  const part = async (page: number, sort = '') =>
    (await list('A1001', name, { ...query, page, sort })).map(({ id }) => id)
  const parts = [await part(0), await part(1), await part(2), await part(3)]
  const all = parts.flat()
  // Pages count from 0 and hold 200 entries. If the list had 3 entries before, it now has 413,
  // read as 200, 200, 13 and 0.
  expect(parts.map(({ length }) => length)).toEqual([200, 200, all.length - 400, 0])
  // The copies share all their times, so sorting by time alone leaves ties. Without a fixed order
  // among them, an entry could show up on two pages and another on none.
  expect(new Set(all).size).toBe(all.length)
  expect(await get('A1001', count, query)).toBe(all.length)
  // Ascending order must be the exact reverse, ties included. `toReversed` leaves `all` itself as
  // it was.
  expect(await part(0, 'ASC')).toEqual(all.toReversed().slice(0, 200))
})

test('the pictures of the home page come in their order', async () => {
  const [first, ...rest] = await get(null, 'GET /Banner/query')
  // The demo banners are sorted 0 to 2, so 9 moves the first one behind the others.
  db.update(banners).set({ sort: 9 }).where(eq(banners.id, first!.id)).run()
  expect(await get(null, 'GET /Banner/query')).toEqual([...rest, first])
})
