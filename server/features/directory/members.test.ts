/*
 * Checks that the history of team changes kept by the database triggers gives the right team for
 * past days and periods. Each step moves the clock, sends a request and then writes to the user
 * table directly, as an outside tool would. The tests share one database and one clock, so they
 * have to run in order: later ones build on the stays and the day left by earlier ones.
 */
import { expect, test, vi } from 'vitest'

// The clock is set before the server modules load, which is why they are imported dynamically
// below: static imports would run first.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-09T08:00:00+08:00') })
const { moveTo, testServer } = await import('../../testing')
const { client } = await import('../../core/database')
const { findUser, membersOf, readable } = await import('./service')
const { get } = await testServer()

const [A, B] = ['team-1-1', 'team-1-2']
/** On a morning at the mine, somebody changes what the database says of a person. */
async function change(day: string, set: string, who = 'A1005') {
  moveTo(`2027-03-${day}T07:00`)
  await get('C1001', 'GET /Org/findById', { id: A })
  client.exec(`UPDATE user SET ${set} WHERE id = 'user-${who}'`)
}
const signIn = (orgId: string, day: string, who = 'A1005') =>
  client.exec(`INSERT OR REPLACE INTO attendance (id, user_id, org_id, date, attendance_id, created_time)
    VALUES ('${who}${day}', 'user-${who}', '${orgId}', '2027-03-${day}', '', '')`)
const teamOn = (first: string, last = first, who = 'A1005') =>
  membersOf([A, B], `2027-03-${first}`, `2027-03-${last}`).find(({ id }) => id === `user-${who}`)?.orgId

test('somebody belonged on each day to one team, however often he has moved', async () => {
  await change('10', `org_id = '${B}'`)
  await change('12', `org_id = '${A}'`)
  // There and back within a morning, and on the next day after he has signed in.
  await change('13', `org_id = '${B}'`)
  // Adds no stay: he would leave B with the 12th as last day, and a stay up to the 12th is already
  // noted.
  await change('13', `org_id = '${A}'`)
  // Having signed in, he counts for A through the 14th although he moves that morning, so B gets
  // no day at all.
  signIn(A, '14')
  await change('14', `org_id = '${B}'`)
  await change('15', `org_id = '${A}'`)
  await change('16', 'is_disabled = 1')
  await change('18', `is_disabled = 0, org_id = '${B}'`)
  const days = ['09', '10', '11', '12', '13', '14', '15', '16', '17', '18', '31']
  expect(days.map(day => teamOn(day))).toEqual([A, B, B, A, A, A, A, undefined, undefined, B, B])
  const inB = days.filter(day => membersOf([B], `2027-03-${day}`).some(({ id }) => id === 'user-A1005'))
  expect(inB).toEqual(['10', '11', '18', '31'])
  // The units are given in reverse to show that order comes from the job number.
  const inOrder = membersOf([B, A], '2027-03-10').map(({ jobNumber }) => jobNumber)
  expect(inOrder).toEqual([...inOrder].sort())
  // A period belongs to where he was last.
  expect([teamOn('01', '11'), teamOn('01', '17'), teamOn('16', '17'), teamOn('01', '31')]).toEqual([B, A, undefined, B])
})

test('his days are read by those with whom he is now, and by those with whom he was then', () => {
  const days = ['09', '10', '17', '31']
  const readBy = (who: string) =>
    days.filter(day => readable({ ...findUser(`user-${who}`)! }, 'user-A1005', `2027-03-${day}`))
  // By now he is in B. C1001 may read only the 9th, when he was still in A.
  expect([readBy('C1002'), readBy('C1001'), readBy('B1001'), readBy('C1003')]).toEqual([days, ['09'], days, []])
})

test('whoever comes was not there before, and whoever signed in today stays in its figures', async () => {
  const columns = 'name, job_number, password, role, org_id'
  client.exec(`INSERT INTO user (id, ${columns}) SELECT 'user-A9', ${columns} FROM user WHERE id = 'user-A1001'`)
  expect([teamOn('17', '17', 'A9'), teamOn('18', '18', 'A9')]).toEqual([undefined, A])
  // Without this sign-in his stay in A would end on the 17th, and the 18th would lose him.
  signIn(A, '18', 'A9')
  await change('18', 'is_disabled = 1', 'A9')
  expect([teamOn('17', '17', 'A9'), teamOn('18', '18', 'A9'), teamOn('19', '19', 'A9')]).toEqual([
    undefined,
    A,
    undefined,
  ])
})

test('it makes no difference how a tool writes the row', async () => {
  const columns = 'id, name, job_number, password, role, org_id'
  const row = (team: string) =>
    `SELECT id, name, job_number, password, role, '${team}' FROM user WHERE id = 'user-A1005'`
  // Sets neither team nor account state, so no stay is written; it only brings the new day.
  await change('20', `name = name`)
  client.exec(`INSERT OR REPLACE INTO user (${columns}) ${row(A)}`)
  await change('21', `name = name`)
  // Both triggers fire here, but the second finds the stay up to the 20th already there and adds
  // nothing.
  client.exec(`INSERT INTO user (${columns}) ${row(B)} ON CONFLICT (id) DO UPDATE SET org_id = excluded.org_id`)
  expect(['19', '20', '21'].map(day => teamOn(day))).toEqual([B, A, B])
})
