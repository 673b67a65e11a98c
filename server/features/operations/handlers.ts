/*
 * Answers the requests that read categories, operations, standards and units. Records come through
 * the service or straight from the tables, and where a single one is asked for, `must` refuses
 * with a message if there is none.
 */
import { asc, eq, inArray } from 'drizzle-orm'
import type { OperationCategory, operations as endpoints } from '../../../contract/operations/endpoints'
import { db } from '../../core/database'
import { branchOf } from '../../core/groups'
import { must } from '../../core/refusal'
import { contains } from '../../core/search'
import type { Handlers } from '../../core/session'
import { findOperations, findPlanOperations, standardOf } from './service'
import { operationCategories, operations, planOperations, units } from './tables'

const allCategories = () =>
  db.select().from(operationCategories).orderBy(asc(operationCategories.sort), asc(operationCategories.id)).all()

function categoryTree(): OperationCategory[] {
  const all = allCategories()
  // Each level filters the same list, so the order of the query holds within it. A category whose
  // parent does not exist is never reached from `null` and stays out of the tree.
  const below = (parent: string | null): OperationCategory[] =>
    all.filter(({ parentId }) => parentId === parent).map(({ id, label }) => ({ id, label, children: below(id) }))
  return below(null)
}

/**
 * A category also brings the operations of the categories below it.
 */
export const operationsHandlers: Handlers<typeof endpoints> = {
  'GET /OperationCategory/tree': categoryTree,
  'GET /Operation/tree': ({ categoryId }) =>
    findOperations(inArray(operations.categoryId, branchOf(allCategories(), categoryId))),
  'GET /OperationStandard/findByOperationId': ({ operationId }) => must(standardOf(operationId), '未找到该工序的标准'),
  'GET /PlanOperation/findById': ({ id }) =>
    must(findPlanOperations(eq(planOperations.id, id))[0], '未找到该工序的标准'),
  'GET /PlanOperation/findBySourceId': ({ sourceId }) => findPlanOperations(eq(planOperations.sourceId, sourceId)),
  'GET /Unit/query': ({ blurry }) =>
    db.select().from(units).where(contains(blurry, units.unit)).orderBy(asc(units.sort), asc(units.id)).all(),
}
