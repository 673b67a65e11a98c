/*
 * Checks a submitted plan and stores it as one row in `plans` and one in `planItems` for each
 * item. `addPlan` checks the plan's own fields before inserting it, then hands the items to
 * `addItem` in order, and compares the total weight last. A refusal can therefore come after rows
 * are written, so a refused plan leaves nothing behind only if the request as a whole is undone.
 */
import { and, eq } from 'drizzle-orm'
import type { NewPlan } from '../../../contract/plans/endpoints'
import { hundredths, isQuantity, sum } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, period, QUANTITY } from '../../core/forms'
import { newId } from '../../core/ids'
import { count } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { personText, usersById } from '../directory/service'
import { copyStandard, findOperation } from '../operations/service'
import { textsOf } from './service'
import { planItems, plans } from './tables'

/** Adds a plan with its items, whose weights must add up to exactly 100. */
export function addPlan(sent: NewPlan, me: Me): void {
  const planCode = filled(sent.planCode, '请填写计划编码')
  const planName = filled(sent.planName, '请填写计划名称')
  // A code has to be unique only within one district, so the organisation is part of the
  // condition.
  if (count(plans, and(eq(plans.orgId, me.orgId), eq(plans.planCode, planCode)))) refuse('计划编码已存在')
  if (sent.planNum !== undefined && !isQuantity(sent.planNum)) refuse(QUANTITY)
  // Duplicates go first, because the next check compares sizes: two different ids of which one is
  // known give 1 < 2 and are refused. After that every id has its user, which the `!` below relies
  // on.
  const directorIds = [...new Set(sent.directorList.map(({ id }) => id))]
  const directors = usersById(directorIds)
  if (!directorIds.length || directors.size < directorIds.length) refuse('请选择负责人')

  const planId = newId()
  const plan = {
    id: planId,
    orgId: me.orgId,
    planCode,
    planName,
    directorIds,
    directorName: personText(...directorIds.map(id => directors.get(id)!)),
    planNum: sent.planNum === undefined ? null : Number(sent.planNum),
    unit: sent.unit,
    ...period(sent, '计划开始时间不能大于结束时间'),
    description: sent.description?.trim(),
    createdBy: me.id,
    createdTime: now(),
  }
  db.insert(plans).values(plan).run()

  if (!sent.planListList.length) refuse('请添加任务')
  sent.planListList.forEach((item, place) => addItem(planId, item, place))
  // Both sides are compared as hundredths, so that 10.34, 31.46, 51.46 and 6.74 pass whatever
  // binary fractions do to their sum, while 50 and 49.99 are refused.
  if (hundredths(sum(sent.planListList.map(({ weight }) => weight))) !== hundredths(100)) refuse('权重之和必须为100')
}

function addItem(planId: string, item: NewPlan['planListList'][number], place: number): void {
  const name = `任务${place + 1}`
  // An item without an operation is work in its own words: it must then bring its own label and
  // texts, while a standard item takes its label from the operation and ignores the one sent.
  const operation = item.isStandard ? must(findOperation(item.operationId ?? ''), `${name}的工序不存在`) : undefined
  if (!isQuantity(item.taskNum)) refuse(`${name}${QUANTITY}`)
  if (hundredths(item.weight) < 0) refuse(`${name}权重不能小于0`)
  const id = newId()
  db.insert(planItems)
    .values({
      id,
      planId,
      place,
      isStandard: Number(!!operation),
      operationId: operation?.id,
      operationCode: operation?.operationCode,
      operationLabel: operation?.label ?? filled(item.operationLabel, `${name}请输入任务内容`),
      taskNum: Number(item.taskNum),
      weight: Number(item.weight),
      unit: filled(item.unit, `${name}请选择计量单位`),
      ...period(item, `${name}开始时间不能大于结束时间`),
      ...(!operation && textsOf(item)),
    })
    .run()
  // The standard is copied under the item's id, so this needs the id that was just inserted.
  if (operation) copyStandard(id, operation.id)
}
