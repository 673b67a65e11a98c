/*
 * Defines the SQLite tables for shift handovers, for the tools and for the tree of tool
 * categories. A handover keeps its tasks and tools as JSON lists inside its own row, so it stays
 * as written when the tool table changes later. No foreign keys are declared, so the code that
 * writes the ids has to keep them valid.
 */
import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/**
 * This shape exists at compile time only. Nothing compares stored JSON with it on reading, so rows
 * written before a change of fields keep their old shape.
 */
interface TaskRow {
  body: string
  taskNum: number
  unit: string
  completedNum: number
  taskStatus: number
}
interface ToolRow {
  toolsId: string
  code: string
  name: string
  specsModel: string
  num: number
  unit: string
}

/** What one shift hands over to the next, as it stood then. */
export const handovers = sqliteTable(
  'handover',
  {
    id: text().primaryKey(),
    /** 0: waits for the next director. 1: confirmed. */
    taskStatus: integer().notNull().default(0),
    planId: text().notNull(),
    planName: text().notNull(),
    onDutyDate: text().notNull(),
    onDutyClass: text().notNull(),
    onDutyTeamId: text().notNull(),
    createdBy: text().notNull(),
    createdTime: text().notNull(),
    nextShiftDate: text().notNull(),
    nextShiftClass: text().notNull(),
    nextShiftTeamId: text().notNull(),
    nextShiftDirectorId: text().notNull(),
    description: words(),
    taskList: text({ mode: 'json' }).notNull().$type<TaskRow[]>(),
    toolList: text({ mode: 'json' }).notNull().$type<ToolRow[]>(),
  },
  row => [
    index('handover_next').on(row.nextShiftDirectorId, row.taskStatus),
    index('handover_creator').on(row.createdBy),
  ],
)

/** The tools that shifts hand on to each other. */
export const tools = sqliteTable(
  'tool',
  {
    id: text().primaryKey(),
    typeId: text().notNull(),
    code: text().notNull(),
    name: text().notNull(),
    specsModel: words(),
    unit: text().notNull(),
  },
  tool => [uniqueIndex('tool_code').on(tool.code)],
)

/**
 * A root category has a null `parentId`.
 */
export const toolCategories = sqliteTable('tool_category', {
  id: text().primaryKey(),
  parentId: text(),
  label: text().notNull(),
})
