import { endpoint } from '../core/endpoint'
import { Code, Id, Instant, Some, Text, Type } from '../core/schema'

const Handover = Type.Object({
  id: Id,
  /** 0: waits for the next director. 1: confirmed. */
  taskStatus: Code,
  nextShiftDirectorId: Id,
  createdByName: Text,
  planName: Text,
  nextShiftClass: Text,
  createdTime: Instant,
})

export const handover = {
  /** Handovers from or to a team. */
  'GET /TaskHandover/queryMin': endpoint(
    Some({
      orgId: Id,
      taskStatus: Code,
      blurry: Text,
      nextShiftDirectorId: Id,
      createdBy: Id,
    }),
    Type.Array(Handover),
  ),
}
