import { and, asc, eq, exists, inArray, or, type SQL } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import type { TeamTask as TeamTaskRecord } from '../../../contract/tasks/endpoints'
import { TaskType } from '../../../contract/tasks/types'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { rowsById } from '../../core/rows'
import { contains } from '../../core/search'
import type { Me } from '../../core/session'
import { idsByName, namesOf, orgNames } from '../directory/service'
import { orgs } from '../directory/tables'
import { operations, planOperations } from '../operations/tables'
import { planItems, plans } from '../plans/tables'
import { isEnded, taskOf, teamsFor, type TeamTask } from './records'
import { progressOfTasks } from './shares'
import { taskTeams, teamTasks } from './tables'

/** Tasks on which one of these teams works, alone or with others. */
export const ofTeams = (teamIds: string[]): SQL =>
  inArray(teamTasks.id, db.select({ id: taskTeams.taskId }).from(taskTeams).where(inArray(taskTeams.orgId, teamIds)))

/** Tasks found by their name, one of their teams or who gave them out. */
export const recordsWith = (text: string | undefined): SQL | undefined =>
  text?.trim()
    ? or(
        contains(text, teamTasks.taskName),
        exists(
          db
            .select({ id: taskTeams.taskId })
            .from(taskTeams)
            .innerJoin(orgs, eq(orgs.id, taskTeams.orgId))
            .where(and(eq(taskTeams.taskId, teamTasks.id), contains(text, orgs.label))),
        ),
        inArray(teamTasks.createdBy, idsByName(text)),
      )
    : undefined

export const findTask = (id: string, me: Me): TeamTask =>
  must(
    db
      .select()
      .from(teamTasks)
      .where(and(eq(teamTasks.id, id), ofTeams(teamsFor(me))))
      .get(),
    '任务不存在',
  )

/** A task that the user's own team made. In any other state than this one it is refused with the message. */
export function ownTask(id: string, me: Me, status: number, message: string): TeamTask {
  const task = taskOf(id)
  must(task?.orgId === me.orgId, '任务不存在')
  return must(task!.type === TaskType.OWN.value && task!.status === status && task!, message)
}

/** Code and names of the plan and item behind some tasks. */
export function planFieldsOf(tasks: TeamTask[]) {
  const plansOfTasks = rowsById(
    plans,
    tasks.map(({ planId }) => planId),
  )
  const items = rowsById(
    planItems,
    tasks.map(({ planListId }) => planListId),
  )
  return ({ planId, planListId }: TeamTask) => {
    const plan = plansOfTasks.get(planId ?? '')
    const item = items.get(planListId ?? '')
    return {
      planId: planId ?? '',
      planCode: plan?.planCode ?? '',
      planLabel: plan?.planName ?? '',
      planListId: planListId ?? '',
      planListLabel: item?.operationLabel ?? '',
    }
  }
}

/** What was given out of a task, and what still can be. */
const free = (task: TeamTask, { weight, surplusNum, givenNum }: ReturnType<ReturnType<typeof progressOfTasks>>) => ({
  givenNum,
  ...(isEnded(task) ? { weight: 0, surplusNum: surplusNum && 0 } : { weight: Math.max(0, weight), surplusNum }),
})

/** Team tasks with everything that pages show of them, and what the user's team can still give out of them. */
export function describeTasks(rows: TeamTask[], me: Me): TeamTaskRecord[] {
  const ids = rows.map(({ id }) => id)
  const planFields = planFieldsOf(rows)
  const progress = progressOfTasks(rows)
  const teamId = me.role === Role.district ? undefined : me.orgId
  const creatorOf = namesOf(rows.map(({ createdBy }) => createdBy))
  const units = orgNames()
  const teams = db.select().from(taskTeams).where(inArray(taskTeams.taskId, ids)).orderBy(asc(taskTeams.place)).all()
  const steps = db
    .select({
      taskId: planOperations.sourceId,
      id: operations.id,
      label: operations.label,
      operationCode: operations.operationCode,
    })
    .from(planOperations)
    .innerJoin(operations, eq(operations.id, planOperations.operationId))
    .where(inArray(planOperations.sourceId, ids))
    .orderBy(asc(operations.operationCode))
    .all()

  return rows.map(task => ({
    ...task,
    ...planFields(task),
    ...free(task, progress(task, teamId)),
    operationList: steps.filter(({ taskId }) => taskId === task.id),
    orgName: units.get(task.orgId) ?? '',
    jointOrgList: teams
      .filter(({ taskId, orgId }) => taskId === task.id && orgId !== task.orgId)
      .map(({ orgId }) => ({ orgId, orgName: units.get(orgId) ?? '' })),
    createdByName: creatorOf(task.createdBy),
  }))
}
