import { endpoint } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  Piece,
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
import { OperationStandard } from '../operations/endpoints'
import { workTexts } from '../plans/endpoints'
import { StatusChange, SubTask } from '../tasks/endpoints'

/** Goods that a daily task used. */
export const DailyTaskGoods = Type.Object({
  id: Id,
  /** The row of the team's stock. */
  goodsId: Id,
  goodsCode: Text,
  name: Text,
  specsModel: Text,
  unit: Text,
  price: Amount,
  categoryId: Text,
  categoryName: Text,
  /** As reported, and as confirmed: 0 for what only the one or the other has. */
  num: Amount,
  verifyNum: Maybe(Amount),
})
export type DailyTaskGoods = Static<typeof DailyTaskGoods>

/** What somebody reports of his day's work, and what his leader confirms of it. */
const Feedback = Type.Object({
  completedNum: Maybe(Amount),
  completedHours: Maybe(Amount),
  precautions: Text,
  verifyCompletedNum: Maybe(Amount),
  verifyCompletedHours: Maybe(Amount),
  verifyPrecautions: Text,
  verifyName: Text,
  verifyTime: Maybe(Instant),
})

/**
 * A daily task as lists show it: with everything of its sub-task, so that it can be taken as a pattern for a new one.
 */
export const DailyTaskRow = Type.Object({
  ...SubTask.properties,
  ...Feedback.properties,
  /** A code of `DailyTaskStatus`. */
  status: Code,
  dailyTime: Day,
  subTaskId: Id,
})
export type DailyTaskRow = Static<typeof DailyTaskRow>

export const DailyTask = Plus(Feedback, {
  id: Id,
  status: Code,
  type: Code,
  dailyTime: Day,
  createdTime: Instant,
  dailyTaskGoodsList: Type.Array(DailyTaskGoods),
  ...workTexts,
  /** With the standard that it follows. */
  subTaskVo: Plus(SubTask, OperationStandard.properties),
})
export type DailyTask = Static<typeof DailyTask>

const Todo = Type.Object({
  id: Id,
  status: Code,
  dailyTime: Day,
  createdTime: Instant,
  teamTaskLabel: Text,
  taskName: Text,
  taskNum: Amount,
  unit: Text,
  directorId: Id,
  directorName: Text,
  subTaskMembers: Text,
  /** The shift that the director works on that day. Empty without one. */
  shiftTypes: Text,
})

const TeamDay = Type.Object({ orgId: Id, orgName: Text, num: Code, dailyTaskVoList: Type.Array(DailyTaskRow) })

const reported = {
  id: Id,
  completedNum: TypedAmount,
  completedHours: TypedAmount,
  precautions: Type.Optional(Words(200)),
}
const UsedGoods = Type.Object({ goodsId: Id, num: TypedAmount })

/** How much work was given out. What is reported of it counts in its unit. */
const Given = Type.Object({ taskNum: Amount, unit: Text })
export type Given = Static<typeof Given>

const Report = Type.Object({
  ...reported,
  goodsList: Type.Array(UsedGoods, { default: [], maxItems: 200 }),
  /** What the form showed of the work. */
  given: Type.Optional(Given),
})
export type Report = Static<typeof Report>

/** The same with the leader's corrections. Without `verifyNum` the reported quantity is confirmed. */
const Confirmation = Type.Object({
  ...reported,
  goodsList: Type.Array(Plus(UsedGoods, { id: Type.Optional(Id), verifyNum: Type.Optional(TypedAmount) }), {
    default: [],
    maxItems: 200,
  }),
})
export type Confirmation = Static<typeof Confirmation>

const range = { orgId: Id, beginTime: Day, endTime: Until }

const OfTodos = Some({
  ...{ orgId: Id, assignId: Id, directorId: Id, status: Code, statusList: Several(Code), blurry: Text },
})

export const dailyTasks = {
  'GET /DailyTask/pageQuery': paged(
    Some({ ...range, blurry: Text, statusList: Several(Code), type: Code }),
    DailyTaskRow,
  ),
  'GET /DailyTask/count': endpoint(Some(range), Code),
  /** The daily tasks of a district, team by team, and their number today. */
  'GET /DailyTask/countTeamDailyTask': endpoint(Some(range), Type.Array(TeamDay)),
  'GET /DailyTask/groupCount': endpoint(Type.Object({}), Code),
  /** `assignId` and `directorId` together find what somebody issued or carries out. */
  'GET /DailyTask/queryApp': endpoint(Plus(OfTodos, Piece), Type.Array(Todo)),
  'GET /DailyTask/countApp': endpoint(OfTodos, Code),
  'GET /DailyTask/query': endpoint(
    Some({ ...range, directorId: Id }),
    Type.Array(Plus(DailyTaskRow, { dailyTaskGoodsList: Type.Array(DailyTaskGoods) })),
  ),
  'GET /DailyTask/findById': endpoint(Type.Object({ id: Id }), DailyTask),
  'POST /DailyTask/add': endpoint(Type.Array(Type.Object({ subTaskId: Id }), { maxItems: 500 }), Nothing),
  'POST /DailyTask/submitDailyTask': endpoint(Report, Nothing),
  'POST /DailyTask/confirmDailyTask': endpoint(Confirmation, Nothing),
  'POST /DailyTask/updateType': endpoint(StatusChange, Nothing),
}
