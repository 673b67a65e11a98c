/*
 * Checks how people are sorted into districts and teams, and how they are searched.
 */
import { expect, test } from 'vitest'
import { districtsOf, found } from './units'

/**
 * `orgNames` holds the district, then the team after a comma; the short names have a dash there.
 */
const person = (id: string, orgId: string, orgNames: string) => ({
  id,
  orgId,
  orgNames,
  name: `name ${id}`,
  jobNumber: `A${id}`,
  orgName: orgNames.split(',').at(-1)!,
  orgShortNames: orgNames.replace(',', '-'),
})
/**
 * Two districts have a team called 一班, told apart by `orgId`.
 */
const people = [
  person('1', 'd1', '综采'),
  person('2', 't1', '综采,一班'),
  person('3', 't2', '综采,二班'),
  person('4', 't1', '综采,一班'),
  person('5', 't3', '掘进,一班'),
]

test('each district has its own teams, and its own people apart', () => {
  const shape = districtsOf(people, 'd1').map(({ label, teams, staff }) => [
    label,
    teams.map(({ label, users }) => [label, users.map(({ id }) => id)]),
    staff.map(({ id }) => id),
  ])
  expect(shape).toEqual([
    [
      '综采',
      [
        ['一班', ['2', '4']],
        ['二班', ['3']],
      ],
      ['1'],
    ],
    ['掘进', [['一班', ['5']]], []],
  ])
  // Without a unit to set apart, nobody is staff, and person 1 stands in a team instead.
  expect(districtsOf(people)[0]!.staff).toEqual([])
})

test('people are found by name or job number', () => {
  expect(found(people, 'A3').map(({ id }) => id)).toEqual(['3'])
  expect(found(people, 'name 5').map(({ id }) => id)).toEqual(['5'])
})
