// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import type { CheckItem } from '../../../contract/devices/endpoints'
import LookCard from './LookCard.vue'

// The first tap must turn null into 0, not into 1; from then on taps swing between the two.
test('whoever taps at what nobody has looked at finds it normal first', async () => {
  const unseen = { checkBody: '油位', isNormal: null, checkResult: '', imgList: [], isHandle: 0 }
  const item = shallowRef(unseen as unknown as CheckItem)
  const root = document.body.appendChild(document.createElement('div'))
  // This wrapper plays the parent: each update replaces `item`, which renders the card again.
  createApp(() =>
    h(LookCard, { modelValue: item.value, number: 1, 'onUpdate:modelValue': (now: CheckItem) => (item.value = now) }),
  ).mount(root)
  const found = []
  for (let tap = 0; tap < 3; tap++) {
    root.querySelector<HTMLElement>('[role=switch]')!.click()
    // The next tap must meet a card that already has the new value.
    await nextTick()
    found.push(item.value.isNormal)
  }
  expect(found).toEqual([0, 1, 0])
})
