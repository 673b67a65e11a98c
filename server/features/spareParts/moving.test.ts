/*
 * Checks that monthly amounts follow the team that had a device on the day of the replacement, not
 * the team it has now. The test registers parts, moves the clock and the device, and compares the
 * amounts seen by three users after each step. The steps build on each other and share one device,
 * so their order matters.
 */
import { expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'

// Date alone is faked, so real timers keep running for the server. The evening of the last day of
// the year puts the next step into another month and year.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T18:00:00+08:00') })
const { get } = await testServer()
const deviceId = 'device-1-4'

const fit = (who: string, replaceTime: string, price: number) =>
  get(who, 'POST /DeviceReplace/add', {
    ...{ deviceId, replaceTime, personType: '本单位人员', replaceUserId: `user-${who}` },
    deviceReplaceGoods: [{ id: '', name: '密封圈', price, replaceNum: 1 }],
  })
/** What the machine has cost somebody's unit in a month, and the parts behind it. */
async function costs(who: string, month: string) {
  const { content } = await get(who, 'GET /DeviceReplace/pageSummaryQuery', { mouth: `${month}-01`, size: 1000 })
  // The underscore belongs to the prefix, since device-1-4 alone would also match an id such as
  // device-1-40.
  const row = content.find(({ replacsIds }) => replacsIds.startsWith(`${deviceId}_`))
  if (!row) return []
  // Runs the export for the same id, also for people whose team no longer has the device; its
  // content is not compared.
  await get(who, 'GET /DeviceReplace/SummaryIdexportPdf', { replacsIds: row.replacsIds })
  const parts = await get(who, 'GET /DeviceReplace/pageSummaryId', { replacsIds: row.replacsIds })
  return [row.moeny, ...parts.content.map(({ price }) => price)]
}
const moveMachine = (district: string, team: string) =>
  client.exec(`UPDATE device SET org_id = '${district}', team_id = '${team}' WHERE id = '${deviceId}'`)

test('what was fitted stays with the team that had the machine on that day, wherever it goes', async () => {
  // Earlier replacements of the device would add to the sums, so they go first.
  client.exec(`DELETE FROM replacement WHERE device_id = '${deviceId}'`)
  await fit('A1001', '2026-12-30', 300)
  moveTo('2027-01-01T08:10')
  await get('C1001', 'GET /Banner/query')
  moveMachine('district-1', 'team-1-2')
  // Entered late, for a day on which it was still with the old team.
  await fit('A1001', '2026-12-31', 6)
  await fit('C1002', '2027-01-01', 20)
  const all = async () => [
    [await costs('C1001', '2026-12'), await costs('C1002', '2026-12'), await costs('B1001', '2026-12')],
    [await costs('C1001', '2027-01'), await costs('C1002', '2027-01'), await costs('B1001', '2027-01')],
  ]
  // The sum comes first and the prices behind it follow: 300 + 6 = 306.
  const december = [306, 300, 6]
  // The outer rows are December and January, the inner ones C1001, C1002 and B1001. Each of the
  // first two sees just the month in which the device was with his team, while B1001 sees both.
  const expected = [
    [december, [], december],
    [[], [20, 20], [20, 20]],
  ]
  expect(await all()).toEqual(expected)

  // To another district, on a day on which the team has still fitted something.
  moveMachine('district-2', 'team-2-1')
  expect(await all()).toEqual(expected)
  moveTo('2027-01-02T08:10')
  expect(await all()).toEqual(expected)
  expect(await get('C1002', 'GET /Device/find', { id: deviceId })).toMatchObject({ teamId: 'team-2-1' })
})
