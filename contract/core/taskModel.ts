/*
 * Defines the states of tasks, sub-tasks, daily tasks, plans and plan items as codes with labels.
 * Each enum has its own numbering, so a code can be read only together with its enum: 3 is 终止 in
 * `TaskStatus` but 待确认 in `DailyTaskStatus`.
 */
import { domain, Item } from './enum'

export const TaskStatus = domain({
  NOT_STARTED: new Item(0, '未开始'),
  IN_PROGRESS: new Item(1, '进行中'),
  COMPLETED: new Item(2, '已完成'),
  STOP: new Item(3, '终止'),
})

/**
 * There is no 3 here, and 终止 is 5, so codes cannot be copied over from `TaskStatus`.
 */
export const SubTaskStatus = domain({
  NOT_STARTED: new Item(0, '未下发'),
  IN_PROGRESS: new Item(1, '进行中'),
  COMPLETED: new Item(2, '已完成'),
  CLOSED: new Item(4, '已关闭'),
  STOP: new Item(5, '终止'),
})

/**
 * No member has code 2, so a lookup of 2 finds no label.
 */
export const DailyTaskStatus = domain({
  NOT_STARTED: new Item(0, '未开始'),
  IN_PROGRESS: new Item(1, '进行中'),
  WAIT_CONFIRM: new Item(3, '待确认'),
  CONFIRM: new Item(4, '已确认'),
  CLOSED: new Item(5, '已关闭'),
})

/** A district's plan. */
export const PlanStatus = domain({
  NotStart: new Item(0, '未开始'),
  Processing: new Item(1, '进行中'),
  Delay: new Item(2, '延期中'),
  Pause: new Item(3, '暂停中'),
  Finish: new Item(4, '按时完成'),
  DelayFinish: new Item(5, '超期完成'),
  Cancel: new Item(6, '已取消'),
})
/** All states but the first. */
export const begunPlans = PlanStatus.toMap()
  .map(({ value }) => value)
  .filter(value => value !== PlanStatus.NotStart.value)

/** One item of a plan: its `operationStatus`. */
export const PlanListStatus = domain({
  NOT_STARTED: new Item(0, '未开始'),
  IN_PROGRESS: new Item(1, '进行中'),
  COMPLETED: new Item(2, '已完成'),
})
