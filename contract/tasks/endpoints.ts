import { endpoint, replacing } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Edit,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  PickedDay,
  Plus,
  Several,
  Some,
  Text,
  Type,
  TypedAmount,
  Until,
  Words,
  type Static,
} from '../core/schema'
import { PlanChoice, typedTexts, workTexts } from '../plans/endpoints'

const ofPlan = { planId: Text, planCode: Text, planLabel: Text, planListId: Text, planListLabel: Text }

/** A team's task: its share of a plan's item, or one that its leader made. */
export const TeamTask = Type.Object({
  id: Id,
  taskName: Text,
  /** A code of `TaskType`: 0 from the district, 1 of the team's own. */
  type: Code,
  /** A code of `TaskStatus`. */
  status: Code,
  /** Empty without a plan. */
  ...ofPlan,
  beginTime: Day,
  endTime: Day,
  taskNum: Maybe(Amount),
  /** What has been confirmed as done. */
  completedNum: Amount,
  /** Percent done. */
  schedule: Amount,
  unit: Text,
  introduction: Text,
  /** The percent of it that no sub-task has taken yet. */
  weight: Amount,
  /** The quantity that no sub-task has taken yet. None where work does not add up to one. */
  surplusNum: Maybe(Amount),
  /** The quantity that sub-tasks have taken in its own unit. */
  givenNum: Amount,
  /** Its standard operations, with the ids of the catalogue. */
  operationList: Type.Array(Type.Object({ id: Id, label: Text, operationCode: Text })),
  orgId: Id,
  orgName: Text,
  jointOrgList: Type.Array(Type.Object({ orgId: Id, orgName: Text })),
  createdTime: Instant,
  createdBy: Id,
  createdByName: Text,
  finishTime: Maybe(Instant),
  ...workTexts,
})
export type TeamTask = Static<typeof TeamTask>

/** A standard operation of a task. Parents are named by their `operationId`. */
const TaskOperation = Type.Object({ id: Id, operationId: Id, parentId: Text, operationCode: Text, label: Text })

/** A member of a sub-task, under the names of sub-tasks and of people. */
const Member = Type.Object({ membersId: Id, membersName: Text, id: Id, name: Text, jobNumber: Text })

export const SubTask = Type.Object({
  id: Id,
  taskName: Text,
  /** A code of `ProcessType`: 0 a standard operation, 1 described in its own words. */
  type: Code,
  /** A code of `SubTaskStatus`. */
  status: Code,
  beginTime: Day,
  endTime: Day,
  directorId: Id,
  /** Name and job number. */
  directorName: Text,
  memberList: Type.Array(Member),
  /** The names of the members, joined by commas. */
  subTaskMembers: Text,
  taskNum: Amount,
  completedNum: Amount,
  unit: Text,
  /** Its share of the team's task in percent, and the most it could have: its own and what is still free. */
  weight: Amount,
  surplusWeight: Amount,
  teamTaskId: Id,
  teamTaskLabel: Text,
  /** Where its task came from, as `type` of the task. */
  taskSource: Code,
  ...ofPlan,
  orgId: Id,
  orgName: Text,
  /** The operation of the task that it carries out. Empty when it has its own words. */
  operationId: Text,
  operation: Some({ id: Id, operationId: Id, operationCode: Text, label: Text }),
  createdTime: Instant,
  ...workTexts,
})
export type SubTask = Static<typeof SubTask>

/** A sub-task that is not in work today. */
const WaitingTask = Plus(SubTask, {
  /** What was given out of it for another day and is neither finished nor closed. */
  openTask: Type.Optional(Type.Object({ id: Id, status: Code, dailyTime: Day })),
  /** Its director belongs to the team no more: somebody else has to be chosen. */
  hasLeft: Type.Boolean(),
})
export type WaitingTask = Static<typeof WaitingTask>

const NewTask = Type.Object({
  planId: Type.Optional(Id),
  taskName: Words(100),
  beginTime: PickedDay,
  endTime: PickedDay,
  taskNum: Type.Optional(TypedAmount),
  unit: Type.Optional(Words(50)),
  introduction: Type.Optional(Words(1000)),
  operationList: Type.Array(Type.Object({ operationId: Id }), { default: [], maxItems: 1000 }),
})
export type NewTask = Static<typeof NewTask>
const EditedTask = Edit(NewTask, { id: Id })
export type EditedTask = Static<typeof EditedTask>

