/*
 * Checks what likelyHandover proposes at given times, against a schedule small enough to follow by
 * hand. The clock is set before the server loads, the schedules are replaced by turns, and each
 * case then moves the clock within one day and asks findLikely. Handovers written by handedTo stay
 * for the cases after it.
 */
import { expect, test, vi } from 'vitest'

// Static imports are hoisted above this call, so what depends on the clock is imported dynamically
// after it. Faking Date alone leaves real timers running.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T06:00:00+08:00') })
const { client } = await import('../../core/database')
const { moveTo, testServer } = await import('../../testing')
const { get } = await testServer()

/**
 * 晚班 ends at an earlier hour than it begins, that is, on the next day.
 */
const times = { 早班: ['08:00', '16:00'], 中班: ['16:00', '24:00'], 晚班: ['20:00', '08:00'], 白班: ['08:00', '20:00'] }
const turns: [team: string, date: string, shift: keyof typeof times, people: string[]][] = [
  ['team-1-2', '2026-11-17', '晚班', ['C1002', 'A1011']],
  ['team-1-1', '2026-11-18', '早班', ['C1001', 'A1002']],
  ['team-1-1', '2026-11-18', '中班', ['A1001']],
  ['team-1-3', '2026-11-18', '中班', ['A1020', 'A1021']],
  ['team-1-2', '2026-11-18', '白班', ['A1012']],
  ['team-1-2', '2026-11-18', '晚班', ['C1002', 'A1011']],
]
client.exec("DELETE FROM planned_shift; DELETE FROM handover; DELETE FROM leave WHERE end_time >= '2026-11-17'")
for (const [team, date, shift, people] of turns)
  for (const who of people)
    client
      .prepare(
        `INSERT INTO planned_shift (id, scheduling_id, org_id, who_id, date, shift_type, begin_time, end_time, created_by, created_time)
         VALUES (?, '', ?, ?, ?, ?, ?, ?, '', '')`,
      )
      .run([who + date, team, `user-${who}`, date, shift, ...times[shift]])

/** C1001 has handed over to these last. */
const handedTo = (team: string, director: string) =>
  client.exec(
    `INSERT INTO handover SELECT '${team}${director}' AS id, 1, '', '', '', '', 'team-1-1', 'user-C1001', '', '', '', '${team}', 'user-${director}', '', '[]', '[]'`,
  )

// Second case: 早班 ends at 16:00. 白班 began at 08:00 but counts from 16:00, level with both 中班, so
// the rank of the teams decides and the own team comes last.
test.each<[string, who: string, time: string, own: string, next: string, before?: [string, string]]>([
  ['a night ends on the next day', 'C1002', '07:50', '2026-11-17 晚班', 'team-1-1 2026-11-18 早班 C1001'],
  ['another team before the own one', 'C1001', '15:50', '2026-11-18 早班', 'team-1-2 2026-11-18 白班 A1012'],
  ['who is at work already', 'A1001', '23:50', '2026-11-18 中班', 'team-1-2 2026-11-18 晚班 C1002'],
  ['his own shift, though another ends now', 'C1001', '23:50', '2026-11-18 早班', 'team-1-2 2026-11-18 白班 A1012'],
  [
    'who took over the last time, if he is at work',
    'C1001',
    '15:50',
    '2026-11-18 早班',
    'team-1-3 2026-11-18 中班 A1021',
    ['team-1-3', 'A1021'],
  ],
  [
    'nobody who is not at work then',
    'C1001',
    '15:50',
    '2026-11-18 早班',
    'team-1-3 2026-11-18 中班 A1020',
    ['team-1-3', 'C1003'],
  ],
])('a handover is proposed: %s', async (_, who, time, own, next, before) => {
  // The last handover is the one with the highest id, and team-1-3C1003 sorts above team-1-3A1021.
  // Cases without before have to stand first, or team-1-3 would outrank the other teams in them.
  if (before) handedTo(...before)
  moveTo(`2026-11-18T${time}`)
  const found = await get(who, 'GET /TaskHandover/findLikely')
  expect(`${found.onDutyDate} ${found.onDutyClass}`).toBe(own)
  const { nextShiftTeamId, nextShiftDate, nextShiftClass, nextShiftDirectorId } = found
  expect([nextShiftTeamId, nextShiftDate, nextShiftClass, nextShiftDirectorId.slice(5)].join(' ')).toBe(next)
})
