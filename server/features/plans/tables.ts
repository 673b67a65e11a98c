/*
 * Stores the plans of the districts and, in a second table, the items that a plan is made of.
 * Items name their plan in planId and keep their order in place. Amounts begin at zero: allocate
 * raises allocatedNum, while recordProgress writes completedNum and then works out planSchedule
 * anew for the whole plan.
 */
import { index, integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { words, workTexts } from '../../core/columns'

/**
 * A planCode has to be unique within its district, not across districts. The index on planStatus
 * and endTime matches the condition by which noteDelays looks for overdue plans.
 */
export const plans = sqliteTable(
  'plan',
  {
    id: text().primaryKey(),
    /** The district. */
    orgId: text().notNull(),
    planCode: text().notNull(),
    planName: text().notNull(),
    planStatus: integer().notNull().default(0),
    directorIds: text({ mode: 'json' }).$type<string[]>().notNull(),
    /** The same people as text, for the search. */
    directorName: text().notNull(),
    planNum: real(),
    unit: words(),
    beginTime: text().notNull(),
    endTime: text().notNull(),
    description: words(),
    planSchedule: real().notNull().default(0),
    createdBy: text().notNull(),
    createdTime: text().notNull(),
  },
  plan => [
    uniqueIndex('plan_code').on(plan.orgId, plan.planCode),
    index('plan_begin').on(plan.orgId, plan.beginTime),
    index('plan_status').on(plan.planStatus, plan.endTime),
  ],
)

/**
 * In allocate, taskNum is the ceiling for allocatedNum: with 10 wanted and 7 given away, more than
 * 3 is refused.
 */
export const planItems = sqliteTable(
  'plan_item',
  {
    id: text().primaryKey(),
    planId: text().notNull(),
    place: integer().notNull(),
    isStandard: integer().notNull(),
    operationId: words(),
    operationCode: words(),
    operationLabel: text().notNull(),
    operationStatus: integer().notNull().default(0),
    taskNum: real().notNull(),
    allocatedNum: real().notNull().default(0),
    completedNum: real().notNull().default(0),
    unit: text().notNull(),
    weight: real().notNull(),
    beginTime: text().notNull(),
    endTime: text().notNull(),
    ...workTexts(),
  },
  item => [index('plan_item_plan').on(item.planId, item.place)],
)
