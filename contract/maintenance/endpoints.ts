import { drawing, endpoint } from '../core/endpoint'
import {
  Code,
  Day,
  FileRecord,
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

const DeviceBo = Type.Object({ deviceName: Text, deviceCode: Text, specsModel: Text, liableName: Text })

/** How often a device is maintained, and when it last was. */
export const DeviceMaintainPlan = Type.Object({
  deviceId: Id,
  deviceBo: DeviceBo,
  maintainCycle: Text,
  /** The team that does it. */
  liableOrgName: Text,
  lastMaintainTime: Maybe(Text),
  /** The district. */
  orgId: Id,
  /** 1: looked after by the user's own unit, which alone maintains it. */
  isOwner: Code,
  /** The task that asks for it, if it is due. It comes back with what was done. */
  taskId: Text,
})
export type DeviceMaintainPlan = Static<typeof DeviceMaintainPlan>

/** One maintenance. */
export const DeviceMaintainRecord = Type.Object({
  id: Id,
  maintainTime: Instant,
  description: Text,
  imgList: Files,
  fileList: Files,
  maintainUserName: Text,
  createdTime: Instant,
  updatedTime: Maybe(Instant),
})
export type DeviceMaintainRecord = Static<typeof DeviceMaintainRecord>

const Maintained = Type.Object({
  deviceId: Id,
  deviceBo: DeviceBo,
  deviceMaintainPlanBo: Maybe(Type.Object({ maintainCycle: Text })),
  liableOrgName: Text,
  lastMaintainTime: Instant,
})

const range = { maintainTimeBegin: Day, maintainTimeEnd: Until }
const Devices = Some({
  ...range,
  /** A unit with all below it. */
  orgId: Id,
  /** Part of the name, code or model, or of the name of who looks after it. */
  blurry: Text,
  /** Only what the user has done himself. */
  maintainUserId: Id,
})
const OfDevice = Type.Object({ deviceId: Id, ...Some(range).properties })

const form = {
  deviceId: Id,
  taskId: Type.Optional(Text),
  maintainTime: Instant,
  imgList: Type.Array(FileRecord, { maxItems: 4, default: [] }),
}

export const maintenance = {
  /** `isHandle` 0: what is due. 1: what is not. */
  'GET /DeviceMaintainPlan/page': paged(Some({ isHandle: Code, orgId: Id, blurry: Text }), DeviceMaintainPlan),
  /** `id`: that of the device. */
  'GET /DeviceMaintainPlan/findByDeviceId': endpoint(Type.Object({ id: Id }), DeviceMaintainPlan),

  'POST /DeviceMaintainRecord/saveAndHandel': endpoint(Type.Object({ ...form, description: Words(200) }), Nothing),
  'POST /DeviceMaintainRecord/add': endpoint(Type.Object({ ...form, description: Words(400) }), Nothing),

  /** The devices that were maintained, the newest first. */
  'GET /DeviceMaintainRecord/pageGroupByDeviceId': paged(Devices, Maintained),
  'GET /DeviceMaintainRecord/list': endpoint(OfDevice, Type.Array(DeviceMaintainRecord)),
  'GET /DeviceMaintainRecord/pageQueryApp': paged(
    Some({}),
    Type.Object({
      id: Id,
      isOwner: Code,
      deviceName: Text,
      deviceCode: Text,
      liableName: Text,
      createdTime: Instant,
    }),
  ),
  'GET /DeviceMaintainRecord/findById': endpoint(
    Type.Object({ id: Id }),
    Plus(DeviceMaintainRecord, {
      deviceCode: Text,
      deviceName: Text,
      specsModel: Text,
      maintainCycle: Text,
      createdName: Text,
    }),
  ),

  // Reports answer their address.
  'GET /DeviceMaintainRecord/mainPdf': drawing(endpoint(Devices, Text)),
  'GET /DeviceMaintainRecord/pdf': drawing(endpoint(OfDevice, Text)),
}
