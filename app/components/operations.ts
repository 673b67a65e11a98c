import type { Operation } from '../../contract/operations/endpoints'

/** An operation as its chooser answers it, with those that it is a part of, from the top down. */
export type ChosenOperation = Operation & { parents: Record<string, string | number>[] }
