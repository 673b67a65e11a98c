import { domain, Item } from './enum'

/** An issue record. From `Over` on it counts as finished. */
export const InspectStatus = domain({
  Wait: new Item(0, '待分派'),
  Process: new Item(1, '处理中'),
  WaitCommit: new Item(3, '待确认'),
  Over: new Item(4, '已完成'),
  Reject: new Item(5, '驳回'),
  Cancel: new Item(6, '已撤销'),
})

/** An application under approval: its `applyState`. */
export const AuditStatus = domain({
  Draft: new Item(0, '草稿'),
  Unaudit: new Item(1, '待审核'),
  Auditing: new Item(2, '审核中'),
  Pass: new Item(3, '审核通过'),
  Refuse: new Item(4, '驳回'),
  Cancel: new Item(5, '已撤销'),
})

/** Who rectifies an issue. */
export const RectifyWayState = domain({
  INSIDE: new Item(2, '内部整改'),
  EXTRENAL: new Item(1, '外部整改'),
})

/** Whether an issue must be rectified. Yes is 0. */
export const IsRectify = domain({
  YES: new Item(0, '是'),
  NO: new Item(1, '否'),
})
