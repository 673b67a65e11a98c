/*
 * Takes a leader and a member through three shifts in a row over the turn from January to
 * February, for a shift met the evening before, one in the evening, one in the morning, and one
 * called late, after midnight. On each day the leader calls the member and gives out work, the
 * member reports it, and the leader looks at the handover, confirms and scores. Whatever the
 * calendar says at those hours, the results must land on the day of the shift. The steps build on
 * each other, and the cases share one server and one clock.
 */
import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-29T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { addDays } = await import('./core/dates')
const { moveTo, planShifts, testServer } = await import('./testing')
const { get } = await testServer()

const days = ['2027-01-30', '2027-01-31', '2027-02-01']

/** A task of a team, under a plan of its own. */
async function taskFor(team: string, leader: string, planCode: string) {
  const work = { beginTime: '2027-01-29', endTime: '2027-02-10', taskNum: 100, unit: '米', weight: 100 }
  // The ids are not taken from the answers to the posts but looked up afterwards, from plan to
  // plan item to task. The search goes by `planCode`, so each caller needs a code of its own, or
  // the first row found may belong to another plan.
  await get('B1001', 'POST /Plan/add', {
    ...{ planCode, planName: '巷道维护', directorList: [{ id: 'user-B1001' }] },
    ...{ beginTime: work.beginTime, endTime: work.endTime },
    planListList: [{ isStandard: 0, operationLabel: '清理浮煤', ...work }],
  })
  const planId = (await get('B1001', 'GET /Plan/query', { blurry: planCode }))[0]!.id
  const [item] = await get('B1001', 'GET /PlanList/query', { planId })
  await get('B1001', 'POST /Task/issueTask', { planListId: item!.id, orgId: team, jointOrgList: [], ...work })
  const [task] = (await get(leader, 'GET /Task/pageQuery', { blurry: planCode })).content
  return { planId, teamTaskId: task!.id }
}

interface Week {
  shift: string
  team: string
  leader: string
  member: string
  /** When people meet, when the work is reported, and when it is handed over: days after that of the shift. */
  meeting: [day: number, time: string]
  end: [day: number, time: string]
}

