import { and, asc, eq, getTableColumns, notInArray, type SQL } from 'drizzle-orm'
import type { Operation, OperationStandard, PlanOperation } from '../../../contract/operations/endpoints'
import { db } from '../../core/database'
import { newId } from '../../core/ids'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import { operations, operationStandards, planOperations } from './tables'

export const findOperations = (where: SQL): Operation[] =>
  db
    .select()
    .from(operations)
    .where(where)
    .orderBy(asc(operations.rank), asc(operations.sort), asc(operations.id))
    .all()
    .map(operation => ({ ...operation, parentId: operation.parentId ?? '' }))

export const findOperation = (id: string) => findRow(operations, id)

const { id: _, ...standard } = getTableColumns(operationStandards)

/** The standard of an operation as it holds now. */
export const standardOf = (operationId: string): OperationStandard | undefined =>
  db
    .select(standard)
    .from(operations)
    .innerJoin(operationStandards, eq(operationStandards.id, operations.standardId))
    .where(eq(operations.id, operationId))
    .get()

const add = (sourceId: string, operationId: string, standardId: string) =>
  db
    .insert(planOperations)
    .values({ id: newId(), sourceId, operationId, standardId })
    .onConflictDoUpdate({ target: [planOperations.sourceId, planOperations.operationId], set: { standardId } })
    .run()

/** Attaches an operation to a plan item, task or sub-task, with the standard that holds now. */
export function copyStandard(sourceId: string, operationId: string): void {
  const { standardId } = must(findOperation(operationId), '所选工序不存在')
  add(sourceId, operationId, standardId)
}

/**
 * Copies the operations of one record to another, with the standards that they have there; with `operationId` only that
 * one.
 */
export function inheritStandards(sourceId: string, fromSourceId: string, operationId?: string): void {
  db.select()
    .from(planOperations)
    .where(and(eq(planOperations.sourceId, fromSourceId), equals(planOperations.operationId, operationId)))
    .all()
    .forEach(operation => add(sourceId, operation.operationId, operation.standardId))
}

/** `kept` names the operations that stay. */
export function dropStandards(sourceId: string, kept: string[] = []): void {
  db.delete(planOperations)
    .where(and(eq(planOperations.sourceId, sourceId), notInArray(planOperations.operationId, kept)))
    .run()
}

export const findPlanOperations = (where: SQL): PlanOperation[] =>
  db
    .select({
      ...standard,
      id: planOperations.id,
      sourceId: planOperations.sourceId,
      operationId: operations.id,
      operationCode: operations.operationCode,
      label: operations.label,
    })
    .from(planOperations)
    .innerJoin(operations, eq(operations.id, planOperations.operationId))
    .innerJoin(operationStandards, eq(operationStandards.id, planOperations.standardId))
    .where(where)
    .orderBy(asc(operations.operationCode), asc(planOperations.id))
    .all()

/** The standard by which a plan item or sub-task is carried out, which has one operation. */
export const standardBySource = (sourceId: string): PlanOperation | undefined =>
  findPlanOperations(eq(planOperations.sourceId, sourceId))[0]

/**
 * The operations of a task, flat. `id` names the task's own record, `operationId` and `parentId`
 * those of the library; an operation whose parent is not in the list stands at the top.
 */
export function operationTreeOf(sourceId: string, blurry?: string) {
  const rows = db
    .select({
      id: planOperations.id,
      operationId: operations.id,
      parentId: operations.parentId,
      operationCode: operations.operationCode,
      label: operations.label,
    })
    .from(planOperations)
    .innerJoin(operations, eq(operations.id, planOperations.operationId))
    .where(and(eq(planOperations.sourceId, sourceId), contains(blurry, operations.label, operations.operationCode)))
    .orderBy(asc(operations.rank), asc(operations.sort), asc(operations.operationCode))
    .all()
  const listed = new Set(rows.map(({ operationId }) => operationId))
  return rows.map(row => ({ ...row, parentId: row.parentId && listed.has(row.parentId) ? row.parentId : '' }))
}
