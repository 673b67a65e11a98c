/*
 * Checks the average study time of each team and the average across teams, on a few hand-made
 * rows.
 */
import { expect, test } from 'vitest'
import { averageOfTeams, teamsOf } from './teamAverages'

const row = (orgId: string, totalStudyDuration: number) => ({
  orgId,
  totalStudyDuration,
  teamName: `${orgId} team`,
  jobNumber: '',
  name: '',
  zxDuration: 0,
  bxDuration: 0,
})

test('a team counts all its people, and all teams weigh the same', () => {
  // Team a: (30 + 10) / 4 heads = 10, though only two rows exist. Team c has no head count, so 0.
  const teams = teamsOf([row('b', 60), row('a', 30), row('a', 10), row('b', 0), row('c', 9)], { a: 4, b: 2 })
  expect(teams.map(({ orgId, avgDuration, users }) => [orgId, avgDuration, users.length])).toEqual([
    ['b', 30, 2],
    ['a', 10, 2],
    ['c', 0, 1],
  ])
  expect(averageOfTeams(teams.slice(0, 2))).toBe(20)
  expect(averageOfTeams([])).toBe(0)
})
