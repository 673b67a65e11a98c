import { index, integer, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words, workTexts } from '../../core/columns'

/** What a leader gives out: on a sub-task as it is now, on a daily task as it was when the day was over. */
const givenOut = () => ({
  taskName: text().notNull(),
  beginTime: text().notNull(),
  endTime: text().notNull(),
  /** Who carries it out and reports it. */
  directorId: text().notNull(),
  memberIds: text({ mode: 'json' }).$type<string[]>().notNull().default([]),
  taskNum: real().notNull(),
  unit: text().notNull(),
  weight: real().notNull(),
})

export const teamTasks = sqliteTable(
  'team_task',
  {
    id: text().primaryKey(),
    /** The team that is responsible. */
    orgId: text().notNull(),
    type: integer().notNull(),
    status: integer().notNull().default(0),
    taskName: text().notNull(),
    planId: text(),
    planListId: text(),
    beginTime: text().notNull(),
    endTime: text().notNull(),
    taskNum: real(),
    completedNum: real().notNull().default(0),
    schedule: real().notNull().default(0),
    unit: words(),
    introduction: words(),
    createdBy: text().notNull(),
    createdTime: text().notNull(),
    finishTime: text(),
    ...workTexts(),
  },
  task => [
    index('team_task_plan').on(task.planId, task.createdTime),
    index('team_task_item').on(task.planListId, task.createdTime),
  ],
)

/** The teams that work on a task: first the responsible one, then those that join in. */
export const taskTeams = sqliteTable(
  'task_team',
  {
    taskId: text().notNull(),
    orgId: text().notNull(),
    place: integer().notNull(),
  },
  team => [primaryKey({ columns: [team.taskId, team.orgId] }), index('task_team_org').on(team.orgId, team.taskId)],
)

export const subTasks = sqliteTable(
  'sub_task',
  {
    id: text().primaryKey(),
    teamTaskId: text().notNull(),
    /** The team that carries it out. */
    orgId: text().notNull(),
    type: integer().notNull(),
    status: integer().notNull().default(0),
    /** 1: hidden from all lists. The record stays because daily tasks refer to it. */
    isDeleted: integer().notNull().default(0),
    ...givenOut(),
    /** The operation of the task that it carries out. */
    operationId: text(),
    completedNum: real().notNull().default(0),
    createdTime: text().notNull(),
    ...workTexts(),
  },
  subTask => [
    index('sub_task_task').on(subTask.teamTaskId),
    index('sub_task_waiting').on(subTask.orgId, subTask.status),
  ],
)

/** Who ended a task, a sub-task or a daily task, and why. */
export const statusChanges = sqliteTable(
  'status_change',
  {
    id: text().primaryKey(),
    sourceId: text().notNull(),
    fromStatus: integer().notNull(),
    toStatus: integer().notNull(),
    remark: words(),
    userId: text().notNull(),
    createdTime: text().notNull(),
  },
  change => [index('status_change_source').on(change.sourceId)],
)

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
    ...givenOut(),
    /** Who issued it. */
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
    /** When it was reported. */
    reportTime: text(),
    /** 0: of a day that was assessed before others than its director counted as having had it. */
    isShared: integer().notNull().default(1),
    /** 1: it was closed when its day was over, and so was that day's work. */
    isLeftOpen: integer().notNull().default(0),
  },
  task => [
    // Holds all that lists are filtered by, so that they are searched and counted without reading the rows.
    index('daily_task_list').on(
      task.orgId,
      task.dailyTime,
      task.id,
      task.subTaskId,
      task.status,
      task.type,
      task.taskName,
      task.directorId,
      task.memberIds,
    ),
    index('daily_task_state').on(task.orgId, task.status, task.dailyTime, task.id, task.subTaskId),
    index('daily_task_director').on(task.directorId, task.status, task.dailyTime, task.id, task.subTaskId),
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
