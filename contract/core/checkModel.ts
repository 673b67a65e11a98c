import { domain, Item } from './enum'

export const DeviceStatus = domain({
  InTACTNUM: new Item(0, '正常'),
  REPAIRD: new Item(1, '待修'),
  IDLE: new Item(2, '闲置'),
  SCRAPPED: new Item(3, '待报废'),
  SCRAP: new Item(4, '报废'),
})

/** What was found of one thing. Nobody may have looked at it. */
export const CheckResult = { normal: 0, abnormal: 1 } as const
