// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { buttonsIn, offerPeople, startWholeApp, tap } from '../../../tests/wholeApp'
import { open as choose } from '../../platform/navigator'
import { soon } from '../../testing'

beforeAll(() => {
  startWholeApp()
  offerPeople()
})
const page = '/pagesC/vpagesA/common/suser'

test.each([
  [['80'], ['王'], ['王']],
  [['80'], ['李'], []],
  [['left'], [], undefined],
])('of those who were chosen before (%j), after taps at %j, %j are answered', async (checked, taps, names) => {
  const answer = choose<{ name: string }[]>(page, {}, { checked })
  await soon(() => expect(buttonsIn().join()).toContain('K1'))
  await tap(...taps.map(name => (name === '李' ? 'K0' : 'K1')), '确认')
  expect((await answer)?.map(({ name }) => name)).toEqual(names)
})
