/**
 * Defines a labelled node that may hold further nodes, and one fixed tree of them, at most three
 * levels deep. The tree mixes the cases a drawing has to cope with: a checked leaf, a disabled
 * one, an empty children array and nodes with no children field.
 */
interface Operation {
  id: string
  label: string
  checked?: boolean
  disabled?: boolean
  children?: Operation[]
}

/** Work processes of a mine, for the samples of the trees. */
export const operations: Operation[] = [
  {
    id: 'drive',
    label: '掘进工序',
    children: [
      {
        id: 'drill',
        label: '打眼',
        children: [
          { id: 'mark', label: '标定眼位' },
          { id: 'bore', label: '钻眼及清孔', checked: true },
        ],
      },
      { id: 'support', label: '临时支护与永久支护（含锚杆、锚索、金属网及喷射混凝土）', children: [] },
    ],
  },
  {
    id: 'belt',
    label: '皮带机延伸',
    children: [
      { id: 'frame', label: '安装机架' },
      { id: 'roll', label: '更换托辊', disabled: true },
    ],
  },
  { id: 'clean', label: '巷道清理' },
]
