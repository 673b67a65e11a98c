import { drawing, endpoint } from '../core/endpoint'
import { Code, FileRecord, Id, Maybe, paged, Plus, Some, Text, Type, type Static } from '../core/schema'

export const DeviceCategory = Type.Object({ id: Id, categoryName: Text, categoryCode: Text })
export type DeviceCategory = Static<typeof DeviceCategory>

/** A device as lists show it. */
export const Device = Type.Object({
  id: Id,
  deviceName: Text,
  deviceCode: Text,
  specsModel: Text,
  /** A code of `DeviceStatus`. */
  deviceStatus: Code,
  /** A picture of it, if there is one. */
  deviceMap: Text,
  /** Who looks after it. */
  liableName: Text,
  deviceCategory: Maybe(DeviceCategory),
})
export type Device = Static<typeof Device>

/** A document of a device, with its size. */
const DeviceFile = Plus(FileRecord, { bytes: Type.Optional(Code), createdTime: Type.Optional(Text) })
export type DeviceFile = Static<typeof DeviceFile>

export const DeviceDetail = Plus(Device, {
  unit: Text,
  devicePerformance: Text,
  deviceNumber: Text,
  operationTime: Text,
  /** Its district and its team. */
  orgId: Id,
  teamId: Id,
  /** 1: takes spot checks. */
  isCheck: Code,
  liableNumber: Text,
  liablePhone: Text,
  manufacturer: Text,
  factoryCode: Text,
  produceDate: Text,
  useSite: Text,
  description: Text,
  infoFileList: Type.Array(DeviceFile),
  caseFileList: Type.Array(DeviceFile),
})
export type DeviceDetail = Static<typeof DeviceDetail>

const Standard = Type.Object({
  id: Id,
  checkBody: Text,
  checkCycle: Text,
  checkStandard: Text,
  /** What an abnormality usually looks like: the text that a new entry starts with. */
  description: Text,
})

/** Without a unit the devices of the user's district. */
const unit = { orgId: Id, teamId: Id }
const filter = {
  ...unit,
  categoryId: Text,
  deviceStatus: Code,
  /** Part of the name, code or model, or of the name of who looks after it. */
  blurry: Text,
  isCheck: Code,
  /** 1: of the user's own unit only. */
  type: Code,
}
export const DeviceFilter = Some(filter)

export const archive = {
  'GET /Device/query': endpoint(DeviceFilter, Type.Array(Device)),
  /** `liableId`: the devices that the user looks after. */
  'GET /Device/pageQuery': paged(Some({ ...filter, liableId: Id }), Device),
  /** The devices of a unit and of all below it, those of the user's own unit first. */
  'GET /Device/pageQueryApp': paged(
    Some({ underTeam: Id, blurry: Text, isCheck: Code }),
    Type.Object({
      id: Id,
      name: Text,
      deviceCode: Text,
      liableName: Text,
      isOwner: Code,
      createdTime: Text,
      /** When it is to be maintained next. */
      updatedTime: Text,
      /** The task that asks for its maintenance, if that is due. It comes back with what was done. */
      taskId: Text,
    }),
  ),
  'GET /Device/find': endpoint(Type.Object({ id: Id }), DeviceDetail),
  'GET /Device/findDeviceBoById': endpoint(Type.Object({ id: Id }), Device),
  'GET /Device/exportPdf': drawing(endpoint(DeviceFilter, Text)),

  'GET /DeviceCategory/query': endpoint(Some(unit), Type.Array(DeviceCategory)),
  'GET /DeviceCheckStandard/query': endpoint(Type.Object({ deviceId: Id }), Type.Array(Standard)),
  'GET /DeviceCheckStandard/search': endpoint(Type.Object({ deviceId: Id }), Type.Array(Standard)),
}
