import { ref, watch, type Ref } from 'vue'

/**
 * The rows that a form fills in. Loaded anew they are as they are now, but for those in which the user has changed
 * something: they stay as he left them, unless somebody else has settled them.
 */
export function useEntries<Row extends object>(
  loaded: () => Row[] | undefined,
  keyOf: (row: Row) => string,
  isSettled: (row: Row) => boolean,
): Ref<Row[]> {
  const rows = ref([]) as Ref<Row[]>
  let before = new Map<string, string>()
  watch(loaded, (now = []) => {
    const changed = new Map(
      rows.value.map(row => [keyOf(row), row] as const).filter(([key, row]) => JSON.stringify(row) !== before.get(key)),
    )
    before = new Map(now.map(row => [keyOf(row), JSON.stringify(row)]))
    rows.value = now.map(row => (!isSettled(row) && changed.get(keyOf(row))) || row)
  })
  return rows
}
