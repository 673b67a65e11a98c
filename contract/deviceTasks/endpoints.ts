import { endpoint } from '../core/endpoint'
import {
  Code,
  Day,
  Files,
  Id,
  Instant,
  Maybe,
  Nothing,
  Piece,
  Plus,
  Some,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'
import { checkTime, HandledItem, OpenFault } from '../devices/endpoints'

export const DeviceTask = Type.Object({
  id: Id,
  /** "0" maintenance, "1" spot check, "2" something abnormal that a check has found. */
  taskType: Text,
  /** 1: done. */
  isHandle: Code,
  deviceName: Text,
  deviceCode: Text,
  specsModel: Text,
  liableId: Text,
  liableName: Text,
  createdBy: Text,
  createdTime: Instant,
  sourceId: Text,
  /** The check that the task is about. */
  checkId: Text,
  checkCycle: Text,
  checkDate: Maybe(Day),
  checkTime: Maybe(Text),
  orgId: Text,
  teamId: Text,
  /** How many things are abnormal. */
  expectNum: Maybe(Code),
})
export type DeviceTask = Static<typeof DeviceTask>

/** What has to be looked at; only a spot check has it. */
const Found = Plus(DeviceTask, {
  checkBody: Type.Optional(Text),
  checkStandard: Type.Optional(Text),
  /** What is known to be wrong with it. */
  fault: Type.Optional(Maybe(OpenFault)),
})

const ofTodos = { isHandle: Code, liableId: Id, createdBy: Id, blurry: Text }

export const deviceTasks = {
  /**
   * The tasks of whoever is liable or has created them. With `sourceId` what is still to be looked at in
   * that spot check: rows with `checkBody` and `checkStandard`.
   */
  'GET /DeviceCheckRecord/deviceTask/query': endpoint(
    Some({
      ...ofTodos,
      sourceId: Id,
      taskType: Text,
      orgId: Id,
      checkCycle: Text,
      checkDate: Text,
      checkTime: Text,
      ...Piece,
    }),
    Type.Array(Found),
  ),
  'GET /DeviceCheckRecord/deviceTask/count': endpoint(Some(ofTodos), Code),
  'GET /DeviceTask/find': endpoint(Type.Object({ id: Id }), DeviceTask),

  /** The items as they were asked for, each with "0" for normal or "1", or nothing if nobody has looked. */
  'POST /DeviceTask/handleCheck': endpoint(
    Type.Object({
      id: Id,
      checkTime,
      details: Type.Array(
        Type.Object({
          /** That of the fault that was shown with it. */
          id: Type.Optional(Text),
          checkBody: Text,
          checkStandard: Text,
          checkResult: Maybe(Text),
          description: Words(200),
          imgList: Files,
        }),
        { maxItems: 500 },
      ),
    }),
    Nothing,
  ),
  'POST /DeviceTask/handleMaintain': endpoint(
    Type.Object({ id: Id, maintainTime: Instant, description: Words(200), imgList: Files }),
    Nothing,
  ),
  /** All items of the task. Those that were put right have `isHandle` 1. */
  'POST /DeviceCheckRecord/deviceTask/handleCheckException': endpoint(
    Type.Object({ id: Id, details: Type.Array(HandledItem, { maxItems: 500 }) }),
    Nothing,
  ),
}
