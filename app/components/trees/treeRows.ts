import { computed, shallowReactive, shallowRef, watch } from 'vue'

/** A record of a tree as a row of the list that shows it. */
export interface TreeRow<Item = unknown> {
  /** Made of positions, because ids may occur twice. */
  key: string
  id: string | number
  name: string
  source: Item
  /** Its parents, the root first. */
  above: TreeRow<Item>[]
  children: TreeRow<Item>[]
  isBranch: boolean
  isOpen: boolean
  isChecked: boolean
}

interface Keys {
  idKey: string
  labelKey: string
}

export function treeRow<Item extends object>(
  source: Item,
  place: number,
  { idKey, labelKey }: Keys,
  parent?: TreeRow<Item>,
): TreeRow<Item> {
  const { [idKey]: id, [labelKey]: name, checked } = source as Record<string, unknown>
  return shallowReactive({
    key: `${parent?.key ?? ''}/${place}`,
    id: id as string,
    name: name as string,
    source,
    above: parent ? [...parent.above, parent] : [],
    children: [],
    isBranch: false,
    isOpen: false,
    isChecked: checked === true,
  })
}

/** All rows in one list. Rows below one that `enters` refuses are left out. */
export const flatRows = <Item>(
  rows: TreeRow<Item>[],
  enters: (row: TreeRow<Item>) => boolean = () => true,
): TreeRow<Item>[] => rows.flatMap(row => (enters(row) ? [row, ...flatRows(row.children, enters)] : [row]))

export const shownRows = <Item>(rows: TreeRow<Item>[]) => flatRows(rows, row => row.isOpen)

/** A folding tree of records with `children`. The parents of checked records are open at first. */
export function useTreeRows<Item extends { children?: Item[] }>(
  tree: () => Item[],
  options: Keys & { depth?: number },
) {
  const roots = shallowRef<TreeRow<Item>[]>([])
  const rows = computed(() => flatRows(roots.value))
  const { depth = Infinity } = options

  const grow = (items: Item[], parent?: TreeRow<Item>): TreeRow<Item>[] =>
    items.map((source, place) => {
      const row = treeRow(source, place, options, parent)
      if (row.above.length < depth - 1) row.children = grow(source.children ?? [], row)
      row.isBranch = !!row.children.length
      return row
    })

  watch(
    tree,
    items => {
      roots.value = grow(items)
      rows.value.filter(row => row.isChecked).forEach(row => row.above.forEach(parent => (parent.isOpen = true)))
    },
    { immediate: true },
  )

  return {
    rows,
    shown: computed(() => shownRows(roots.value)),
    /** Branches below keep their state, unless `foldAll` folds them too. */
    fold(row: TreeRow<Item>, foldAll = false) {
      row.isOpen = !row.isOpen
      if (foldAll) flatRows(row.children).forEach(child => (child.isOpen = false))
    },
  }
}
