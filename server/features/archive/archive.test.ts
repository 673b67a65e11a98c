/*
 * Checks the device queries through the endpoints of a test server: which devices a unit, a type
 * or a state selects, that the free-text search reaches the name of whoever looks after a device,
 * and whose devices a page holds.
 */
import { expect, test } from 'vitest'
import { testServer } from '../../testing'

const { get } = await testServer()
const count = async (who: string, query: object) => (await get(who, 'GET /Device/query', query)).length

test('devices are found by unit, by state and by who looks after them, within the district', async () => {
  expect(await count('C1001', { teamId: 'team-1-1' })).toBe(6)
  expect(await count('C1001', { orgId: '' })).toBe(18)
  expect(await count('C1001', { orgId: '', type: 1 })).toBe(6)
  // unitsOf drops what lies outside the asker's district, so a foreign unit gives an empty list,
  // not an error.
  expect(await count('C1001', { orgId: 'district-2' })).toBe(0)

  const [device] = await get('C1001', 'GET /Device/query', { teamId: 'team-1-1', deviceStatus: 0 })
  expect(device).toMatchObject({ deviceStatus: 0, deviceCategory: { categoryName: expect.any(String) } })
  const found = await get('C1001', 'GET /Device/query', { blurry: device!.liableName })
  expect(new Set(found.map(({ liableName }) => liableName))).toEqual(new Set([device!.liableName]))

  // Another person is named here, yet the names must be the asker's own: the handler filters by
  // me.id.
  const own = await get('A1001', 'GET /Device/pageQuery', { liableId: 'user-C1001' })
  expect(own.content.length).toBeGreaterThan(0)
  const { name } = await get('A1001', 'GET /User/findById', { id: 'user-A1001' })
  expect(own.content.every(({ liableName }) => liableName === name)).toBe(true)
})
