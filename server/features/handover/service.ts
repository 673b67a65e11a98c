import { and, eq, inArray } from 'drizzle-orm'
import { db } from '../../core/database'
import { isGone, successorIn } from '../directory/service'
import { handovers } from './tables'

/** Only the next director confirms a handover. Once he has left, his team does. */
export function passOnHandovers(): void {
  const isWaiting = and(eq(handovers.taskStatus, 0), inArray(handovers.nextShiftDirectorId, isGone))
  const left = db.select({ id: handovers.id, teamId: handovers.nextShiftTeamId }).from(handovers).where(isWaiting).all()
  for (const { id, teamId } of left) {
    const successor = successorIn(teamId)
    if (successor) db.update(handovers).set({ nextShiftDirectorId: successor.id }).where(eq(handovers.id, id)).run()
  }
}
