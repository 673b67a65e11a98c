type Key = string | number | null | undefined
export type Branch<Row> = Row & { children?: Branch<Row>[] }
export type Node<Row> = Row & { label: unknown; value: unknown; children?: Node<Row>[]; parent?: Node<Row> }

/** Hangs each record under the one whose `id` is its `parentId`, and answers the roots. */
export function formartTree<Row extends { id: Key; parentId?: Key }>(list: Row[]): Branch<Row>[] {
  const families = new Map<Key, Branch<Row>[]>()
  for (const item of list as Branch<Row>[]) {
    if (!item.parentId) continue
    const family = families.get(item.parentId) ?? []
    family.push(item)
    families.set(item.parentId, family)
  }
  const roots = (list as Branch<Row>[]).filter(item => !item.parentId)
  const reached = [...roots]
  for (const item of reached) {
    const family = families.get(item.id)
    if (!family) continue
    // Handed out once: an id that comes again, even beneath itself, has no children left.
    families.delete(item.id)
    // A list that was hung before keeps each child once.
    item.children = [...new Set([...(item.children ?? []), ...family])]
    reached.push(...family)
  }
  return roots
}

/** All records of a forest in one list, level by level, each without its `children`. */
export function treeFormartList<Row extends object>(roots: Branch<Row>[]): Row[] {
  const reached = new Set(roots)
  for (const item of reached) {
    item.children?.forEach(child => reached.add(child))
    delete item.children
  }
  return [...reached]
}

/**
 * Like `formartTree`, with links back to the parents, and `label` and `value` from fields of any name.
 * Numeric ids come first, in their order. Who names an unknown parent is left out.
 */
export function listToTree<Row extends { parentId?: Key }>(
  list: Row[],
  idField = 'id' as keyof Row,
  labelField = 'label' as keyof Row,
): Node<Row>[] {
  const index: Record<string, Node<Row>> = Object.create(null)
  for (const row of list) {
    const fresh = { label: row[labelField], value: row[idField], children: undefined, parent: undefined }
    index[String(row[idField])] = Object.assign(row, fresh)
  }
  const items = Object.values(index)
  for (const item of items) {
    const parent = item.parentId ? index[item.parentId] : undefined
    if (!parent) continue
    const siblings = (parent.children ??= [])
    siblings.push(item)
    item.parent = parent
  }
  return items.filter(item => !item.parentId)
}
