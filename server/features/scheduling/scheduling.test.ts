/*
 * Tests scheduling through the server's endpoints: publishing, correcting, sending again after a
 * lost answer, and the views that result. The tests share one server and its database, so what one
 * writes is there for the next; they therefore work on days that lie apart. They also build on the
 * demo data, such as its void entry and the roll call of today. Where no endpoint can bring about
 * a state, the tables are changed directly.
 */
import { expect, test } from 'vitest'
import type { PersonScheduling } from '../../../contract/scheduling/endpoints'
import { isShift } from '../../../contract/scheduling/shifts'
import { client } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'
import { scheduleOn } from './service'

const { call, get } = await testServer()

/**
 * Zero is today, and negative numbers lie in the past.
 */
const ahead = (days: number) => addDays(today(), days)
const view = (who: string, orgId: string, first: number, last = first) =>
  get(who, 'GET /PersonScheduling/view', { orgId, beginTime: ahead(first), endTime: ahead(last) })

/** A schedule of these people, each with his shifts from the first day on. */
function plan(orgId: string, first: number, shifts: Record<string, string[]>): PersonScheduling {
  // The length of the first list sets the range, so all people need equally many shifts. Two
  // shifts from day 10 on give a range from 10 to 11.
  const days = Object.values(shifts)[0]!.length
  return {
    orgId,
    beginTime: ahead(first),
    endTime: ahead(first + days - 1),
    personSchedulingDetailList: Object.entries(shifts).flatMap(([jobNumber, names]) =>
      names.map((shiftType, day) => ({ userId: `user-${jobNumber}`, date: ahead(first + day), shiftType })),
    ),
  }
}

test('of two leaders who publish the same days the second is refused, and nothing of the first is lost', async () => {
  const mine = plan('team-1-1', 10, { A1001: ['早班', '休'], A1002: ['中班', '中班'] })
  await get('C1001', 'POST /PersonScheduling/add', mine)
  // It covers days 11 and 12 and so overlaps the first schedule on day 11 alone.
  const other = plan('team-1-1', 11, { A1001: ['夜班', '夜班'] })
  // The refusal names the first day that is taken within the new range: the stored schedule begins
  // on day 10, but the later of both beginnings is day 11.
  expect((await call('C1001', 'POST /PersonScheduling/add', other)).msg).toBe(`${ahead(11)}已有排班，请重新选择日期`)
  const { personSchedulingDetailList: people, resultList } = await view('C1001', 'team-1-1', 10, 12)
  // The match also checks the length, so an entry on day 12 would fail it.
  expect(people['user-A1001']).toMatchObject([
    { date: ahead(10), shiftType: '早班', beginTime: '08:00', endTime: '16:00' },
    { date: ahead(11), shiftType: '休', beginTime: '', endTime: '' },
  ])
  expect(resultList).toEqual({ [ahead(10)]: { 早班: 1, 中班: 1 }, [ahead(11)]: { 中班: 1, 休: 1 } })
})

// The cases stop at different checks of publish. With a day missing there is one entry for two
// days. In the case of another day the number is right, two for two, but the entries are for days
// 21 and 22 while the range says 20 and 21.
test.each<[string, PersonScheduling, string]>([
  [
    'a day is missing',
    { ...plan('team-1-1', 20, { A1001: ['早班'] }), endTime: ahead(21) },
    '排班不完整，请为每一天设置班次',
  ],
  ['somebody of another team', plan('team-1-1', 20, { A1010: ['早班'] }), '所选人员或班组已变动，请重新选择'],
  ['a shift of another system', plan('team-1-1', 20, { A1001: ['白班'] }), '班次“白班”不可用，请重新设置'],
  [
    'another day than said',
    { ...plan('team-1-1', 21, { A1001: ['早班', '早班'] }), beginTime: ahead(20), endTime: ahead(21) },
    '排班不完整，请为每一天设置班次',
  ],
  ['days that are over', plan('team-1-1', -90, { A1001: ['早班'] }), '不能为已过去的日期排班'],
  ['too many days', plan('team-1-1', 20, { A1001: Array<string>(33).fill('早班') }), '请选择正确的时间范围'],
])('nothing is published: %s', async (_, schedule, msg) => {
  expect(await call('C1001', 'POST /PersonScheduling/add', schedule)).toMatchObject({ msg })
  // A wrong person or shift is noticed only when the entries are made, after the schedule itself
  // has been inserted. This makes sure that no such schedule remains after the refusal.
  const days = await get('C1001', 'GET /PersonSchedulingDetail/lastMonthAndNextMonthSchedule', {
    beginTime: ahead(20),
    endTime: ahead(21),
  })
  expect(days.map(({ isSchedule }) => isSchedule)).toEqual([false, false])
})

