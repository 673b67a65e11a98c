/*
 * Brings a stored task or sub-task into the shape of its form and hands both to the shared merge,
 * with a label for each group of fields. Fields in one group, such as begin and end, belong
 * together under one label. Where a raw value would mean little to a reader, a function supplies
 * the text.
 */
import type { EditedTask, NewTask, SplitRow } from '../../../contract/tasks/endpoints'
import { edited, span } from '../../core/edited'
import type { Me } from '../../core/session'
import { usersById } from '../directory/service'
import { planOf } from '../plans/service'
import type { SubTask, TeamTask } from './records'
import { describeTasks } from './teamTasks'

/** What a form makes of a task that others may have changed meanwhile. */
export function editedTask(sent: EditedTask, task: TeamTask, me: Me): NewTask {
  const { planId, taskName, beginTime, endTime, taskNum, unit, introduction, operationList } = describeTasks(
    [task],
    me,
  )[0]!
  // Must have the same form as what is sent, or equal values would look different: a null quantity
  // becomes undefined, and operations are cut down to their ids.
  const stored: NewTask = {
    ...{ planId, taskName, beginTime, endTime, unit, introduction },
    taskNum: taskNum ?? undefined,
    operationList: operationList.map(({ id }) => ({ operationId: id })),
  }
  return edited(sent, stored, {
    所属计划: { of: ['planId'], says: ({ planId }) => planOf(planId ?? '')?.planName ?? '' },
    任务名称: ['taskName'],
    任务时间: { of: ['beginTime', 'endTime'], says: span },
    数量: ['taskNum', 'unit'],
    任务简介: ['introduction'],
    标准工序: { of: ['operationList'], says: () => operationList.map(({ label }) => label).join('、') },
  })
}

/** What can be changed in a sub-task. */
export type SubTaskForm = Pick<
  SplitRow,
  'taskName' | 'beginTime' | 'endTime' | 'directorId' | 'memberList' | 'taskNum' | 'unit' | 'weight'
>

/** The same for a sub-task. */
export function editedSubTask(sent: SplitRow, subTask: SubTask): SubTaskForm {
  const { taskName, beginTime, endTime, directorId, memberIds, taskNum, unit, weight } = subTask
  // A weight of 0 is written as an empty string here.
  const stored: SubTaskForm = {
    ...{ taskName, beginTime, endTime, directorId, taskNum, unit },
    memberList: memberIds.map(membersId => ({ membersId })),
    weight: weight || '',
  }
  // Returns a function, so users are looked up only when the text is wanted. The names are those
  // of the stored people.
  const names = (ids: string[]) => () => [...usersById(ids).values()].map(({ name }) => name).join('、')
  return edited(sent, stored, {
    任务内容: ['taskName'],
    任务时间: { of: ['beginTime', 'endTime'], says: span },
    负责人员: { of: ['directorId'], says: names([directorId]) },
    任务成员: { of: ['memberList'], says: names(memberIds) },
    分派数量: ['taskNum', 'unit'],
    任务占比: { of: ['weight'], says: () => `${weight}%` },
  })
}
