import { index, integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** One day's work on a sub-task. */
export const dailyTasks = sqliteTable(
  'daily_task',
  {
    id: text().primaryKey(),
    subTaskId: text().notNull(),
    orgId: text().notNull(),
    type: integer().notNull(),
    status: integer().notNull(),
    dailyTime: text().notNull(),
    /** Who carries it out and reports it, and who issued it. */
    directorId: text().notNull(),
    assignId: text().notNull(),
    createdTime: text().notNull(),
    completedNum: real(),
    completedHours: real(),
    precautions: words(),
    verifyCompletedNum: real(),
    verifyCompletedHours: real(),
    /** What the leader made of the remark. */
    verifyPrecautions: words(),
    verifyBy: text(),
    verifyTime: text(),
  },
  task => [
    // Holds all that lists are filtered by, so that they are searched and counted without reading the rows.
    index('daily_task_list').on(task.orgId, task.dailyTime, task.id, task.subTaskId, task.status, task.type),
    index('daily_task_state').on(task.orgId, task.status, task.dailyTime, task.id, task.subTaskId),
    index('daily_task_director').on(task.directorId, task.status, task.dailyTime, task.id),
    index('daily_task_assign').on(task.assignId, task.status, task.dailyTime, task.id),
    index('daily_task_sub').on(task.subTaskId, task.status),
  ],
)

/** Goods that a daily task used, as they were called and priced then. */
export const dailyTaskGoods = sqliteTable(
  'daily_task_goods',
  {
    id: text().primaryKey(),
    dailyTaskId: text().notNull(),
    place: integer().notNull(),
    goodsId: text().notNull(),
    goodsCode: text().notNull(),
    name: text().notNull(),
    specsModel: words(),
    unit: text().notNull(),
    price: real().notNull(),
    categoryId: words(),
    categoryName: words(),
    num: real().notNull(),
    verifyNum: real(),
  },
  row => [index('daily_task_goods_task').on(row.dailyTaskId, row.place)],
)
