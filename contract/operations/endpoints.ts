import { endpoint } from '../core/endpoint'
import { Amount, FileRecord, Id, Plus, Some, Text, Type, type Static } from '../core/schema'

export interface OperationCategory {
  id: string
  label: string
  children: OperationCategory[]
}
const OperationCategory = Type.Unsafe<OperationCategory>(
  Type.Recursive(This => Type.Object({ id: Id, label: Text, children: Type.Array(This) })),
)

/** One step of the work that the enterprise has a standard for; steps may consist of others. */
export const Operation = Type.Object({
  id: Id,
  label: Text,
  /** Empty for an operation at the top of its category. */
  parentId: Text,
  operationCode: Text,
  sort: Type.Integer(),
  /** Its usual share of the operation above it, in percent. */
  weight: Amount,
  /** How deep it lies, the top being 1. */
  rank: Type.Integer(),
})
export type Operation = Static<typeof Operation>

/** How an operation is carried out. The four texts may hold markup. */
export const OperationStandard = Type.Object({
  operationStandard: Text,
  /** The hazards. */
  safetyStandard: Text,
  /** The protective measures. */
  note: Text,
  description: Text,
  /** Hours of work for each person. */
  timeQuota: Amount,
  goodsList: Type.Array(Type.Object({ goodsCode: Text, name: Text, specsModel: Text, unit: Text, num: Amount })),
  fileList: Type.Array(FileRecord),
})
export type OperationStandard = Static<typeof OperationStandard>

/** An operation that a plan item, a task or a sub-task works by, with the standard that held when it was chosen. */
export const PlanOperation = Plus(OperationStandard, {
  id: Id,
  sourceId: Id,
  operationId: Id,
  operationCode: Text,
  label: Text,
})
export type PlanOperation = Static<typeof PlanOperation>

export const Unit = Type.Object({ id: Id, unit: Text })
export type Unit = Static<typeof Unit>

export const operations = {
  'GET /OperationCategory/tree': endpoint(Type.Object({}), Type.Array(OperationCategory)),
  /** Every operation of the category and of those below it, parents first. */
  'GET /Operation/tree': endpoint(Type.Object({ categoryId: Id }), Type.Array(Operation)),
  'GET /OperationStandard/findByOperationId': endpoint(Type.Object({ operationId: Id }), OperationStandard),
  'GET /PlanOperation/findById': endpoint(Type.Object({ id: Id }), PlanOperation),
  'GET /PlanOperation/findBySourceId': endpoint(Type.Object({ sourceId: Id }), Type.Array(PlanOperation)),
  'GET /Unit/query': endpoint(Some({ blurry: Text }), Type.Array(Unit)),
}
