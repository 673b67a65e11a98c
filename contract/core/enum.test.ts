/*
 * Checks what an enum yields at run time as well as the types that the compiler infers from it.
 */
import { expect, expectTypeOf, test } from 'vitest'
import { toMap, type CodeOf } from './enum'
import { RectifyWayState } from './recordModel'
import { SubTaskStatus, TaskStatus } from './taskModel'

test('choices stand in the order of the members, labels in that of the codes', () => {
  expect(RectifyWayState.toMap()).toEqual([
    { value: 2, label: '内部整改' },
    { value: 1, label: '外部整改' },
  ])
  // Entries are compared because `toEqual` ignores the order of keys in an object.
  expect(Object.entries(RectifyWayState.toDictMap())).toEqual([
    ['1', '外部整改'],
    ['2', '内部整改'],
  ])
})

// These expectations bite only when types are checked; at run time `expectTypeOf` does nothing.
test('codes are known to the compiler', () => {
  expectTypeOf(TaskStatus.NOT_STARTED.value).toEqualTypeOf<0>()
  expectTypeOf<CodeOf<typeof SubTaskStatus>>().toEqualTypeOf<0 | 1 | 2 | 4 | 5>()
})

test('labels come from any two fields', () => {
  expect(
    toMap(
      [
        { id: 'p1', planName: '掘进' },
        { id: 'p2', planName: null },
      ],
      'id',
      'planName',
    ),
  ).toEqual({ p1: '掘进', p2: '' })
})
