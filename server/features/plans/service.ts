import { and, asc, desc, eq, inArray, lt, sql } from 'drizzle-orm'
import { hundredths, isQuantity, minus, sum } from '../../../contract/core/amounts'
import { PlanListStatus, PlanStatus } from '../../../contract/core/taskModel'
import type { WorkTexts } from '../../../contract/plans/endpoints'
import { scheduleOf, tooMuchGiven } from '../../../contract/tasks/progress'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { districtOf } from '../directory/service'
import { planItems, plans } from './tables'

const { Finish, DelayFinish, Pause, Cancel } = PlanStatus
const over: number[] = [Finish.value, DelayFinish.value, Cancel.value]

export type Plan = typeof plans.$inferSelect
export type PlanItem = typeof planItems.$inferSelect

/** How a piece of work is to be done, as its plan item hands it on to tasks and they to sub-tasks. */
export const textsOf = <Work extends Partial<WorkTexts>>({
  operationStandard,
  safetyStandard,
  note,
  description,
}: Work): Pick<Work, keyof WorkTexts> => ({ operationStandard, safetyStandard, note, description })

/**
 * Marks plans as delayed once their last day is over, also those that were never begun. There is no timer: it is called
 * before plans are read.
 */
export function noteDelays(): void {
  db.update(plans)
    .set({ planStatus: PlanStatus.Delay.value })
    .where(
      and(
        inArray(plans.planStatus, [PlanStatus.NotStart.value, PlanStatus.Processing.value]),
        lt(plans.endTime, today()),
      ),
    )
    .run()
}

/** Plans belong to districts: their people and those of their teams see them. */
export const ownPlans = (me: Me) => {
  noteDelays()
  return eq(plans.orgId, districtOf(me.orgId).id)
}

/** What is still going on comes first, and the newest of it. */
export const plansInOrder = [sql`${inArray(plans.planStatus, over)}`, desc(plans.createdTime), desc(plans.id)]

export const planOf = (id: string): Plan | undefined => findRow(plans, id)

export const itemsOf = (planId: string): PlanItem[] =>
  db.select().from(planItems).where(eq(planItems.planId, planId)).orderBy(asc(planItems.place)).all()

export const itemOf = (id: string): PlanItem | undefined => findRow(planItems, id)

/** Gives a team part of a plan item. The first time, this starts the item and its plan. */
export function allocate(item: PlanItem, plan: Plan, num: number): void {
  if (plan.planStatus === PlanStatus.Pause.value || plan.planStatus === PlanStatus.Cancel.value)
    refuse('该计划已暂停或取消，不能分派')
  if (item.operationStatus === PlanListStatus.COMPLETED.value) refuse('该任务已完成，不能分派')
  if (!isQuantity(num)) refuse('分派数量不能为0')
  const left = minus(item.taskNum, item.allocatedNum)
  if (hundredths(num) > hundredths(left)) refuse(tooMuchGiven(left, item.unit))
  db.update(planItems)
    .set({
      allocatedNum: sum([item.allocatedNum, num]),
      operationStatus: item.operationStatus || PlanListStatus.IN_PROGRESS.value,
    })
    .where(eq(planItems.id, item.id))
    .run()
  if (plan.planStatus === PlanStatus.NotStart.value) {
    db.update(plans).set({ planStatus: PlanStatus.Processing.value }).where(eq(plans.id, plan.id)).run()
  }
}

const isHeld = ({ planStatus }: Plan) => planStatus === Pause.value || over.includes(planStatus)

interface Work {
  /** How much of each item of a plan counts as done, which may be more or less than the quantity that is told. */
  doneOf: (planId: string) => (itemId: string) => number
  /** The last day of work on a plan. */
  lastDay: (planId: string) => string
}

/** Stores how much of an item the teams have done, and updates the progress of its plan. */
export function recordProgress(itemId: string, completedNum: number, { doneOf, lastDay }: Work): void {
  const { planId, taskNum } = must(itemOf(itemId), '计划任务不存在')
  const done = doneOf(planId)
  const isDone = hundredths(done(itemId)) >= hundredths(taskNum)
  db.update(planItems)
    .set({ completedNum, ...(isDone && { operationStatus: PlanListStatus.COMPLETED.value }) })
    .where(eq(planItems.id, itemId))
    .run()

  const plan = planOf(planId)!
  const items = itemsOf(planId)
  const isFinished =
    items.every(({ operationStatus }) => operationStatus === PlanListStatus.COMPLETED.value) && !isHeld(plan)
  db.update(plans)
    .set({
      planSchedule: scheduleOf(items.map(item => ({ ...item, completedNum: done(item.id) }))),
      ...(isFinished && { planStatus: (lastDay(planId) > plan.endTime ? DelayFinish : Finish).value }),
    })
    .where(eq(plans.id, planId))
    .run()
}
