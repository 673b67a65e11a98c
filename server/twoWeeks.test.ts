/*
 * Plays two weeks of work of a team against the test server, under a clock that the test itself
 * moves. Shifts are planned first, and from them comes a timeline of events: giving out work,
 * attendance, report and score. `play` runs these by time, whichever order they were listed in. At
 * the end the finished daily tasks in the database are compared with the planned turns and with
 * the scores given.
 */
import { afterAll, expect, test, vi } from 'vitest'

// This has to run before the server's modules load, so they are imported dynamically below: static
// imports would be evaluated first, under the real time. Only `Date` is faked, so timers go on
// working while requests are awaited.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-24T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { addDays } = await import('./core/dates')
const { client } = await import('./core/database')
const { planShifts, testServer } = await import('./testing')
const { endOf, play, shiftOf, teams, turnsOf } = await import('./testHelpers/rotation')
const { call, get } = await testServer()

/**
 * The 14 days run from 2026-12-25 to 2027-01-07, so the turn of the year lies within them.
 */
const first = '2026-12-25'
const days = Array.from({ length: 14 }, (_, day) => addDays(first, day))

// The teams share one server and database, so what is deleted or counted below is limited to
// `orgId`.
test.each(teams)('two weeks of $id: each shift has its work, report, attendance and score on its day', async team => {
  const { id: orgId, leader, people } = team
  const lastDay = addDays(first, 20)
  const work = { beginTime: first, endTime: lastDay, taskNum: 1000, unit: '米' }
  await get(leader, 'POST /Task/selfBuidPlan', { ...work, taskName: '巷道扩修' })
  const [task] = (await get(leader, 'GET /Task/pageQuery', { blurry: '巷道扩修' })).content
  // Nothing else is to be done.
  client.exec(`delete from daily_task where org_id = '${orgId}'; delete from sub_task where org_id = '${orgId}'`)
  // One piece of work for each person, directed by himself. Six times 100 stays within the 1000 of
  // the task. The `taskNum` after the spread replaces that of `work`.
  await get(
    leader,
    'POST /SubTask/add',
    people.map(who => ({
      ...{ ...work, taskNum: 100, weight: 10, type: 1, teamTaskId: task!.id },
      ...{ taskName: `扩修${who}`, directorId: `user-${who}`, memberList: [] },
    })),
  )
  // `lastDay` is planned as well, but it is not in `days`, so `turnsOf` makes no turn of it. By
  // `shiftOf`, the third person (place 2) rests on day 3, as 3 + 2 leaves 5.
  const shifts = people.map((who, place) => {
    const planned = Object.fromEntries([...days, lastDay].map((date, day) => [date, shiftOf(team, place, day)]))
    planShifts(orgId, planned, [who])
    return { who, planned }
  })
  // With no days given this just deletes what was planned for the leader, so he has no shift of
  // his own.
  planShifts(orgId, {}, [leader])

  const turns = turnsOf(shifts, days)
  const scored: string[] = []
  await play([
    // Whatever is offered is given out with one tap.
    ...days.map((date): [string, () => Promise<unknown>] => [
      `${date}T07:45`,
      async () => {
        const waiting = await get(leader, 'GET /SubTask/waitDailyIssuedSubTask')
        if (waiting.length)
          await get(
            leader,
            'POST /DailyTask/add',
            waiting.map(({ id }) => ({ subTaskId: id })),
          )
      },
    ]),
    ...turns.flatMap((turn): [string, () => Promise<unknown>][] => {
      // `date` stays the day of the shift, even where its events fall on the next. A 早班 of the
      // 25th ends at 16:00: attendance at 12:40, report at 16:20, score at 17:00. A 晚班 of the 25th
      // ends on the 26th at 08:00, and its events come at 04:40, 08:20 and 09:00 of the 26th.
      const { who, date } = turn
      const userId = `user-${who}`
      const at = (minutes: number) => endOf(team, turn, minutes)
      return [
        [at(-200), () => get(leader, 'POST /AttendanceDetail/add', [{ userId, date }])],
        [
          at(20),
          async () => {
            // The newest stands on top, and is what he taps.
            const [open] = await get(who, 'GET /DailyTask/queryApp', { directorId: userId, status: 1, sort: 'desc' })
            // Nobody fails here for lack of work: the turn is simply not among `worked`, and the
            // checks at the end decide whether it may be missing.
            if (!open) return
            const done = { id: open.id, completedNum: 1, completedHours: 8 }
            await get(who, 'POST /DailyTask/submitDailyTask', done)
            await get(leader, 'POST /DailyTask/confirmDailyTask', done)
          },
        ],
        [
          at(60),
          async () => {
            const rows = await get(leader, 'GET /DailyAssess/query', { assessDate: date })
            const row = rows.find(({ membersId }) => membersId === userId)!
            if (!row.taskStatus) return
            await call(leader, 'POST /DailyAssess/addAndSave', [{ ...row, score: 99 }])
            scored.push(`${who} ${date}`)
          },
        ],
      ]
    }),
  ])

  const rows = client
    .prepare(
      `select director_id, daily_time, status from daily_task where org_id = ? and daily_time between ? and ? order by daily_time`,
    )
    .all([orgId, first, days.at(-1)!]) as { director_id: string; daily_time: string; status: number }[]
  // Cutting off `user-` gives keys like `A1001 2026-12-25`, the same form as in `wanted` and
  // `scored`.
  const worked = rows.filter(({ status }) => status === 4).map(row => `${row.director_id.slice(5)} ${row.daily_time}`)
  const wanted = turns.map(({ who, date }) => `${who} ${date}`)
  // What begins before the first work is given out has none.
  const missing = wanted.filter(key => !worked.includes(key))
  // A turn may go without work on the first day alone, and for fewer than three people.
  expect(missing.every(key => key.endsWith(first))).toBe(true)
  expect(missing.length).toBeLessThan(3)
  expect(worked.filter(key => !wanted.includes(key))).toEqual([])
  // Nobody has two finished tasks for the same day.
  expect(new Set(worked).size).toBe(worked.length)
  // Scores were noted in the order of the clock and tasks read by date, so both are sorted before
  // they are compared.
  expect(scored.sort()).toEqual(worked.sort())
})
