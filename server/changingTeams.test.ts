/*
 * Moves one user to another team and promotes a second into the district by changing their rows,
 * then asks the endpoints what stays with the old team and what does not. The setup runs at module
 * level: the clock is faked before the server starts, and the mover's work is recorded before his
 * row changes. The tests share one database and clock, so shifts, rewritten tasks and the set time
 * carry over from one to the next.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { client } from './core/database'
import { moveTo, planShifts, testServer } from './testing'

// Date alone is replaced. Real timers go on, so requests that wait for one still end.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-11T18:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { call, get } = await testServer()

const [first, last, day] = ['2027-01-01', '2027-01-11 23:59:59', '2027-01-12']
const [mover, promoted] = ['user-A1006', 'user-A1004']
const name = (client.prepare('select name from user where id = ?').get([mover]) as { name: string }).name

/** What the old team finds by his name, and what he reads of his own work. */
async function workOfMover() {
  const own = await get('A1006', 'GET /DailyTask/query', { directorId: mover, beginTime: first, endTime: last })
  // The spaces around the name belong to the check: the first test wants more than zero hits in
  // spite of them.
  const found = { blurry: ` ${name} `, beginTime: first, endTime: last }
  return {
    own,
    opened: await Promise.all(own.map(({ id }) => get('A1006', 'GET /DailyTask/findById', { id }))),
    done: await get('A1006', 'GET /DailyTask/countApp', { directorId: mover, statusList: [3, 4] }),
    foundByTeam: (await get('C1001', 'GET /DailyTask/pageQuery', found)).totalElements,
    called: await get('B1001', 'GET /AttendanceDetail/queryAllName', {
      ...{ orgId: 'team-1-1', queryDate: '2027-01-08', blurry: ` ${name} ` },
    }),
  }
}
const before = await workOfMover()

// The rows change on the morning of the 12th, which leaves the 11th as the last day on which both
// belong to team-1-1.
moveTo(`${day}T08:00`)
await get('C1001', 'GET /Banner/query')
client.exec(`update user set org_id = 'team-1-2' where id = '${mover}'`)
client.exec(`update user set org_id = 'district-1', role = 3 where id = '${promoted}'`)

test('whoever changes teams keeps his work, and is found by name among that of the old team', async () => {
  // The product is zero as soon as one factor is. Without this, empty answers before and after the
  // move would pass as equal.
  expect(before.own.length * before.done * before.foundByTeam * before.called.length).toBeGreaterThan(0)
  expect(await workOfMover()).toEqual(before)
  const checkers = await get('C1001', 'GET /User/query', { orgId: 'team-1-1', since: first })
  expect(checkers.map(({ id }) => id)).toEqual(expect.arrayContaining([mover, promoted]))
})

test('people are counted where they were on the day', async () => {
  const orgIds = ['team-1-1', 'team-1-2']
  const past = await get('B1001', 'POST /User/countEveryByOrgIds', { orgIds, day: '2027-01-11' })
  const now = await get('B1001', 'POST /User/countEveryByOrgIds', orgIds)
  // Team-1-1 loses both people, but team-1-2 gains only the mover, as the promoted one went to
  // district-1.
  expect(now).toEqual({ 'team-1-1': past['team-1-1']! - 2, 'team-1-2': past['team-1-2']! + 1 })
})

test('from the move on only the new team has shifts for him, and hands over what he does before the first', async () => {
  // Shifts are planned for the 11th, 12th and 13th, and the range below covers all three: only the
  // one before the move may be left for him.
  planShifts('team-1-1', { '2027-01-11': '早班', [day]: '早班', '2027-01-13': '早班' }, ['A1006'])
  const range = { userId: mover, createdStartTime: '2027-01-11', createdEndTime: '2027-01-20' }
  const shifts = await get('A1006', 'GET /PersonSchedulingDetail/query', range)
  expect(shifts.map(({ date }) => date)).toEqual(['2027-01-11'])

  const isOnDuty = async (date: string) =>
    (await get('C1001', 'GET /TaskHandover/findClassByOrgIdAndDate', { orgId: 'team-1-1', date })).some(
      ({ userId }) => userId === mover,
    )
  expect([await isOnDuty('2027-01-11'), await isOnDuty(day)]).toEqual([true, false])

  // Any planned task of the new team will do. It is made his on the day of the move, with no other
  // members, and its sub task gets a name that can be recognised in the answer.
  const given = client
    .prepare(
      `select daily_task.id, sub_task_id as subTaskId, plan_id as planId from daily_task
       join sub_task on sub_task.id = sub_task_id join team_task on team_task.id = team_task_id
       where daily_task.org_id = 'team-1-2' and plan_id <> '' and sub_task.is_deleted = 0 limit 1`,
    )
    .get() as { id: string; subTaskId: string; planId: string }
  client
    .prepare("update daily_task set daily_time = ?, director_id = ?, member_ids = '[]' where id = ?")
    .run([day, mover, given.id])
  client.prepare("update sub_task set task_name = '清扫皮带机尾' where id = ?").run([given.subTaskId])
  const asked = { 'userIds[]': ['user-C1002'], planId: given.planId, date: day }
  const handedOver = await get('C1002', 'GET /TaskHandover/getSubTaskInfo', asked)
  expect(handedOver.map(({ taskName }) => taskName)).toContain('清扫皮带机尾')
})

test('the month of somebody who was promoted in it is confirmed by his team, and no later one', async () => {
  moveTo('2027-02-01T08:00')
  const monthOf = async (assessDate: string) =>
    (await get('C1001', 'GET /MonthlyAssess/query', { assessDate })).find(({ membersId }) => membersId === promoted)
  const { id, sumScore } = (await monthOf('2027-01'))!
  const sent = [{ id, assessDate: '2027-01', actualScore: sumScore, description: '', knownScore: '' }]
  expect(await call('C1001', 'PUT /MonthlyAssess/checkUpdate', sent)).toMatchObject({ code: 0, msg: '' })
  expect((await monthOf('2027-01'))!.actualScore).toBe(sumScore)
  // By February he is no longer in the team, so its list must not have him, though January's still
  // does.
  expect(await monthOf('2027-02')).toBeUndefined()
})

test('a range of days ends with its last one, also when that is today', async () => {
  moveTo('2027-01-11T18:00')
  client.exec(`update daily_task set daily_time = '2027-01-14' where id =
    (select max(id) from daily_task where org_id = 'team-1-1')`)
  const latest = async (beginTime: string) =>
    (await get('C1001', 'GET /DailyTask/pageQuery', { beginTime, endTime: last })).content[0]!.dailyTime
  // Both ranges end on the 11th, which is today again. The one from the 1st leaves out the task of
  // the 14th, while the one that is today alone lets it in and has it first.
  expect([await latest(first), await latest('2027-01-11')]).toEqual(['2027-01-11', '2027-01-14'])
})