test('a change keeps what others have changed meanwhile, void entries, and days that were called', async () => {
  const read = async () => {
    const { personSchedulingDetailList } = await view('C1001', 'team-1-1', 1, 2)
    return Object.entries(personSchedulingDetailList).flatMap(([userId, days]) => days.map(day => ({ ...day, userId })))
  }
  const range = { orgId: 'team-1-1', beginTime: ahead(1), endTime: ahead(2) }
  // Sends back all that was read, with a new shift for the first entry alone. The rest shows that
  // unchanged entries are left as they are.
  const change = (days: Awaited<ReturnType<typeof read>>, shiftType: string) =>
    call('C1001', 'POST /PersonScheduling/updateApp', {
      ...range,
      personSchedulingDetailList: days.map((day, index) => (index === 0 ? { ...day, shiftType } : day)),
    })
  const before = await read()
  // The later steps need a void entry. The demo data has one on the day after tomorrow.
  expect(before.some(({ shiftType }) => shiftType === '作废')).toBe(true)
  // Both differ from the stored shift and from each other, so that each of the changes below
  // really changes something.
  const [wanted, later] = ['早班', '中班', '夜班'].filter(name => name !== before[0]!.shiftType)

  expect((await change(before, wanted!)).code).toBe(0)
  const after = await read()
  expect(after.map(({ shiftType }) => shiftType)).toEqual([
    wanted,
    ...before.slice(1).map(({ shiftType }) => shiftType),
  ])
  // The entry was deleted and inserted anew, but it keeps who made it first and when.
  expect(after[0]).toMatchObject({ createdBy: before[0]!.createdBy, createdTime: before[0]!.createdTime })
  // The first change gave the entry a new id. The old list still holds the former one and no
  // loaded values, so it counts as outdated.
  expect((await change(before, later!)).msg).toBe('排班已被他人修改，请核对后重新发布')
  expect((await change(after, later!)).code).toBe(0)

  const isVoid = after.find(({ shiftType }) => shiftType === '作废')!
  const revive = { ...range, personSchedulingDetailList: [{ ...isVoid, shiftType: '早班' }] }
  // The request succeeds, yet the void entry is skipped: republish leaves such days alone without
  // a refusal.
  expect((await call('C1001', 'POST /PersonScheduling/updateApp', revive)).code).toBe(0)
  expect((await read()).find(({ id }) => id === isVoid.id)).toEqual(isVoid)
  // The range ends on day 1 while the entry is for day 2. Stored rows are read for the range only,
  // so the entry does not pass as already published and meets the check of its date.
  const outside = { ...range, endTime: ahead(1), personSchedulingDetailList: [{ ...isVoid, date: ahead(2) }] }
  expect((await call('C1001', 'POST /PersonScheduling/updateApp', outside)).msg).toBe('请选择正确的时间范围')

  const { 'user-A1001': todays } = (await view('C1001', 'team-1-1', 0)).personSchedulingDetailList
  // These entries carry no id. That does not matter here, because the roll call is checked before
  // the id is compared.
  const again = (shiftType: string) =>
    call('C1001', 'POST /PersonScheduling/updateApp', plan('team-1-1', 0, { A1001: [shiftType] }))
  const { shiftType } = todays![0]!
  expect((await again(shiftType === '早班' ? '中班' : '早班')).msg).toBe(`${today()}已点名，不能再修改排班`)
  // It had been published, only the answer was lost.
  expect((await again(shiftType)).msg).toBe('')

  // The roll call of today does not hold up what is corrected for later.
  const { 'user-A1001': both } = (await view('C1001', 'team-1-1', 0, 1)).personSchedulingDetailList
  const other = both![1]!.shiftType === '早班' ? '中班' : '早班'
  // Today keeps its shift and is passed over, although it was called; only tomorrow differs.
  const corrected = plan('team-1-1', 0, { A1001: [shiftType, other] })
  // The changed day needs its current id, since without loaded values republish compares ids to
  // detect changes by others.
  corrected.personSchedulingDetailList.forEach((day, at) => Object.assign(day, { id: both![at]!.id }))
  expect((await call('C1001', 'POST /PersonScheduling/updateApp', corrected)).msg).toBe('')
  expect((await view('C1001', 'team-1-1', 1)).personSchedulingDetailList['user-A1001']).toMatchObject([
    { shiftType: other },
  ])
})

