// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { buttonsIn, offerPeople, open, startWholeApp, tap } from '../../../tests/wholeApp'
import { open as choose } from '../../platform/navigator'
import { soon } from '../../testing'

beforeAll(() => {
  startWholeApp()
  offerPeople()
})
const page = '/pagesC/vpagesA/common/suser'

// One person is left out by excludeId and another by excludeIds, so K1王 is the one name between
// the two bar buttons.
test('nobody is offered who has to be somebody else', async () => {
  await open(page, {}, { excludeId: '80', excludeIds: ['82'] })
  expect(buttonsIn()).toEqual(['返回', 'K1王', '确认'])
})

// Tapping 王 answers 王 alone. Tapping 李 leaves an empty list, which differs from undefined, the
// answer when 'left' was chosen before and nobody is tapped.
test.each([
  [['80'], ['王'], ['王']],
  [['80'], ['李'], []],
  [['left'], [], undefined],
])('of those who were chosen before (%j), after taps at %j, %j are answered', async (checked, taps, names) => {
  // The promise is kept here and awaited last, because the taps below are what settles it.
  const answer = choose<{ name: string }[]>(page, {}, { checked })
  await soon(() => expect(buttonsIn().join()).toContain('K1'))
  await tap(...taps.map(name => (name === '李' ? 'K0' : 'K1')), '确认')
  expect((await answer)?.map(({ name }) => name)).toEqual(names)
})
