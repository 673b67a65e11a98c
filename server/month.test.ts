/*
 * Plays 31 days of shifts for two teams against the test server: the leader gives work out and
 * confirms it at fixed hours, and people report once a turn. The actions go to `play` as pairs of
 * a time and a function, and they share the database and the list `worked`. At the end no daily
 * task of status 1 may hang on a sub task of status 2, and the days that show work in the
 * assessment must be those on which something was reported.
 */
import { afterAll, expect, test, vi } from 'vitest'

// Just `Date` is faked, so real timers still run. The clock must be set before the server's
// modules load, hence the `await import` below: static imports would be loaded before this line.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-10T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { addDays } = await import('./core/dates')
const { client } = await import('./core/database')
const { moveTo, planShifts, testServer } = await import('./testing')
const { endOf, play, shiftOf, teams, turnsOf } = await import('./testHelpers/rotation')
const { get } = await testServer()

const first = '2026-12-11'
const days = Array.from({ length: 31 }, (_, day) => addDays(first, day))
const lastDay = addDays(first, 40)

test.each([
  { team: teams[0]!, gives: '15:30', confirms: '08:30' },
  { team: teams[1]!, gives: '07:45', confirms: '23:30' },
])('a month in which work is given out at $gives and confirmed at $confirms leaves nothing open', async month => {
  const { team, gives, confirms } = month
  const { id: orgId, leader, people } = team
  const work = { beginTime: first, endTime: lastDay, unit: '米' }
  await get(leader, 'POST /Task/selfBuidPlan', { ...work, taskNum: 1000, taskName: '巷道扩修' })
  const [task] = (await get(leader, 'GET /Task/pageQuery', { blurry: '巷道扩修' })).content
  // Daily tasks refer to sub tasks, so they go first. The second statement empties its tables for
  // all teams, not just this one.
  client.exec(`delete from daily_task where org_id = '${orgId}'; delete from sub_task where org_id = '${orgId}'`)
  client.exec('delete from attendance; delete from daily_score; delete from leave; delete from overtime')
  const shifts = people.map((who, place) => {
    // `shiftOf` gets the place in this list, not the distance from `first`: `lastDay` is 40 days
    // after `first` but is planned as day 31.
    const planned = Object.fromEntries([...days, lastDay].map((date, day) => [date, shiftOf(team, place, day)]))
    planShifts(orgId, planned, [who])
    return { who, planned }
  })

  /** Everybody has something to do that takes two shifts. */
  async function giveOut() {
    // Whoever directs a sub task with a status below 2 gets no new one. Stored ids look like
    // `user-A1001`, so people are matched by the ending.
    const busy = client.prepare('select director_id from sub_task where org_id = ? and status < 2').all([orgId])
    const idle = people.filter(who => !(busy as { director_id: string }[]).some(row => row.director_id.endsWith(who)))
    const part = { ...work, taskNum: 3, weight: 0.1, type: 1, teamTaskId: task!.id, memberList: [] }
    if (idle.length)
      await get(
        leader,
        'POST /SubTask/add',
        idle.map(who => ({ ...part, taskName: `扩修${who}`, directorId: `user-${who}` })),
      )
    const waiting = await get(leader, 'GET /SubTask/waitDailyIssuedSubTask')
    const given = waiting.map(({ id }) => ({ subTaskId: id }))
    if (given.length) await get(leader, 'POST /DailyTask/add', given)
  }

  const worked: string[] = []
  async function report(who: string, date: string) {
    const open = await get(who, 'GET /DailyTask/queryApp', { directorId: `user-${who}`, status: 1 })
    for (const { id } of open) {
      const { subTaskVo } = await get(who, 'GET /DailyTask/findById', { id })
      // Of 3 units the first report takes min(2, 3 - 0) = 2, and once those count, the next takes
      // min(2, 3 - 2) = 1. With nothing left, the next open task is tried.
      const completedNum = Math.min(2, subTaskVo.taskNum - subTaskVo.completedNum)
      if (!completedNum) continue
      await get(who, 'POST /DailyTask/submitDailyTask', { id, completedNum, completedHours: 8 })
      worked.push(`${who} ${date}`)
      return
    }
  }

  async function confirm() {
    const { content } = await get(leader, 'GET /DailyTask/pageQuery', { statusList: '3', size: 100 })
    for (const { id, completedNum } of content)
      await get(leader, 'POST /DailyTask/confirmDailyTask', { id, completedNum, completedHours: 8 })
  }

  // Confirming goes on for one day more than giving out, because a turn of the last day can end
  // after that day's confirmation.
  await play([
    ...days.map((date): [string, () => Promise<unknown>] => [`${date}T${gives}`, giveOut]),
    ...[...days, addDays(first, 31)].map((date): [string, () => Promise<unknown>] => [`${date}T${confirms}`, confirm]),
    ...turnsOf(shifts, days).map((turn): [string, () => Promise<unknown>] => [
      endOf(team, turn, -10),
      () => report(turn.who, turn.date),
    ]),
  ])

  const open = `select daily_task.id from daily_task join sub_task on sub_task.id = sub_task_id
    where daily_task.status = 1 and sub_task.status = 2 and daily_task.org_id = ?`
  expect(client.prepare(open).all([orgId])).toEqual([])
  // Without this, a month in which nobody reported would pass, as two empty lists are equal.
  expect(worked.length).toBeGreaterThan(100)
  moveTo(`${addDays(first, 31)}T12:00`)
  const scorable: string[] = []
  // `slice(5)` cuts off `user-`, which gives the same form as in `worked`, for example `A1001
  // 2026-12-11`.
  for (const assessDate of days)
    for (const { membersId, taskStatus } of await get(leader, 'GET /DailyAssess/query', { assessDate }))
      if (taskStatus) scorable.push(`${membersId.slice(5)} ${assessDate}`)
  expect(scorable.sort()).toEqual(worked.sort())
})
