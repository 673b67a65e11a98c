import { usersById } from '../directory/service'
import { canGoOn, type SubTask } from './records'

/** Who can be given work of a team: those who belong to it. */
export function staffOf(rows: SubTask[]): (row: SubTask, userId: string) => boolean {
  const people = usersById(rows.flatMap(({ directorId, memberIds }) => [directorId, ...memberIds]))
  return ({ orgId }, userId) => people.get(userId)?.orgId === orgId && !people.get(userId)!.isDisabled
}

/** Whoever has left the team no longer helps with work that goes on. */
export function withoutLeavers(rows: SubTask[]): SubTask[] {
  const isStaff = staffOf(rows)
  return rows.map(row =>
    canGoOn(row) ? { ...row, memberIds: row.memberIds.filter(userId => isStaff(row, userId)) } : row,
  )
}
