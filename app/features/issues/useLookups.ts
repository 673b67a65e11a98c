import { useDict } from '../../core/dict'
import { fdict } from '../../core/filters'

export type Lookups = ReturnType<typeof useLookups>

/** What the codes of records stand for. Each dictionary is asked for when a row first needs it, and filled in when it comes. */
export function useLookups() {
  const known = new Map<string, ReturnType<typeof useDict>>()
  return {
    label(dict: string, code?: string | null): string {
      if (!known.has(dict)) known.set(dict, useDict(dict))
      return fdict(code, known.get(dict)!.value)
    },
  }
}
