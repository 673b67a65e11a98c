import { and, eq, notExists } from 'drizzle-orm'
import { db } from '../../core/database'
import { successorIn } from '../directory/service'
import { users } from '../directory/tables'
import { handovers } from './tables'

/** Only the next director confirms a handover. Once he has left the next team, others of it do. */
export function passOnHandovers(): void {
  const director = and(
    eq(users.id, handovers.nextShiftDirectorId),
    eq(users.orgId, handovers.nextShiftTeamId),
    eq(users.isDisabled, 0),
  )
  const isWaiting = and(eq(handovers.taskStatus, 0), notExists(db.select({ id: users.id }).from(users).where(director)))
  const left = db.select({ id: handovers.id, teamId: handovers.nextShiftTeamId }).from(handovers).where(isWaiting).all()
  for (const { id, teamId } of left) {
    const successor = successorIn(teamId)
    if (successor) db.update(handovers).set({ nextShiftDirectorId: successor.id }).where(eq(handovers.id, id)).run()
  }
}
