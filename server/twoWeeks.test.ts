import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-24T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { addDays } = await import('./core/dates')
const { client } = await import('./core/database')
const { isShift } = await import('../contract/scheduling/shifts')
const { moveTo, planShifts, testServer } = await import('./testing')
const { call, get } = await testServer()

const first = '2026-12-25'
const days = Array.from({ length: 14 }, (_, day) => addDays(first, day))

interface Team {
  id: string
  leader: string
  people: string[]
  /** The shifts of the team, each with its end: days after that of the shift, and the time. */
  ends: Record<string, [number, string]>
}
const teams: Team[] = [
  {
    ...{ id: 'team-1-1', leader: 'C1001', people: [1, 2, 3, 4, 5, 6].map(number => `A100${number}`) },
    ends: { 早班: [0, '16:00'], 中班: [1, '00:00'], 夜班: [0, '08:00'] },
  },
  {
    ...{ id: 'team-1-2', leader: 'C1002', people: [1, 2, 3, 4, 5, 6].map(number => `A101${number}`) },
    ends: { 白班: [0, '20:00'], 晚班: [1, '08:00'] },
  },
]

/** Everybody changes the shift each week, and rests on another day. */
const shiftOf = ({ ends }: Team, place: number, day: number) => {
  const names = Object.keys(ends)
  return (day + place) % 7 === 5 ? '休' : names[(place + Math.floor((day + place) / 7)) % names.length]!
}

/** Runs the clock: what happens at which time, in order. */
async function play(events: [time: string, happens: () => Promise<unknown>][]) {
  for (const [time, happens] of events.toSorted(([one], [other]) => one.localeCompare(other))) {
    moveTo(time)
    await happens()
  }
}

test.each(teams)('two weeks of $id: each shift has its work, report, attendance and score on its day', async team => {
  const { id: orgId, leader, people, ends } = team
  const lastDay = addDays(first, 20)
  const work = { beginTime: first, endTime: lastDay, taskNum: 1000, unit: '米' }
  await get(leader, 'POST /Task/selfBuidPlan', { ...work, taskName: '巷道扩修' })
  const [task] = (await get(leader, 'GET /Task/pageQuery', { blurry: '巷道扩修' })).content
  // Nothing else is to be done.
  client.exec(`delete from daily_task where org_id = '${orgId}'; delete from sub_task where org_id = '${orgId}'`)
  await get(
    leader,
    'POST /SubTask/add',
    people.map(who => ({
      ...{ ...work, taskNum: 100, weight: 10, type: 1, teamTaskId: task!.id },
      ...{ taskName: `扩修${who}`, directorId: `user-${who}`, memberList: [] },
    })),
  )
  const shifts = people.map((who, place) => {
    const planned = Object.fromEntries([...days, lastDay].map((date, day) => [date, shiftOf(team, place, day)]))
    planShifts(orgId, planned, [who])
    return { who, planned }
  })
  planShifts(orgId, {}, [leader])

  const turns = shifts.flatMap(({ who, planned }) =>
    days.flatMap(date => (isShift(planned[date]!) ? [{ who, date, shift: planned[date]! }] : [])),
  )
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
    ...turns.flatMap(({ who, date, shift }): [string, () => Promise<unknown>][] => {
      const userId = `user-${who}`
      const [after, time] = ends[shift]!
      const end = new Date(`${addDays(date, after)}T${time}:00+08:00`).getTime()
      const at = (minutes: number) => new Date(end + (8 * 60 + minutes) * 60_000).toISOString().slice(0, 16)
      return [
        [at(-200), () => get(leader, 'POST /AttendanceDetail/add', [{ userId, date }])],
        [
          at(20),
          async () => {
            // The newest stands on top, and is what he taps.
            const [open] = await get(who, 'GET /DailyTask/queryApp', { directorId: userId, status: 1, sort: 'desc' })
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
  const worked = rows.filter(({ status }) => status === 4).map(row => `${row.director_id.slice(5)} ${row.daily_time}`)
  const wanted = turns.map(({ who, date }) => `${who} ${date}`)
  // What begins before the first work is given out has none.
  const missing = wanted.filter(key => !worked.includes(key))
  expect(missing.every(key => key.endsWith(first))).toBe(true)
  expect(missing.length).toBeLessThan(3)
  expect(worked.filter(key => !wanted.includes(key))).toEqual([])
  expect(new Set(worked).size).toBe(worked.length)
  expect(scored.sort()).toEqual(worked.sort())
})
