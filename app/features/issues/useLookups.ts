import { getCurrentScope } from 'vue'
import type { IssueKind } from '../../../contract/issues/kinds'
import { useDict } from '../../core/dict'
import { fdict } from '../../core/filters'

export type Lookups = ReturnType<typeof useLookups>

/** What the codes of records stand for. The dictionaries of these kinds are asked for at once, with the records. */
export function useLookups(...kinds: IssueKind[]) {
  const dicts = ['urgency_degree', 'check_level', ...kinds.flatMap(({ typeDict }) => typeDict ?? [])]
  const known = new Map(dicts.map(dict => [dict, useDict(dict)]))
  const scope = getCurrentScope()!
  return {
    label(dict: string, code?: string | null): string {
      if (!known.has(dict))
        known.set(
          dict,
          scope.run(() => useDict(dict))!,
        )
      return fdict(code, known.get(dict)!.value)
    },
  }
}
