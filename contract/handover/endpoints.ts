import { acting, endpoint } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Id,
  Instant,
  Nothing,
  paged,
  Piece,
  Plus,
  Several,
  Some,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'

/** How far a task was when it was handed over; `taskStatus` is a code of `HandoverTaskStatus`. */
const HandedTask = Type.Object({
  body: Words(200),
  unit: Words(50),
  taskNum: Amount,
  completedNum: Amount,
  taskStatus: Code,
})
export type HandedTask = Static<typeof HandedTask>

const HandedTool = Type.Object({
  /** Empty for a tool that is not in the catalogue. */
  toolsId: Type.Optional(Id),
  code: Words(50),
  name: Words(200),
  specsModel: Words(200),
  unit: Words(50),
  num: Amount,
})

const HandoverForm = Type.Object({
  planId: Id,
  /** The shift that ends, of the own team. */
  onDutyDate: Day,
  onDutyClass: Words(50),
  nextShiftDate: Day,
  nextShiftClass: Words(50),
  nextShiftTeamId: Id,
  nextShiftDirectorId: Id,
  description: Words(1000),
  taskList: Type.Array(HandedTask, { maxItems: 500 }),
  toolList: Type.Array(HandedTool, { maxItems: 200 }),
})
export type HandoverForm = Static<typeof HandoverForm>

const Handover = Type.Object({
  id: Id,
  /** 0: waits for the next director. 1: confirmed. */
  taskStatus: Code,
  createdTime: Instant,
  createdBy: Id,
  createdByName: Text,
  planName: Text,
  onDutyDate: Day,
  onDutyClass: Text,
  nextShiftDate: Day,
  nextShiftClass: Text,
  nextShiftDirectorId: Id,
})

const FullHandover = Plus(Handover, {
  planId: Id,
  onDutyTeamId: Id,
  onDutyTeam: Text,
  nextShiftTeamId: Id,
  nextShiftTeam: Text,
  nextShiftDirectorName: Text,
  description: Text,
  taskList: Type.Array(HandedTask),
  toolList: Type.Array(HandedTool),
})
export type FullHandover = Static<typeof FullHandover>

const ToolsCategory = Type.Object({ id: Id, parentId: Text, label: Text })
const Tool = Type.Object({ id: Id, code: Text, name: Text, specsModel: Text, unit: Text })
export type Tool = Static<typeof Tool>

/** What a handover names, as texts: empty for what nobody can guess. */
const likely = {
  planId: Text,
  onDutyDate: Text,
  onDutyClass: Text,
  nextShiftTeamId: Text,
  nextShiftDate: Text,
  nextShiftClass: Text,
  nextShiftDirectorId: Text,
}
const LikelyHandover = Type.Object(likely)
export type LikelyHandover = Static<typeof LikelyHandover>

/** Handovers of the user: those that he made, or those that he takes over. */
const Own = Some({ createdBy: Id, nextShiftDirectorId: Id })

const OfTodos = Plus(Own, Some({ orgId: Id, taskStatus: Code, blurry: Text }).properties)

export const handover = {
  'GET /TaskHandover/queryMin': endpoint(Plus(OfTodos, Piece), Type.Array(Handover)),
  'GET /TaskHandover/countMin': endpoint(OfTodos, Code),
  'GET /TaskHandover/pageQuery': paged(Own, Handover),
  'GET /TaskHandover/findById': endpoint(Type.Object({ id: Id }), FullHandover),
  'POST /TaskHandover/add': endpoint(HandoverForm, Nothing),
  /** Confirms it. */
  'GET /TaskHandover/finish': acting(endpoint(Type.Object({ id: Id }), Nothing)),

  /** Completes what has been chosen by the schedules. */
  'GET /TaskHandover/findLikely': endpoint(Some({ ...likely, onDutyDate: Day, nextShiftDate: Day }), LikelyHandover),
  /** Who is on which shift of a team that day. */
  'GET /TaskHandover/findClassByOrgIdAndDate': endpoint(
    Type.Object({ orgId: Id, date: Day }),
    Type.Array(Type.Object({ userId: Id, shiftType: Text })),
  ),
  /** What these people work on under a plan that day. */
  'GET /TaskHandover/getSubTaskInfo': endpoint(
    Type.Object({ userIds: Several(Id), planId: Id, date: Day }),
    Type.Array(Type.Object({ taskName: Text, unit: Text, taskNum: Amount, completedNum: Amount, status: Code })),
  ),

  'GET /ToolsCategory/query': endpoint(Type.Object({}), Type.Array(ToolsCategory)),
  /** `typeId` is a category, with everything below it. */
  'GET /tools/pageQuery': paged(Some({ blurry: Text, code: Text, typeId: Id }), Tool),
}
