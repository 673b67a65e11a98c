import type { Ranked } from '../../../contract/learning/records'

interface Team {
  orgId: string
  teamName: string
  avgDuration: number
  users: Ranked[]
}

/** The people of a ranking by their teams, in its order, with the average of each: over everybody in it. */
export function teamsOf(rows: Ranked[], heads: Record<string, number>): Team[] {
  const teams = new Map<string, Ranked[]>()
  for (const row of rows) teams.set(row.orgId, [...(teams.get(row.orgId) ?? []), row])
  return [...teams].map(([orgId, users]) => {
    const total = users.reduce((sum, { totalStudyDuration }) => sum + totalStudyDuration, 0)
    return { orgId, teamName: users[0]!.teamName, users, avgDuration: heads[orgId] ? total / heads[orgId] : 0 }
  })
}

/** Each team weighs the same, whatever its size. */
export const averageOfTeams = (teams: Team[]): number =>
  teams.reduce((sum, { avgDuration }) => sum + avgDuration, 0) / (teams.length || 1)