const Allocation = Type.Object({
  planListId: Id,
  orgId: Id,
  jointOrgList: Type.Array(Type.Object({ orgId: Id }), { default: [] }),
  taskNum: TypedAmount,
  beginTime: PickedDay,
  endTime: PickedDay,
  introduction: Type.Optional(Words(200)),
})
export type Allocation = Static<typeof Allocation>

const SplitFields = Type.Object({
  /** All rows that are sent together belong to the task of the first. */
  teamTaskId: Type.Optional(Id),
  type: Code,
  taskName: Words(200),
  beginTime: PickedDay,
  endTime: PickedDay,
  directorId: Id,
  memberList: Type.Array(Type.Object({ membersId: Id }), { default: [] }),
  taskNum: TypedAmount,
  unit: Words(50),
  weight: TypedAmount,
  operationId: Type.Optional(Id),
  ...Some(typedTexts).properties,
})
/** One row of a split. With an id it changes that sub-task, else it makes a new one. */
const SplitRow = Edit(SplitFields, { id: Type.Optional(Id) })
export type SplitRow = Static<typeof SplitRow>
const SplitRows = Type.Array(SplitRow, { minItems: 1, maxItems: 100 })

/** Ends a task, a sub-task or a daily task: `planId` is the id of the record itself. */
export const StatusChange = Type.Object({
  planId: Id,
  planStatus: Code,
  planLabel: Type.Optional(Text),
  changeContent: Type.Optional(Text),
  remark: Type.Optional(Words(500)),
})
export type StatusChange = Static<typeof StatusChange>

const Team = Some({ orgId: Id })

export const tasks = {
  'GET /Task/pageQuery': paged(
    Some({ orgId: Id, blurry: Text, statusList: Several(Code), type: Code, beginTime: Day, endTime: Until }),
    TeamTask,
  ),
  /** What a district has given to its teams, of one item or of a whole plan. */
  'GET /Task/masterPageQuery': paged(Some({ blurry: Text, planId: Id, planListId: Id, isMaster: Code }), TeamTask),
  'GET /Task/findById': endpoint(Type.Object({ id: Id }), TeamTask),
  'GET /Task/operationTree': endpoint(
    Type.Object({ taskId: Id, blurry: Type.Optional(Text) }),
    Type.Array(TaskOperation),
  ),
  'GET /Task/countYear': endpoint(Type.Object({}), Type.Object({ yearNum: Code })),
  'POST /Task/issueTask': endpoint(Allocation, Nothing),
  'POST /Task/selfBuidPlan': endpoint(NewTask, Nothing),
  'PUT /Task/update': replacing(endpoint(EditedTask, Nothing)),
  'POST /Task/updateType': endpoint(StatusChange, Nothing),
  'DELETE /Task/deleteById': endpoint(Type.Object({ id: Id }), Nothing),

  /** Plans of which the team has been given something. */
  'GET /Plan/findByOrgIdAndPlanStatusList': endpoint(
    Some({ orgId: Id, statusList: Several(Code) }),
    Type.Array(PlanChoice),
  ),

  /** Sub-tasks to be issued today. The second list has all others that are neither done nor in work today. */
  'GET /SubTask/waitDailyIssuedSubTask': endpoint(Team, Type.Array(WaitingTask)),
  'GET /SubTask/otherWaitDailyIssuedSubTask': endpoint(Team, Type.Array(WaitingTask)),
  'GET /SubTask/findById': endpoint(Type.Object({ id: Id }), SubTask),
  'POST /SubTask/add': replacing(endpoint(SplitRows, Nothing), rows => rows.every(({ id }) => id)),
  /** The same, and issues them at once. */
  'POST /SubTask/addFromApp': endpoint(SplitRows, Nothing),
  'POST /SubTask/updateType': endpoint(StatusChange, Nothing),
  'DELETE /SubTask/deleteById': endpoint(Type.Object({ id: Id }), Nothing),
}