// For the shift of 2027-01-31 the first case meets on 01-30 at 23:30 and ends on 01-31 at 07:40.
// The second meets on 01-31 at 19:30 and ends on 02-01 at 07:40. Each case has another member, so
// the scores and tasks read at the end come from that case alone.
test.each<Week>([
  {
    ...{ shift: '夜班', team: 'team-1-1', leader: 'C1001', member: 'A1001' },
    ...{ meeting: [-1, '23:30'], end: [0, '07:40'] },
  },
  {
    ...{ shift: '晚班', team: 'team-1-2', leader: 'C1002', member: 'A1011' },
    ...{ meeting: [0, '19:30'], end: [1, '07:40'] },
  },
  // Called and given out late, in the middle of the shift.
  {
    ...{ shift: '晚班', team: 'team-1-2', leader: 'C1002', member: 'A1012' },
    ...{ meeting: [1, '00:20'], end: [1, '07:40'] },
  },
  {
    ...{ shift: '早班', team: 'team-1-1', leader: 'C1001', member: 'A1002' },
    ...{ meeting: [0, '07:40'], end: [0, '15:50'] },
  },
])(
  'three days of $shift over the end of a month are the same for everybody: $meeting',
  async ({ shift, team, leader, member, meeting, end }) => {
    const userId = `user-${member}`
    const at = (date: string, [day, time]: [number, string]) => moveTo(`${addDays(date, day)}T${time}`)
    planShifts(team, Object.fromEntries(days.map(date => [date, shift])), [leader, member])
    // The case before leaves the clock at 2027-02-03, so it has to go back before the plan is
    // made.
    at('2027-01-29', [0, '12:00'])
    // In the text `meeting` becomes `0,19:30` or `1,00:20`, which keeps the plan codes of the two
    // cases with 晚班 apart.
    const { planId, teamTaskId } = await taskFor(team, leader, `${shift}${meeting}`)

    for (const date of days) {
      at(date, meeting)
      const { workingDay, lastCalledDay } = await get(leader, 'GET /PersonSchedulingDetail/findWorkingDay', {
        orgId: team,
      })
      // Dates written as year, month and day sort as text in the order of time, so `>=` compares
      // them rightly even from 2027-01-31 to 2027-02-01.
      expect([workingDay, lastCalledDay >= date]).toEqual([date, true])
      const groups = await get(leader, 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId: team, date })
      const row = groups.flatMap(group => group.personSchedulingDetailList).find(row => row.userId === userId)!
      expect(row).toMatchObject({ isAttendance: 0, isOpen: 1, shiftType: shift })
      const { dutyNum } = await get(leader, 'GET /TeamCulture/findByOrgId', { orgId: team })
      // The row goes back just as it was read. It must not be marked as attended before, or the
      // count of people on duty could not rise by exactly one.
      await get(leader, 'POST /AttendanceDetail/add', [row])
      expect((await get(leader, 'GET /TeamCulture/findByOrgId', { orgId: team })).dutyNum).toBe(dutyNum + 1)

      // The form proposes the day of the calendar.
      const begin = addDays(date, meeting[0])
      const work = { beginTime: begin, endTime: begin, taskNum: 10, unit: '米', weight: 10, type: 1 }
      const taskName = `${date}的工作`
      // This one is added but never given out or reported. Its name lacks `的工作`, so it can be told
      // from the real work in the assessment.
      const saved = { ...work, teamTaskId, taskName: `${planId}${date}`, directorId: userId, memberList: [] }
      await get(leader, 'POST /SubTask/add', [saved])
      const lists = await Promise.all([
        get(leader, 'GET /SubTask/waitDailyIssuedSubTask', { orgId: team }),
        get(leader, 'GET /SubTask/otherWaitDailyIssuedSubTask', { orgId: team }),
      ])
      // What begins after midnight may as well be meant for the next shift.
      expect(lists.map(rows => rows.some(row => row.taskName === saved.taskName))).toEqual([
        begin <= date,
        begin > date,
      ])
      // From the app the work is given out at once: the member finds it as a daily task of status
      // 1 without a call to `DailyTask/add`.
      await get(leader, 'POST /SubTask/addFromApp', [
        { ...work, teamTaskId, taskName, directorId: userId, memberList: [] },
      ])
      const open = await get(member, 'GET /DailyTask/queryApp', { orgId: team, directorId: userId, status: 1 })
      const task = open.find(task => task.taskName === taskName)!
      // The daily task carries the day of the shift, though the work was sent with `begin`. For
      // the late case on 2027-01-31, `begin` is 2027-02-01 and `dailyTime` must still be
      // 2027-01-31.
      expect([task.dailyTime, task.shiftTypes]).toEqual([date, shift])
      for (const who of [leader, 'B1001']) {
        // The count is asked for by the calendar day of the meeting, and must still contain the
        // task that is dated by its shift.
        const ofToday = { beginTime: begin, endTime: `${begin} 23:59:59`, orgId: team }
        const [ofTeam] = await get(who, 'GET /DailyTask/countTeamDailyTask', ofToday)
        expect(ofTeam!.dailyTaskVoList.map(({ id }) => id)).toContain(task.id)
      }

      at(date, end)
      await get(member, 'POST /DailyTask/submitDailyTask', { id: task.id, completedNum: 10, completedHours: 8 })
      // The handover is read after the report but before the leader confirms, so work that is only
      // reported must already show in it.
      const handover = await get(leader, 'GET /TaskHandover/findLikely', { planId })
      expect([handover.onDutyDate, handover.onDutyClass]).toEqual([date, shift])
      const handedOver = await get(leader, 'GET /TaskHandover/getSubTaskInfo', { userIds: userId, planId, date })
      expect(handedOver.map(({ taskName }) => taskName)).toContain(taskName)
      await get(leader, 'POST /DailyTask/confirmDailyTask', { id: task.id, completedNum: 10, completedHours: 8 })
      const { shiftDay } = await get(leader, 'GET /PersonSchedulingDetail/findWorkingDay', { orgId: team })
      expect(shiftDay).toBe(date)
      // The score is saved under the `shiftDay` the server has just given, not under `date`, so
      // the check at the end covers the day a leader would really be offered.
      await get(leader, 'POST /DailyAssess/addAndSave', [{ membersId: userId, assessDate: shiftDay, score: 99 }])
    }

    moveTo('2027-02-03T12:00')
    // The days from 2027-01-29 to 2027-02-02 are read, one more on either side, so work or a score
    // that slipped to a neighbouring day is found.
    for (const date of [addDays(days[0]!, -1), ...days, addDays(days.at(-1)!, 1)]) {
      const worked = days.includes(date)
      const rows = await get('B1001', 'GET /DailyAssess/query', { assessDate: date, orgId: team })
      const { task, score, attendanceTypeName } = rows.find(row => row.membersId === userId)!
      const ofDay = [task.includes('的工作'), score === 99, task]
      // On a day without work `task` is compared with itself, so its text is free as long as it
      // lacks `的工作`. On a worked day it must be exactly the one name.
      expect(ofDay).toEqual([worked, worked, worked ? `${date}的工作` : task])
      if (worked) expect(attendanceTypeName).toBe('出勤')
    }
    const plan = await get('B1001', 'GET /Plan/findById', { id: planId })
    // Three days of 10 units out of 100 make 30. The sub tasks that were only saved add nothing.
    expect(plan.planSchedule).toBe(30)
  },
)
