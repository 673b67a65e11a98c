import type { Operation } from '../../../contract/operations/endpoints'

/** A chosen operation with its parents, the root first. */
export type ChosenOperation = Operation & { parents: Record<string, string | number>[] }
