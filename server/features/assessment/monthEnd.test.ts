/*
 * Plays through the turn from December 2026 to January 2027: which days and months wait, what
 * confirming a month locks, and whose month it is after people leave. The tests share one server,
 * database and clock, so their order counts: the second moves the clock into January, where the
 * last two still run, and each finds the scores that earlier ones deleted or stored. The helpers
 * ask as the leader C1001.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'

// Only Date is faked, so real timers still run while requests are awaited. It comes before
// testServer(), which thus starts on 31 December; 18:00 at +08:00 is 10:00 UTC, the same date in
// both zones.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T18:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { call, get } = await testServer()

const lastDay = '2026-12-31'
/**
 * Pairs of date and kind: 0 is a day, 1 a month, which goes by its first day.
 */
const open = async () =>
  (await get('C1001', 'GET /Assess/query', { status: 0 })).map(({ assessDate, taskType }) => [assessDate, taskType])
const rows = (assessDate = lastDay) => get('C1001', 'GET /DailyAssess/query', { assessDate })
const month = () => get('C1001', 'GET /MonthlyAssess/query', { assessDate: '2026-12' })
/**
 * Sends the month as a page would: the sum as the score, and in knownScore what was stored when it
 * was read, empty if nothing was. Rows without an id have no scores to confirm. A score that
 * differs from the sum is refused without a description, so extra brings one along.
 */
const confirm = async (extra = 0) =>
  call(
    'C1001',
    'PUT /MonthlyAssess/checkUpdate',
    (await month())
      .filter(({ id }) => id)
      .map(({ id, assessDate, sumScore, actualScore }) => ({
        ...{ id, assessDate, description: extra ? '补12月31日得分' : '' },
        ...{ actualScore: sumScore! + extra, knownScore: String(actualScore ?? '') },
      })),
  )

test('a task that was closed on its day before anything was reported is no work', async () => {
  const assessDate = lastDay
  // He must have work and no score yet, so that he counts among those who wait.
  const [first] = (await rows(assessDate)).filter(({ taskStatus, score }) => taskStatus && score === null)
  const before = await get('C1001', 'GET /DailyAssess/dailyAssessNum', { assessDate })
  const tasks = await get('C1001', 'GET /DailyTask/query', {
    ...{ beginTime: assessDate, endTime: `${assessDate} 23:59:59` },
    directorId: first!.membersId,
  })
  // Makes sure that the tasks changed below are exactly those that his row counts.
  expect(tasks).toHaveLength(first!.taskNum)
  // Takes back what was reported, so that closing the tasks afterwards happens with nothing done.
  const reopen = client.prepare('update daily_task set status = 1, completed_num = null where id = ?')
  for (const { id } of tasks) reopen.run([id])
  for (const { id } of tasks) await get('C1001', 'POST /DailyTask/updateType', { planId: id, planStatus: 5 })

  const row = (await rows(assessDate)).find(({ membersId }) => membersId === first!.membersId)!
  expect([row.taskStatus, row.taskNum]).toEqual([false, 0])
  const day = { membersId: row.membersId, assessDate }
  // An empty list of tasks leaves the answer altogether, it does not come as [].
  expect((await get('C1001', 'GET /DailyAssess/dailyAssessDetail', day)).dailyTask).toBeUndefined()
  const counts = await get('C1001', 'GET /DailyAssess/dailyAssessNum', { assessDate })
  expect(counts.noDailyPerson).toBe(before.noDailyPerson - 1)
})

// Four days without scores, 28 to 31 December, are opened first. Confirming the month must close
// them even though nobody was scored.
test('once a month is confirmed its days wait no more, and what was missing is given with the month', async () => {
  client.exec("delete from daily_score where assess_date >= '2026-12-28'")
  moveTo('2027-01-01T08:00')
  // Dates are compared as text: '2026-12-31' sorts before '2027'.
  const december = (await open()).filter(([day]) => day! >= '2026-12-01' && day! < '2027')
  expect(december.slice(-5)).toEqual([
    [lastDay, 0],
    ...['2026-12-30', '2026-12-29', '2026-12-28'].map(day => [day, 0]),
    ['2026-12-01', 1],
  ])
  const missing = (await rows()).find(({ taskStatus, score }) => taskStatus && score === null)!

  expect((await confirm()).code).toBe(0)
  expect((await open()).filter(([day]) => day! >= '2026-12' && day! < '2027')).toEqual([])
  // The month is locked now, so the score of a single day is refused with code 1.
  expect((await call('C1001', 'POST /DailyAssess/addAndSave', [{ ...missing, score: 100 }])).code).toBe(1)

  // The month itself can be confirmed again. The 100 goes to its actual score only, and the sum of
  // the days stays as it was.
  expect((await confirm(100)).code).toBe(0)
  const row = (await month()).find(({ membersId }) => membersId === missing.membersId)!
  expect(row.actualScore).toBe(row.sumScore! + 100)
})

