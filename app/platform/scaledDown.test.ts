/*
 * Checks the size worked out for a longest side of 1920, from ordinary photos to extreme shapes.
 */
import { expect, test } from 'vitest'
import { sizeToSend } from './scaledDown'

// The long screenshot shrinks by 1080/1440 = 0.75; 1920/18000 would leave it 154 pixels wide.
test.each([
  ['a photo', 4000, 3000, { width: 1920, height: 1440 }],
  ['an upright one', 3000, 4000, { width: 1440, height: 1920 }],
  ['a long screenshot', 1440, 18000, { width: 1080, height: 13500 }],
  ['one that no phone can draw', 1080, 50000, { width: 588, height: 27217 }],
  ['a strip', 9000, 20, undefined],
  ['one that is small enough', 1920, 1080, undefined],
])('%s', (_name, width, height, size) => expect(sizeToSend(width, height, 1920)).toEqual(size))
