import { DailyTaskStatus, SubTaskStatus } from '../core/taskModel'

/** How a handed task stands: like its sub-task, or with a result that waits for confirmation. */
export const handoverTaskStatus: Record<number, string> = {
  0: '未开始',
  1: SubTaskStatus.IN_PROGRESS.label,
  2: SubTaskStatus.COMPLETED.label,
  3: DailyTaskStatus.WAIT_CONFIRM.label,
  4: SubTaskStatus.CLOSED.label,
  5: SubTaskStatus.STOP.label,
}
export const waitsForConfirmation = 3
