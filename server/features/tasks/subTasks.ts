/*
 * Finds single sub-tasks for a user and turns stored ones into the records that pages show. Both
 * finders answer a foreign sub-task like a missing one, so its existence is not revealed. The
 * description first loads tasks, people, teams and operations for all rows together and then joins
 * them row by row in memory.
 */
import type { SubTask as SubTaskRecord } from '../../../contract/tasks/endpoints'
import { minus } from '../../../contract/core/amounts'
import { tellApart } from '../../../contract/core/people'
import { must } from '../../core/refusal'
import { rowsById } from '../../core/rows'
import type { Me } from '../../core/session'
import { isWithin, orgNames, personText, usersById } from '../directory/service'
import { operations } from '../operations/tables'
import { canGoOn, subTaskOf, type SubTask } from './records'
import { progressOfTasks } from './shares'
import { teamTasks } from './tables'
import { planFieldsOf } from './teamTasks'

/** A sub-task of the user's own team, or of a team of his district. */
export function findSubTask(id: string, me: Me): SubTask {
  const subTask = subTaskOf(id)
  return must(subTask && isWithin(subTask.orgId, me.orgId) && subTask, '任务不存在')
}

/** A sub-task of the user's own team, to change it. */
export function ownSubTask(id: string, me: Me): SubTask {
  const subTask = subTaskOf(id)
  // Deleted ones are refused here, while findSubTask still returns them.
  return must(subTask?.orgId === me.orgId && !subTask.isDeleted && subTask, '任务不存在')
}

/** Sub-tasks with everything that pages show of them and of the task that they belong to. */
export function describeSubTasks(rows: SubTask[]): SubTaskRecord[] {
  const tasks = rowsById(
    teamTasks,
    rows.map(({ teamTaskId }) => teamTaskId),
  )
  const planFields = planFieldsOf([...tasks.values()])
  const progress = progressOfTasks([...tasks.values()])
  const people = usersById(rows.flatMap(({ directorId, memberIds }) => [directorId, ...memberIds]))
  const units = orgNames()
  const operationsById = rowsById(
    operations,
    rows.map(({ operationId }) => operationId),
  )

  return rows.map(row => {
    // Relies on the task of each row still being stored.
    const task = tasks.get(row.teamTaskId)!
    const director = people.get(row.directorId)
    // Ids without a person are left out instead of leaving gaps in the list.
    const members = row.memberIds.flatMap(id => people.get(id) ?? [])
    const operation = operationsById.get(row.operationId ?? '')
    // The surplus weight is what this sub-task could be raised to, so its own weight is added
    // while it goes on: 0.01 free and 33.33 of its own give 33.34. One that has ended adds
    // nothing.
    return {
      ...row,
      ...planFields(task),
      directorName: director ? personText(director) : '',
      memberList: members.map(({ id, name, jobNumber }) => ({ membersId: id, membersName: name, id, name, jobNumber })),
      subTaskMembers: tellApart(members, director ? [director, ...members] : members).join(','),
      surplusWeight: minus(progress(task, row.orgId).weight, canGoOn(row) ? -row.weight : 0),
      teamTaskLabel: task.taskName,
      taskSource: task.type,
      orgName: units.get(row.orgId) ?? '',
      operationId: row.operationId ?? '',
      operation: operation
        ? {
            id: operation.id,
            operationId: operation.id,
            operationCode: operation.operationCode,
            label: operation.label,
          }
        : {},
    }
  })
}
