import { domain, Item } from '../core/enum'

/** Where a team's task came from. */
export const TaskType = domain({
  DISTRICT: new Item(0, '区队下发'),
  OWN: new Item(1, '班组创建'),
})

/** What a sub-task and its daily tasks follow. */
export const ProcessType = domain({
  STANDARD: new Item(0, '标准工序'),
  CUSTOM: new Item(1, '自定义'),
})
