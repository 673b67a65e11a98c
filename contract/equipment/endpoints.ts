import { endpoint, replacing } from '../core/endpoint'
import { Code, Files, Id, Instant, Maybe, Nothing, paged, Some, Text, Type, Words, Until } from '../core/schema'
import { checkTime, OpenFault } from '../devices/endpoints'

/** What somebody found at one thing that a check looks at. */
const found = {
  standardId: Id,
  /** 0: normal. 1: not. Nothing: not looked at. */
  checkResult: Maybe(Code),
  description: Words(200),
  imgList: Files,
}

const CheckedToday = Type.Object({
  id: Id,
  details: Type.Array(Type.Object({ ...found, id: Id, checkResult: Text })),
})

const CheckRow = Type.Object({
  id: Id,
  isOwner: Code,
  deviceName: Text,
  deviceCode: Text,
  /** How much is not normal. Nothing if all is. */
  exNum: Maybe(Code),
  /** How much of it was left out. */
  uncheckNum: Code,
  checkUserName: Text,
  updatedTime: Instant,
})

export const equipment = {
  /** What the user has already found at a device on a day. */
  'GET /DeviceCheckRecord/findByCheckDevice': endpoint(
    Type.Object({ deviceId: Id, checkTime: Until, checkUserId: Type.Optional(Id) }),
    Maybe(CheckedToday),
  ),
  /** Adds to what was found before. */
  'POST /DeviceCheckRecord/add': replacing(
    endpoint(
      Type.Object({
        deviceId: Id,
        checkTime,
        /** `id`: that of the item as it was shown, of its open fault if it had one. */
        details: Type.Array(Type.Object({ id: Type.Optional(Text), ...found }), { maxItems: 500 }),
      }),
      Nothing,
    ),
  ),
  'GET /DeviceCheckRecord/pageQueryApp': paged(Some({ underTeam: Id }), CheckRow),

  /** How many devices have something abnormal now. */
  'GET /DeviceCheckRecord/countDeviceBy': endpoint(
    Some({ isChecked: Code, isNormal: Code, exceptionNumber: Code }),
    Code,
  ),
  /** How many devices of each team have something abnormal, and how many that are together. */
  'GET /DeviceCheckResult/countDeviceAbnormal': endpoint(
    Type.Object({}),
    Type.Object({ deviceAbnormal: Type.Record(Text, Code), num: Code }),
  ),
  /** `recordIds`: the id of a row of `/DeviceCheckResult/deviceAbnormal`. */
  'GET /DeviceCheckResult/deviceAbnormalDetail': endpoint(Type.Object({ recordIds: Text }), Type.Array(OpenFault)),
}
