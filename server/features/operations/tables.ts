import { index, integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { OperationStandard } from '../../../contract/operations/endpoints'
import { files, items, workTexts } from '../../core/columns'

export const operationCategories = sqliteTable('operation_category', {
  id: text().primaryKey(),
  label: text().notNull(),
  parentId: text(),
  sort: integer().notNull().default(0),
})

/**
 * How an operation is carried out. A standard is never changed: a new version is a new record, so
 * that plans and tasks keep the one by which they were made.
 */
export const operationStandards = sqliteTable('operation_standard', {
  id: text().primaryKey(),
  ...workTexts(),
  timeQuota: real().notNull().default(0),
  goodsList: items<OperationStandard['goodsList'][number]>('goodsCode'),
  fileList: files(),
})

export const operations = sqliteTable(
  'operation',
  {
    id: text().primaryKey(),
    categoryId: text().notNull(),
    parentId: text(),
    label: text().notNull(),
    operationCode: text().notNull(),
    sort: integer().notNull().default(0),
    weight: real().notNull().default(0),
    rank: integer().notNull().default(1),
    /** The standard that holds now. */
    standardId: text().notNull(),
  },
  operation => [index('operation_category_rank').on(operation.categoryId, operation.rank, operation.sort)],
)

/** An operation by which a plan item, a task or a sub-task works: the source. */
export const planOperations = sqliteTable(
  'plan_operation',
  {
    id: text().primaryKey(),
    sourceId: text().notNull(),
    operationId: text().notNull(),
    standardId: text().notNull(),
  },
  operation => [uniqueIndex('plan_operation_source').on(operation.sourceId, operation.operationId)],
)

export const units = sqliteTable(
  'unit',
  {
    id: text().primaryKey(),
    unit: text().notNull(),
    sort: integer().notNull().default(0),
  },
  unit => [uniqueIndex('unit_name').on(unit.unit)],
)
