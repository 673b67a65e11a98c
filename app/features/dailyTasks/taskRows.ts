/*
 * Turns a daily task into labelled rows, taking the values from the task it belongs to,
 * `subTaskVo`. The rows come under fixed keys, so a page can pick the ones it shows and their
 * order.
 */
import type { DailyTask } from '../../../contract/dailyTasks/endpoints'
import type { InfoRow } from '../../components/records/infoRows'

/** The details of a daily task, as rows for `InfoRows`. */
export const taskRows = (
  task: DailyTask | undefined,
): Record<'team' | 'content' | 'period' | 'director' | 'members' | 'quantity', InfoRow> => {
  // While the task is not loaded, or has no `subTaskVo`, every value is undefined, but the six
  // rows are still there with their labels.
  const { teamTaskLabel, taskName, beginTime, endTime, directorName, subTaskMembers, taskNum, unit } =
    task?.subTaskVo ?? {}
  // The quantity is compared with undefined, so 0 is shown as "0米" and not left out. The period
  // depends on `beginTime` alone: without it there is no lone "~".
  return {
    team: { label: '所属任务：', value: teamTaskLabel },
    content: { label: '任务内容：', value: taskName },
    period: { label: '任务时间：', value: beginTime && `${beginTime} ~ ${endTime}` },
    director: { label: '负责人：', value: directorName },
    members: { label: '协同人：', value: subTaskMembers },
    quantity: { label: '派发数量：', value: taskNum !== undefined ? `${taskNum}${unit}` : '' },
  }
}
