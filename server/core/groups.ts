/** The ids of one node of a tree and of all below it. */
export function branchOf(nodes: readonly { id: string; parentId: string | null }[], id: string): string[] {
  const branch = [id]
  for (const above of branch) branch.push(...nodes.filter(({ parentId }) => parentId === above).map(({ id }) => id))
  return branch
}

/** The rows of a list by what they have in common, in the order in which they first appear. */
export function groupBy<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}
