import { endpoint } from '../core/endpoint'
import { Code, Files, Id, Instant, Maybe, Plus, Some, Text, Type } from '../core/schema'

const CheckItem = Type.Object({
  id: Id,
  checkBody: Text,
  checkStandard: Text,
  checkCycle: Text,
  /** 0: normal. 1: not. */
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

const Device = Type.Object({ deviceId: Id, deviceName: Text, deviceCode: Text, specsModel: Text, liableName: Text })

export const devices = {
  /** Devices with something abnormal that nobody has handled yet. `orgId`: of one team only. `id` is that of the device. */
  'GET /DeviceCheckResult/deviceAbnormal': endpoint(
    Some({ orgId: Text }),
    Type.Array(
      Plus(Device, {
        id: Id,
        deviceCheckResultList: Type.Array(Type.Object({ checkBody: Text, description: Text })),
      }),
    ),
  ),

  /** The current check of a device for each cycle, the shortest first, found by the device or by one of its checks. */
  'GET /DeviceCheckRecord/findDetailMergeCycle': endpoint(
    Some({ id: Id, deviceId: Id }),
    Type.Array(
      Plus(Device, {
        id: Id,
        checkTaskName: Text,
        cycleName: Text,
        uncheckNum: Code,
        isChecked: Text,
        signatureVo: Type.Object({ signatureUrl: Text }),
        details: Type.Array(CheckItem),
      }),
    ),
  ),
}
