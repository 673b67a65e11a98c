/** The smallest page that holds these places. Pages begin at multiples of their size. */
export function pageAround(from: number, to: number): { page: number; size: number } {
  let size = to - from
  while ((Math.floor(from / size) + 1) * size < to) size++
  return { page: Math.floor(from / size), size }
}

/** It is the same record, whatever has changed in it. */
export const keyOf = (row: unknown) => (row as { id?: string } | undefined)?.id ?? JSON.stringify(row)

/**
 * The known rows with those that were found from the place `start` on, up to the end of the list if they are the `last`
 * ones. Rows may have come or gone since, so they are joined where both have the same ones; nothing if there are none.
 */
export function joined<Row>(known: Row[], found: Row[], start: number, isLast: boolean): Row[] | undefined {
  const keys = new Set(found.map(keyOf))
  const common = known.flatMap((row, place) => (keys.has(keyOf(row)) ? [place] : []))
  if (!common.length) return start ? undefined : found
  const isEnd = isLast || start + found.length >= known.length
  return [...(start ? known.slice(0, common[0]) : []), ...found, ...(isEnd ? [] : known.slice(common.at(-1)! + 1))]
}
