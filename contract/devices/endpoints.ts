import { drawing, endpoint, replacing } from '../core/endpoint'
import {
  Code,
  Day,
  Files,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  Plus,
  Some,
  Text,
  Type,
  Until,
  Words,
  type Static,
} from '../core/schema'

/** One thing that a check looks at, and what was found. */
export const CheckItem = Type.Object({
  id: Id,
  standardId: Id,
  checkBody: Text,
  checkStandard: Text,
  checkCycle: Text,
  /** 0: normal. 1: not. Nothing: not looked at. */
  isNormal: Maybe(Code),
  /** What is not normal. */
  checkResult: Text,
  imgList: Files,
  isHandle: Code,
  handleBy: Maybe(Text),
  handleByName: Text,
  handleTime: Maybe(Instant),
  handleResult: Text,
  handleImgList: Files,
})
export type CheckItem = Static<typeof CheckItem>

/** What somebody found. The words come in `checkResult`, or in `description` if that is only a code. */
export const Look = Type.Object({
  /** That of the item as it was shown: of its open fault, if it had one. */
  id: Type.Optional(Text),
  standardId: Id,
  isNormal: Type.Optional(Code),
  checkResult: Type.Optional(Words(200)),
  description: Type.Optional(Words(200)),
  imgList: Type.Optional(Files),
  /** 1: put right on the spot. */
  isHandle: Type.Optional(Code),
})

/** How an item was put right, if `isHandle` is 1. */
export const HandledItem = Type.Object({
  id: Id,
  isHandle: Type.Optional(Code),
  handleBy: Type.Optional(Id),
  handleByName: Type.Optional(Words(50)),
  handleTime: Type.Optional(Instant),
  handleResult: Type.Optional(Words(200)),
  handleImgList: Type.Optional(Files),
})

const Device = Type.Object({ deviceId: Id, deviceName: Text, deviceCode: Text, specsModel: Text, liableName: Text })
const Signature = Type.Object({ signatureUrl: Text })
const Signed = Some({ signatureUrl: Type.String({ format: 'file' }) })
const Looks = Type.Array(Look, { maxItems: 500 })
/** When the form was opened. What was begun before midnight may arrive after it. */
export const checkTime = Type.Optional(Until)
/** Part of the name, code or model of a device, or of the name of who looks after it or has checked it. */
const blurry = Text

/** The check of a device in the current period of one cycle. */
export const CurrentCheck = Plus(Device, {
  id: Id,
  /** 1: whoever asks can check it. */
  isOwner: Code,
  checkTaskName: Text,
  cycleName: Text,
  /** The day on which it was given out. It comes back with what was found. */
  checkTime: Day,
  /** How many of its items nobody has looked at. */
  uncheckNum: Code,
  isChecked: Text,
  /** By whom and when it was done. */
  checkUserName: Text,
  actualCheckTime: Maybe(Instant),
  signatureVo: Signature,
  details: Type.Array(CheckItem),
})
export type CurrentCheck = Static<typeof CurrentCheck>

const DueDevice = Plus(Device, {
  /** 1: all that is due on the day is done. */
  isChecked: Code,
  cycleList: Type.Array(Text),
  /** The cycles of these that are done. */
  doneList: Type.Array(Text),
  /** What is wrong with it and has not been put right. */
  exceptionNumber: Code,
})

export const OpenFault = Type.Object({
  id: Id,
  standardId: Id,
  checkBody: Text,
  checkStandard: Text,
  checkCycle: Text,
  /** What is not normal. */
  checkResult: Text,
  imgList: Files,
  /** Who has found it first, and when. */
  foundByName: Text,
  foundTime: Instant,
})
export type OpenFault = Static<typeof OpenFault>

/** A device with something abnormal. */
const FaultyDevice = Plus(Device, { id: Id, deviceMap: Text, checkUserName: Text, exceptionNumber: Code })

export const FaultyCheck = Plus(Device, {
  id: Id,
  teamId: Id,
  checkUserName: Text,
  createdTime: Instant,
  actualCheckTime: Instant,
  exceptionNumber: Code,
  details: Type.Array(
    Plus(CheckItem, {
      description: Text,
      /** Who may have put it right. */
      userList: Type.Array(Type.Object({ id: Id, name: Text, jobNumber: Text })),
    }),
  ),
})
export type FaultyCheck = Static<typeof FaultyCheck>

const NewestCheck = Plus(Device, {
  id: Id,
  teamName: Text,
  checkUserName: Text,
  actualCheckTime: Instant,
  isChecked: Code,
})

/** What was handed in together, whatever its cycles. */
const Submission = Type.Object({
  checkTime: Instant,
  checkUserName: Text,
  signatureVo: Maybe(Signature),
  details: Type.Array(CheckItem),
})

const inTime = { checkTimeStart: Instant, checkTimeEnd: Until }

