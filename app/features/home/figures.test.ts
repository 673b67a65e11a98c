// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { figures } from './figures'

/**
 * Stands in for `fetch` at every address, so `load` still runs through the real request code.
 */
const answerWith = (data: unknown) => vi.stubGlobal('fetch', async () => Response.json({ code: 0, msg: '', data }))

// Both roles get the same answer and differ in the total they read: `allNum` is 10, `teamAllNum`
// is 30.
test.each([
  [Role.leader, { value: 7, of: 10 }],
  [Role.district, { value: 7, of: 30 }],
])('role %i reads how many of its people are at work', async (role, expected) => {
  answerWith({ dutyNum: 7, allNum: 10, teamAllNum: 30 })
  const shown = figures[role].find(({ label }) => label === '今日出勤')!
  expect((await shown.load()).data).toEqual(expected)
})