test('after a lost answer a new schedule becomes what is sent then, unless somebody has changed it', async () => {
  const shifts = async () => {
    const { personSchedulingDetailList } = await view('C1001', 'team-1-1', 40, 41)
    return Object.values(personSchedulingDetailList).map(days => days.map(({ shiftType }) => shiftType).join(' '))
  }
  // Gives every day the same history in loaded. The first name stands for what was there before,
  // and publish takes those after it as the sender's earlier tries.
  const knowing = ({ personSchedulingDetailList: days, ...range }: PersonScheduling, ...names: string[]) => ({
    ...range,
    personSchedulingDetailList: days.map(day => ({ ...day, loaded: names.map(shiftType => ({ shiftType })) })),
  })
  const add = (sent: PersonScheduling) => call('C1001', 'POST /PersonScheduling/add', sent, 'new')
  const first = plan('team-1-1', 40, { A1001: ['早班', '早班'], A1002: ['早班', '早班'] })
  const corrected = plan('team-1-1', 40, { A1001: ['早班', '夜班'] })
  const done = { code: 0, msg: '' }

  // The calls run one after the other. The first finds the days free; the second names 早班 as
  // tried, which is what is stored, and so replaces the first.
  expect([await add(knowing(first, '')), await add(knowing(first, '', '早班'))]).toMatchObject([done, done])
  expect(await shifts()).toEqual(['早班 早班', '早班 早班'])
  expect(await add(knowing(corrected, '', '早班'))).toMatchObject(done)
  // A1002 is missing in the corrected schedule, and his earlier entries are gone with the schedule
  // that was replaced.
  expect(await shifts()).toEqual(['早班 夜班'])
  // Stored by now are 早班 and 夜班. The first two histories hold a single name and so no try at all;
  // the third knows 早班 but not the 夜班 of day 41.
  for (const known of [[''], ['夜班'], ['', '早班']])
    expect((await add(knowing(first, ...known))).msg).toBe(`${ahead(40)}已有排班，请重新选择日期`)
  // Nor other days than he has tried, nor what a colleague has published.
  const longer = plan('team-1-1', 40, { A1001: ['早班', '早班', '早班'] })
  // The shifts are all known, but the range now ends on day 42 instead of 41, so it is not the
  // same try.
  expect((await add(knowing(longer, '', '早班', '夜班'))).msg).toBe(`${ahead(40)}已有排班，请重新选择日期`)
  const madeBy = client.prepare("update schedule set created_by = ? where org_id = 'team-1-1' and begin_time = ?")
  madeBy.run(['user-C1002', ahead(40)])
  // Range and shifts would fit here, so the other creator alone causes the refusal.
  expect((await add(knowing(first, '', '早班', '夜班'))).msg).toBe(`${ahead(40)}已有排班，请重新选择日期`)
  // Gives the schedule back to its sender, as the steps below replace it once more.
  madeBy.run(['user-C1001', ahead(40)])
  // Whoever has been signed in meanwhile keeps his shift, also where he is left out now.
  client
    .prepare(
      "insert into attendance (id, user_id, org_id, date, shift_type, attendance_id, created_by, created_time) select 'signed', 'user-A1001', org_id, ?, '早班', attendance_id, created_by, created_time from attendance limit 1",
    )
    .run([ahead(40)])
  // A1001 is signed in with 早班 on day 40, and this asks for 中班 on that day.
  const late = plan('team-1-1', 40, { A1001: ['中班', '早班'] })
  // The message begins with the person's name, so only the part after it is matched.
  expect((await add(knowing(late, '', '早班', '夜班'))).msg).toMatch(`${ahead(40)}已按“早班”签到`)
  const other = plan('team-1-1', 40, { A1002: ['中班', '早班'] })
  expect(await add(knowing(other, '', '早班', '夜班'))).toMatchObject(done)
  // A1002 has his two new shifts. A1001 was left out and loses day 41, but keeps the 早班 of day 40
  // that he signed in for.
  expect((await shifts()).sort()).toEqual(['中班 早班', '早班'])
})

