// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { answers, seen, show, startPlaces, tap, write } from '../../components/testing'
import { fire, stack } from '../../platform/stack'
import { settled, soon, top } from '../../testing'
import DeviceChoice from './DeviceChoice.vue'

/**
 * All share one name, so only the code tells them apart.
 */
const devices = (...ids: string[]) => ids.map(id => ({ id, deviceCode: id, deviceName: '水泵', specsModel: '' }))
/**
 * Cuts each text to two characters, 'P2 水泵' to 'P2', so the ids in these tests must be two
 * characters long.
 */
const atHand = () =>
  [...top().querySelectorAll('section [role=radio]')].map(({ textContent }) => textContent!.trim().slice(0, 2))

beforeAll(() => startPlaces())

test('a device from the list of all stays chosen, whatever is searched for and whenever those at hand arrive', async () => {
  const all = devices('P1', 'P2', 'P3')
  // The devices at hand are refused at first, so the choice can come only from the full list.
  Object.assign(answers, {
    '/DeviceReplace/selector': { refusal: { code: 1, msg: '', data: null } },
    '/Device/query': ({ blurry = '' }) => all.filter(({ id }) => id.includes(blurry)),
    '/DeviceCategory/query': [],
  })
  const { props } = await show(DeviceChoice, { modelValue: '' })
  await tap('更多设备')
  await soon(() => expect(seen(document.body)).toContain('P3'))
  top().querySelectorAll<HTMLElement>('[role=dialog] [role=radio]')[2]!.click()
  await write('P1')
  await tap('搜索')
  // Waits until the search has removed P3 from view; submitting earlier would not show that the
  // choice outlives the search.
  await soon(() => expect(seen(document.body)).not.toContain('P3'))
  await tap('提交')
  expect([props.modelValue, ...atHand()]).toEqual(['P3', 'P3'])

  answers['/DeviceReplace/selector'] = all
  fire(stack.at(-1), 'retry')
  await settled()
  // P3 keeps its place in front and is not repeated, though the late answer contains it too.
  expect([props.modelValue, ...atHand()]).toEqual(['P3', 'P3', 'P1', 'P2'])
})

test('a device stays chosen, whatever is loaded later, and goes only with the device itself', async () => {
  answers['/DeviceReplace/selector'] = devices('P1', 'P2', 'P3', 'P4')
  const { props } = await show(DeviceChoice, { modelValue: '' })
  expect(props.modelValue).toBe('P1')
  await tap('P2 水泵')
  // Swaps the answer, then fires both events in turn; the result is read after the second has
  // settled.
  const load = async (...ids: string[]) => {
    answers['/DeviceReplace/selector'] = devices(...ids)
    for (const way of ['refused', 'reload'] as const) {
      fire(stack.at(-1), way)
      await settled()
    }
    return [props.modelValue, ...atHand()]
  }
  // The order on screen stays, although the answer comes reversed.
  expect(await load('P4', 'P3', 'P2', 'P1')).toEqual(['P2', 'P1', 'P2', 'P3', 'P4'])
  // P3 is missing from the answer and leaves; P5 fills the fourth place, and P6 to P8 find none.
  expect(await load('P5', 'P6', 'P7', 'P8', 'P4', 'P2', 'P1')).toEqual(['P2', 'P1', 'P2', 'P4', 'P5'])
  // Without P2 the choice becomes empty; P1 does not step in, as it did at the start.
  expect(await load('P4', 'P1')).toEqual(['', 'P1', 'P4'])
  // P2 returns at the end of the list, but is not chosen again.
  expect(await load('P2', 'P4', 'P1')).toEqual(['', 'P1', 'P4', 'P2'])
})
