/*
 * Checks which kinds the menu offers for a role and list, and that a reported issue is matched to
 * its kind through its task type.
 */
import { expect, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { isOf, kindsOf } from './kinds'
import { Scope, type Todo } from './todos'

const { waiting, started, done } = Scope

test.each([
  [Role.member, waiting, true],
  [Role.member, started, false],
  [Role.leader, started, true],
  [Role.leader, done, false],
])('for role %i list %i offers learning: %s', (role, scope, isOffered) => {
  expect(kindsOf(role, scope).some(({ value }) => value === 'study')).toBe(isOffered)
})

// Task type 4 must match `quality` alone, although all four issue kinds share the tag
// `problemSolve`.
test('a district finds what it has reported under its kind', () => {
  const reported = { localType: 'problemSolve', taskType: 4 } as unknown as Todo
  expect(
    kindsOf(Role.district)
      .filter(kind => isOf(kind, reported))
      .map(({ value }) => value),
  ).toEqual(['quality'])
})