test('whoever has left the team is in its past and not in its future', async () => {
  // The account stays disabled for the tests that follow.
  client.exec("update user set is_disabled = 1 where id = 'user-A1008'")
  const [past, future] = [await view('C1001', 'team-1-1', -3), await view('C1001', 'team-1-1', 3)]
  expect([past, future].map(({ personSchedulingDetailList }) => 'user-A1008' in personSchedulingDetailList)).toEqual([
    true,
    false,
  ])
})

test('districts schedule their teams, each in its own shifts', async () => {
  // The team without a shift system has no group and does not appear, while team-1-2 appears
  // twice, the second time with its own group of electricians.
  const groups = await get('B1001', 'GET /Schgroup/findSchTeam', { orgId: 'district-1' })
  expect(groups.map(({ classType, schedulingTeamName }) => classType + schedulingTeamName)).toEqual([
    '三班制',
    '两班制',
    '两班制电工组',
  ])
  // Day 9 lies beyond the demo schedule of the district, which ends on day 7. Each group gets the
  // first shift of its own system.
  const schedule = {
    orgId: 'district-1',
    beginTime: ahead(9),
    endTime: ahead(9),
    groupclientSchedulingDetails: groups.map(({ id, detailList }) => ({
      orgTeamId: id,
      date: ahead(9),
      shiftType: detailList[0]!.scheduling,
    })),
  }
  await get('B1001', 'POST /GroupclientScheduling/add', schedule)
  // The same schedule without any loaded values is no repeated try, so its days count as taken.
  expect((await call('B1001', 'POST /GroupclientScheduling/add', schedule)).code).not.toBe(0)
  // Both groups of team-1-2 have the same shift with the same times and share one entry. 早班 also
  // begins at 08:00 but ends earlier, so it stands apart.
  expect(await get('B1001', 'GET /GroupclientSchedulingDetail/listSchedulingByDate', { date: ahead(9) })).toEqual([
    { scheduling: '早班', beginTime: '08:00', endTime: '16:00', teamList: ['综采一队生产一班'] },
    {
      scheduling: '白班',
      beginTime: '08:00',
      endTime: '20:00',
      teamList: ['综采一队生产二班', '综采一队生产二班-电工组'],
    },
  ])
})

test('a daily task names the shift of its director', async () => {
  // Rest and void days are passed over: the director needs a real shift today for the task to show
  // one.
  const { userId, date, shiftType } = scheduleOn('team-1-1', today()).find(({ shiftType }) => isShift(shiftType))!
  client
    .prepare(
      "update daily_task set director_id = ?, daily_time = ?, status = 1 where id = (select max(id) from daily_task where org_id = 'team-1-1')",
    )
    .run([userId, date])
  const shifts = async () =>
    (await get('C1001', 'GET /DailyTask/queryApp', { orgId: 'team-1-1', directorId: userId, status: 1 }))
      .filter(({ dailyTime }) => dailyTime === date)
      .map(({ shiftTypes }) => shiftTypes)
  // Other tasks of this director on the same day may be listed too. The set reduces them to their
  // distinct values, so all must name the same shift.
  expect(new Set(await shifts())).toEqual(new Set([shiftType]))
  // With a rest day in the plan there is no shift to name, and the tasks are expected to show
  // empty text. As the shift is changed after the task, this also proves that it is looked up on
  // reading.
  client.prepare("update planned_shift set shift_type = '休' where who_id = ? and date = ?").run([userId, date])
  expect(new Set(await shifts())).toEqual(new Set(['']))
})
