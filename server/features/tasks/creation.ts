/*
 * Writes the tasks of teams: a district hands out part of a plan's item, or a team gets a task of
 * its own, which can be edited until it starts. A new task gets its row first, then its teams,
 * then the standards of its operations, all tied by one new id. `written` checks and shapes the
 * fields for both creating and editing. `updateTask` can refuse after it has written, so it has to
 * run in a transaction for the refusal to undo the changes.
 */
import { and, eq } from 'drizzle-orm'
import type { Allocation, EditedTask, NewTask } from '../../../contract/tasks/endpoints'
import { isQuantity, minus } from '../../../contract/core/amounts'
import { TaskStatus } from '../../../contract/core/taskModel'
import { MessageType } from '../../../contract/messages/types'
import { TaskType } from '../../../contract/tasks/types'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, period, QUANTITY } from '../../core/forms'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { districtOf, leadersOf, teamsOf } from '../directory/service'
import { copyStandard, dropStandards, inheritStandards } from '../operations/service'
import { allocate, itemOf, planOf, textsOf } from '../plans/service'
import { sendMessage } from '../messages/service'
import { editedTask } from './forms'
import { isTooMuch, progressOfTasks } from './shares'
import { ownTask } from './teamTasks'
import { subTasks, taskTeams, teamTasks } from './tables'

/** A district gives a part of a plan's item to a team, which others may join. */
export function issueTask(sent: Allocation, me: Me): void {
  const item = must(itemOf(sent.planListId), '计划任务不存在')
  const plan = planOf(item.planId)!
  // An item of another district gets the same answer as one that does not exist.
  must(plan.orgId === me.orgId, '计划任务不存在')
  // The responsible team comes first and repeats are dropped: t1 with the joint teams t2 and t1
  // gives t1, t2. The order matters, as it becomes `place` below, with 0 for the responsible team.
  const teams = [...new Set([sent.orgId, ...sent.jointOrgList.map(({ orgId }) => orgId)])]
  const own = teamsOf(me.orgId).map(({ id }) => id)
  if (!teams.every(id => own.includes(id))) refuse('请选择本区队的班组')
  // A joint team may lack a leader; it then just adds nobody to the message.
  if (!leadersOf(sent.orgId).length) refuse('责任班组没有班组长，请选择其他班组')
  const taskNum = Number(sent.taskNum)
  allocate(item, plan, taskNum)

  const id = newId()
  // A missing code or label leaves no stray dash: "A1" and "Drilling" give "A1-Drilling", the
  // label alone gives "Drilling".
  const taskName = [item.operationCode, item.operationLabel].filter(Boolean).join('-')
  db.insert(teamTasks)
    .values({
      id,
      orgId: sent.orgId,
      type: TaskType.DISTRICT.value,
      taskName,
      planId: plan.id,
      planListId: item.id,
      ...period(sent),
      taskNum,
      unit: item.unit,
      introduction: sent.introduction?.trim(),
      createdBy: me.id,
      createdTime: now(),
      ...textsOf(item),
    })
    .run()
  db.insert(taskTeams)
    .values(teams.map((orgId, place) => ({ taskId: id, orgId, place })))
    .run()
  inheritStandards(id, item.id)
  sendMessage({
    type: MessageType.task,
    title: '计划下发',
    context: `${me.name}向您的班组分派了任务“${taskName}”，数量${taskNum}${item.unit}。`,
    receiveIds: teams.flatMap(leadersOf).map(leader => leader.id),
  })
}

function written(sent: NewTask, me: Me) {
  const hasQuantity = sent.taskNum !== undefined
  if (hasQuantity && !isQuantity(sent.taskNum)) refuse(QUANTITY)
  // A plan that is not found has no unit to compare, so it is refused like one of another
  // district.
  if (sent.planId) must(planOf(sent.planId)?.orgId === districtOf(me.orgId).id, '所选计划不存在')
  // What was left out becomes null or '' and not undefined, because drizzle skips undefined values
  // in an update and the old ones would stay.
  return {
    planId: sent.planId ?? null,
    taskName: filled(sent.taskName, '请输入任务名称'),
    ...period(sent),
    taskNum: hasQuantity ? Number(sent.taskNum) : null,
    unit: sent.unit ?? '',
    introduction: sent.introduction ?? '',
  }
}

/** A leader gives his team a task of its own. */
export function createTask(sent: NewTask, me: Me): void {
  const id = newId()
  db.insert(teamTasks)
    .values({
      id,
      orgId: me.orgId,
      type: TaskType.OWN.value,
      ...written(sent, me),
      createdBy: me.id,
      createdTime: now(),
    })
    .run()
  db.insert(taskTeams).values({ taskId: id, orgId: me.orgId, place: 0 }).run()
  sent.operationList.forEach(({ operationId }) => copyStandard(id, operationId))
}

export function updateTask(form: EditedTask, me: Me): void {
  const task = ownTask(form.id, me, TaskStatus.NOT_STARTED.value, '只能编辑班组创建的未开始任务')
  const { id, unit } = task
  const sent = editedTask(form, task, me)
  const values = written(sent, me)
  // Has to be measured before the update, as the later check compares the new surplus with this
  // one.
  const before = progressOfTasks([task])(task)
  db.update(teamTasks).set(values).where(eq(teamTasks.id, id)).run()
  // Work in another unit would not count for the task.
  if (unit && values.unit)
    db.update(subTasks)
      .set({ unit: values.unit })
      .where(and(eq(subTasks.teamTaskId, id), eq(subTasks.unit, unit)))
      .run()
  // Measured once the sub-tasks have the new unit, so that their work counts against the new
  // quantity. With a quantity of 10 and a surplus of -2, the message names 10 - (-2) = 12 as given
  // out.
  const changed = { ...task, ...values }
  const { surplusNum } = progressOfTasks([changed])(changed)
  if (isTooMuch(surplusNum, before.surplusNum))
    refuse(`数量不能小于已分派数量${minus(values.taskNum!, surplusNum)}${values.unit}`)
  // Its sub-tasks still need the operations that they carry out.
  const inWork = db
    .select()
    .from(subTasks)
    .where(eq(subTasks.teamTaskId, id))
    .all()
    .flatMap(({ operationId }) => operationId ?? [])
  // If the form sends operation A while a sub-task carries out B, both are kept and the others
  // dropped.
  const kept = new Set([...sent.operationList.map(({ operationId }) => operationId), ...inWork])
  dropStandards(id, [...kept])
  kept.forEach(operationId => copyStandard(id, operationId))
}