/** `checkUserId`: counts what he has looked at. */
const Month = { blurry, deviceId: Id, checkUserId: Id, yearMonth: Day }
const MonthOfDevice = Plus(Device, {
  checkUserName: Text,
  children: Type.Array(
    Type.Object({ checkBody: Text, checkCycle: Text, checkedNum: Code, abnormalNum: Code, omitNum: Code }),
  ),
})

const Line = Type.Object({
  checkBody: Text,
  checkCycle: Text,
  checkUserName: Text,
  normal: Code,
  abnormal: Code,
  omit: Code,
})
export type Outcome = 'normal' | 'abnormal' | 'omit'
/** An item with what was found on each day of a month: `day1` to `day31`. */
export type MonthLine = Static<typeof Line> & { [day: `day${number}`]: Outcome | undefined }
const days = Object.fromEntries(Array.from({ length: 31 }, (_, index) => [`day${index + 1}`, Type.Optional(Text)]))

export const devices = {
  /**
   * Devices with something abnormal that nobody has handled yet. `orgId`: of one team only. `id` is that of the device.
   */
  'GET /DeviceCheckResult/deviceAbnormal': endpoint(
    Some({ orgId: Text }),
    Type.Array(
      Plus(Device, {
        id: Id,
        deviceCheckResultList: Type.Array(Type.Object({ checkBody: Text, description: Text })),
      }),
    ),
  ),
  'GET /DeviceCheckRecord/exceptionDevicePageQuery': paged(Some({}), FaultyDevice),
  'GET /DeviceCheckResult/queryExceptionByDeviceId': endpoint(Type.Object({ deviceId: Id }), Type.Array(OpenFault)),

  /** The devices that are to be checked on a day, with the cycles that are due. */
  'GET /DeviceCheckRecord/pageQueryMerge': paged(Some({ orgId: Id, blurry, checkTime: Until }), DueDevice),
  /** The current check of a device for each cycle, the shortest first, found by the device or by one of its checks. */
  'GET /DeviceCheckRecord/findDetailMergeCycle': endpoint(Some({ id: Id, deviceId: Id }), Type.Array(CurrentCheck)),
  /**
   * The cycles that somebody has looked at, signed together. What was done earlier stays as it is, but new faults
   * count.
   */
  'POST /DeviceCheckRecord/updateList': endpoint(
    Type.Array(Type.Object({ id: Id, details: Looks, signatureVo: Signed, checkTime }), { maxItems: 10 }),
    Nothing,
  ),
  /** One check without a signature, also to correct it. */
  'POST /DeviceCheckRecord/update': replacing(endpoint(Type.Object({ id: Id, details: Looks, checkTime }), Nothing)),

  /** What a check has found to be abnormal. `isHandle`: only what has, or has not, been put right. */
  'GET /DeviceCheckRecord/findExceptionById': endpoint(
    Plus(Some({ isHandle: Code, result: Text }), { id: Id }),
    FaultyCheck,
  ),
  'POST /DeviceCheckRecord/handle': endpoint(
    Type.Object({ id: Id, details: Type.Array(HandledItem, { maxItems: 500 }) }),
    Nothing,
  ),

  /**
   * One check, with the items of all cycles that were handed in together with it. `checkResult` is the code of
   * `isNormal` as text, and `description` has the words.
   */
  'GET /DeviceCheckRecord/findDetailById': endpoint(
    Type.Object({ id: Id }),
    Plus(Device, {
      id: Id,
      checkTaskName: Text,
      /** Its own cycle. */
      cycleName: Text,
      isChecked: Code,
      teamName: Text,
      /** Who has done it, and can correct it. */
      checkUserId: Text,
      checkUserName: Text,
      checkTime: Text,
      details: Type.Array(Plus(CheckItem, { description: Text })),
    }),
  ),

  /** Each device with its newest check. */
  'GET /DeviceCheckRecord/pageQueryRecent': paged(Some({ blurry, teamId: Id }), NewestCheck),
  'GET /DeviceCheckRecord/exportPdf': drawing(endpoint(Some({ blurry, teamId: Id }), Text)),
  /** The checks of a device that were done in a range of days, the newest first. */
  'GET /DeviceCheckRecord/findDetailList': endpoint(
    Some({ id: Id, deviceId: Id, ...inTime }),
    Type.Object({ deviceCheckResultVos: Type.Array(Submission) }),
  ),
  /** The same as a report. The time of one check as both ends means that check alone. */
  'GET /DeviceCheckResult/exportPdfByDevice': drawing(endpoint(Some({ id: Id, deviceId: Id, ...inTime }), Text)),

  'GET /DeviceCheckRecord/summaryPageApp': paged(Some(Month), MonthOfDevice),
  'GET /DeviceCheckRecord/exportSummaryPdf': drawing(endpoint(Some(Month), Text)),
  'GET /DeviceCheckRecord/summaryDetailApp': endpoint(
    Plus(Some({ yearMonth: Day, checkUserId: Id }), { deviceId: Id }),
    Type.Array(Type.Unsafe<MonthLine>(Type.Object({ ...Line.properties, ...days }))),
  ),
}
