import { and, desc, eq, inArray, or } from 'drizzle-orm'
import type { handover } from '../../../contract/handover/endpoints'
import { db } from '../../core/database'
import { contains, equals } from '../../core/search'
import type { Handlers } from '../../core/session'
import { idsByName, namesOf } from '../directory/service'
import { handovers } from './tables'

export const handoverHandlers: Handlers<typeof handover> = {
  'GET /TaskHandover/queryMin'({ taskStatus, blurry, createdBy }, me) {
    const rows = db
      .select()
      .from(handovers)
      .where(
        and(
          // Both teams see it: the next director may belong to either.
          or(eq(handovers.onDutyTeamId, me.orgId), eq(handovers.nextShiftTeamId, me.orgId)),
          eq(createdBy ? handovers.createdBy : handovers.nextShiftDirectorId, me.id),
          equals(handovers.taskStatus, taskStatus),
          blurry?.trim()
            ? or(
                contains(blurry, handovers.planName, handovers.nextShiftClass),
                inArray(handovers.createdBy, idsByName(blurry)),
              )
            : undefined,
        ),
      )
      .orderBy(desc(handovers.id))
      .all()
    const nameOf = namesOf(rows.map(row => row.createdBy))
    return rows.map(row => ({ ...row, createdByName: nameOf(row.createdBy) }))
  },
}
