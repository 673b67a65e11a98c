/*
 * Checks that answers are matched to the standard by question name and that a single deviating
 * state is enough for 1.
 */
import { expect, test } from 'vitest'
import { mentalityIsNormal } from './mentality'

const standard = [
  { name: '睡眠充足', state: 0 },
  { name: '班前饮酒', state: 1 },
]

test.each([
  ['as it should be', [0, 1], 0],
  ['otherwise in one answer', [0, 0], 1],
  ['otherwise in another one', [1, 1], 1],
])("somebody's state of mind is %s", (_, [sleep, alcohol], expected) => {
  // The third question is missing from the standard, so its state 1 never counts.
  const answers = [
    { name: '睡眠充足', state: sleep! },
    { name: '班前饮酒', state: alcohol! },
    { name: '不再询问', state: 1 },
  ]
  expect(mentalityIsNormal(answers, standard)).toBe(expected)
})
