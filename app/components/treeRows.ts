import { computed, shallowReactive, shallowRef, watch } from 'vue'

/** A record in its place in the tree. */
export interface TreeRow<Item = unknown> {
  /** Its place: ids may come twice. */
  key: string
  id: string | number
  name: string
  source: Item
  /** From the root down. */
  above: TreeRow<Item>[]
  children: TreeRow<Item>[]
  isBranch: boolean
  isOpen: boolean
  isChecked: boolean
}

interface Keys { idKey: string, labelKey: string }

export function treeRow<Item extends object>(source: Item, place: number, { idKey, labelKey }: Keys, parent?: TreeRow<Item>): TreeRow<Item> {
  const { [idKey]: id, [labelKey]: name, checked } = source as Record<string, unknown>
  return shallowReactive({
    key: `${parent?.key ?? ''}/${place}`, id: id as string, name: name as string, source, above: parent ? [...parent.above, parent] : [],
    children: [], isBranch: false, isOpen: false, isChecked: checked === true,
  })
}

/** The rows in the order of a list. Only what `enters` accepts is followed down. */
export const flatRows = <Item>(rows: TreeRow<Item>[], enters: (row: TreeRow<Item>) => boolean = () => true): TreeRow<Item>[] =>
  rows.flatMap(row => enters(row) ? [row, ...flatRows(row.children, enters)] : [row])

export const shownRows = <Item>(rows: TreeRow<Item>[]) => flatRows(rows, row => row.isOpen)

/** A folding tree over records with `children`, the way to marked ones open from the start. */
export function useTreeRows<Item extends { children?: Item[] }>(tree: () => Item[], options: Keys & { depth?: number }) {
  const roots = shallowRef<TreeRow<Item>[]>([])
  const rows = computed(() => flatRows(roots.value))
  const { depth = Infinity } = options

  const grow = (items: Item[], parent?: TreeRow<Item>): TreeRow<Item>[] => items.map((source, place) => {
    const row = treeRow(source, place, options, parent)
    if (row.above.length < depth - 1) row.children = grow(source.children ?? [], row)
    row.isBranch = !!row.children.length
    return row
  })

  watch(tree, (items) => {
    roots.value = grow(items)
    rows.value.filter(row => row.isChecked).forEach(row => row.above.forEach(parent => parent.isOpen = true))
  }, { immediate: true })

  return {
    rows,
    shown: computed(() => shownRows(roots.value)),
    /** What was open below a branch comes back with it, unless all of it is folded too. */
    fold(row: TreeRow<Item>, foldAll = false) {
      row.isOpen = !row.isOpen
      if (foldAll) flatRows(row.children).forEach(child => child.isOpen = false)
    },
  }
}
