// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { choosers, type Chooser } from './choosers'

test.each([
  ['plans', 2],
  ['teamPlans', 1],
  ['memberPlans', 1],
] as const)('of a plan that has begun and one that has not, %s offers %i', async (name, offered) => {
  const plans = [0, 1].map(planStatus => ({ id: String(planStatus), planCode: '', planName: '', planStatus }))
  // Both plans come back whatever is asked, so a smaller number can only come from the chooser's
  // own filter, not from `planStatusList` in the request.
  vi.stubGlobal('fetch', async () => Response.json({ code: 0, msg: '', data: plans }))
  expect((await (choosers[name] as Chooser).load({}, '')).data).toHaveLength(offered)
})