test('open days stand above their month, and whoever confirms it knows first which of them it locks', async () => {
  moveTo('2027-01-01T08:00')
  // Without its confirmation December is open again, with the days that were never scored.
  client.exec("delete from monthly_score where month = '2026-12'")
  const above = (await open()).findIndex(([date]) => date === lastDay)
  // findIndex gives -1 for a missing day, and the comparison below would then pass for nothing.
  expect(above).toBeGreaterThanOrEqual(0)
  expect((await open()).findIndex(([date]) => date === '2026-12-01')).toBeGreaterThan(above)

  const isConfirmed = async () => (await month()).some(({ actualScore }) => actualScore !== null)
  // An empty list is not the same as none: with openDays left out the server does not ask at all,
  // with [] each open day is news to it.
  let known: Record<string, string[]> = {}
  // Confirms like a page that remembers the refusal: the open days come back by id and go along
  // with the next attempt.
  const send = async () => {
    const sent = (await month())
      .filter(({ id }) => id)
      .map(({ id, assessDate, sumScore }) => ({
        ...{ id, assessDate, actualScore: sumScore, openDays: known[id] ?? [] },
      }))
    const { data, msg } = await call('C1001', 'PUT /MonthlyAssess/checkUpdate', sent)
    known = (data as unknown as typeof known) ?? {}
    return msg
  }
  const missing = (await rows()).find(({ taskStatus, score }) => taskStatus && score === null)!
  expect(await send()).toMatch(new RegExp(`\\n12月31日：.*${missing.membersName}`))
  // The check for open days comes after the loop that stores the months, so this shows that a
  // refusal takes the stored rows back.
  expect(await isConfirmed()).toBe(false)

  // He is scored meanwhile, and the day of somebody else opens.
  await get('C1001', 'POST /DailyAssess/addAndSave', [{ ...missing, score: 90 }])
  const { membersId, membersName } = (await month()).find(row => row.id && row.membersId !== missing.membersId)!
  const other = '2026-12-20'
  client.prepare('delete from daily_score where assess_date = ? and members_id = ?').run([other, membersId])
  // Moves his earlier tasks to 20 December with something completed. Together with the deleted
  // score this makes a day that the first refusal did not name.
  client
    .prepare('update daily_task set daily_time = ?, completed_num = 1 where director_id = ? and daily_time < ?')
    .run([other, membersId, lastDay])
  const msg = await send()
  expect(msg).toContain(`12月20日：${membersName}`)
  // The message names all open days of those sent, known or not, so 31 December is missing because
  // the score was stored.
  expect(msg).not.toContain('12月31日')
  // The third attempt knows 20 December too and goes through. The array is evaluated from left to
  // right, so the month is read after it was sent.
  expect([await send(), await isConfirmed()]).toEqual(['', true])
})

test('a month waits until it has been confirmed, however long that takes', async () => {
  const isOpen = async (day: string) => (await open()).some(([date]) => date === day)
  expect([await isOpen('2026-10-01'), await isOpen('2026-11-01')]).toEqual([false, true])
  client.exec("delete from monthly_score where month = '2026-10'")
  expect(await isOpen('2026-10-01')).toBe(true)
})

// One person is disabled and one moved to another team. November must read as before and still be
// confirmed by its old leader, while January no longer has the one who moved.
test('a month keeps who was in the team at its end, and who has left since can still be confirmed', async () => {
  const november = () => get('C1001', 'GET /MonthlyAssess/query', { assessDate: '2026-11' })
  const before = await november()
  // Both need scores in November and no confirmation yet, or there would be nothing left to
  // confirm.
  const [leaver, mover] = before.filter(({ id, actualScore }) => id && actualScore === null)
  client.prepare('update user set is_disabled = 1 where id = ?').run(leaver!.membersId)
  client.prepare("update user set org_id = 'team-1-2' where id = ?").run(mover!.membersId)
  expect(await november()).toEqual(before)

  const days = { membersId: mover!.membersId, beginAssessDate: '2026-11-01', endAssessDate: '2026-11-30' }
  expect((await get('C1001', 'GET /DailyAssess/queryFromApp', days)).length).toBeGreaterThan(0)
  const isOpen = async () => (await open()).some(([day]) => day === '2026-11-01')
  expect(await isOpen()).toBe(true)
  // Months already confirmed keep their score, the others get their sum, which needs no
  // description.
  const rows = before.filter(({ id }) => id).map(row => ({ ...row, actualScore: row.actualScore ?? row.sumScore }))
  // The leader of another team is refused, because the person was not in his team in November.
  expect(await call('C1002', 'PUT /MonthlyAssess/checkUpdate', [rows[0]!])).toMatchObject({ code: 1 })
  expect(await call('C1001', 'PUT /MonthlyAssess/checkUpdate', rows)).toMatchObject({ code: 0 })
  expect(await isOpen()).toBe(false)
  // The month that has begun is that of those who are there now.
  const now = await get('C1001', 'GET /MonthlyAssess/query', { assessDate: '2027-01' })
  expect(now.map(({ membersId }) => membersId)).not.toContain(mover!.membersId)
})
