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
 * ones. Rows may have come or gone since, so they are joined where both have the same ones. Without any, or when they have
 * changed places, nobody knows where the others belong: what was found begins the list, or nothing is answered.
 */
export function joined<Row>(known: Row[], found: Row[], start: number, isLast: boolean): Row[] | undefined {
  const places = new Map(known.map((row, place) => [keyOf(row), place]))
  const common = found.flatMap(row => places.get(keyOf(row)) ?? [])
  const isInOrder = common.every((place, index) => !index || place > common[index - 1]!)
  if (!common.length || !isInOrder) return start ? undefined : found
  const isEnd = isLast || start + found.length >= known.length
  return [...(start ? known.slice(0, common[0]) : []), ...found, ...(isEnd ? [] : known.slice(common.at(-1)! + 1))]
}
