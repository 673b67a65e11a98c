// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { ref, shallowRef } from 'vue'
import { back } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { settled, top } from '../../testing'
import { answerHere, answers, asked, here, said, seen, show, startPlaces, tap, write } from '../testing'
import FixedButton from '../unused/FixedButton.vue'
import GoodsChooser from './GoodsChooser.vue'
import GoodsTable from './GoodsTable.vue'
import ManualTool from './ManualTool.vue'
import SampleChooser from './SampleChooser.vue'
import { isTyped, isUnfinished } from './quantities'
import { useFreeStock } from './useFreeStock'

const order = '/pagesC/vpagesA/materialwarehousing/index'
beforeAll(() => startPlaces(order, '/pagesB/vpageA/common/sunit'))

test.each([
  [
    'more than 0',
    ['1', '0.5', '0.05', '12.34', '9999999999'],
    ['0', '0.00', '01', '1.234', '10000000000', '', '-1', 'x'],
  ],
  ['more than 0, with further zeros', ['0.500', '0.05', '1'], ['0.000', '0.005', '0']],
  ['1 or more', ['1', '1.5'], ['0.5', '0', '01']],
] as const)('a quantity is %s', (format, right, wrong) => {
  // `filter` keeps the order, so this one comparison shows both that each right text passes and
  // that no wrong one does.
  expect([...right, ...wrong].filter(typed => isTyped(format, typed))).toEqual(right)
})

test('what may go on is no mistake yet', () => {
  // 0.0 may still become 0.05, while 00 leads nowhere. 5 and 0.5 are missing because they are
  // quantities already, not beginnings of one.
  expect(['', '0', '0.', '0.0', '5.', '0.5', '00', '5', 'x'].filter(isUnfinished)).toEqual(['', '0', '0.', '0.0', '5.'])
})

test('an order is created from the floating button', async () => {
  await show(FixedButton)
  const button = top().querySelector('[aria-label=创建物资单]')!
  // Pointer 1 exists only in the events made below, so capturing it is made to do nothing.
  Object.assign(button, { setPointerCapture: () => undefined })
  const press = (type: string, x: number) =>
    button.dispatchEvent(new PointerEvent(type, { clientX: x, clientY: 0, pointerId: 1 }))
  press('pointerdown', 10)
  // 30 pixels sideways are a drag, so letting go does not open the menu. The 4 pixels of the
  // second try still count as a tap.
  press('pointermove', 40)
  press('pointerup', 40)
  await settled()
  expect(seen()).not.toContain('创建入库单')
  press('pointerdown', 10)
  press('pointermove', 14)
  press('pointerup', 14)
  await settled()
  expect(seen()).toBe(
    '创建物资单 创建物资单 关闭 创建物资单 material-in 创建入库单 material-transfer 创建出库单 material-return 创建退库单 jjb_03 创建预算',
  )
  // This entry only shows a message and leaves the user on the page, so the menu can be used again
  // for the next tap.
  await tap('创建出库单')
  expect([said(), here().path]).toEqual(['开发中...', '/pagesC/part'])
  await tap('创建入库单')
  expect(here().path).toBe(order)
  // Coming back finds the menu closed: only the name of the button is left to be seen.
  back()
  await settled()
  expect(seen()).toBe('创建物资单')
})

const goods = [
  { id: 'g1', name: '锚杆', num: 5 },
  { id: 'g2', name: '托盘', num: 3 },
]

test('goods are narrowed by a category and words, and those that are ticked are chosen', async () => {
  // Filters by the words alone. That the category is sent along can therefore be seen only in
  // `asked`, not in the rows.
  answers['/StockGoods/pageQuery'] = ({ blurry = '' }) => ({
    content: goods.filter(({ name }) => name.includes(blurry)),
    totalElements: 2,
    number: 0,
    last: true,
  })
  // Without a parent it names two categories, and below either of them nothing, so the choice ends
  // at the first level.
  answers['/GoodsCategory/findByParentId'] = ({ parentId = '' }) =>
    parentId
      ? []
      : [
          { id: 'c1', label: '支护' },
          { id: 'c2', label: '电气' },
        ]
  // `offers` agrees to c1 only, which is why 电气 is absent from the screen although the server
  // names it.
  const { told } = await show(GoodsChooser, {
    ...{ url: '/StockGoods/pageQuery', filter: { status: 1 }, label: '已选物资项' },
    ...{ columns: [{ label: '名称', key: 'name' }], offers: async ({ id }: { id: string }) => id === 'c1' },
  })
  expect([seen(), asked]).toEqual([
    '搜索 搜索 icon_search@2x 请输入编码、名称或型号 支护 支护 全选 名称 锚杆 托盘 ✗ 没有更多数据了 已选物资项：0 确定',
    [
      '/GoodsCategory/findByParentId?parentId=',
      '/StockGoods/pageQuery?page=0&size=10&status=1&blurry=&code=&categoryId=',
    ],
  ])
  // The array is emptied in place, because the helpers go on writing to this same one.
  asked.length = 0
  await tap('锚杆', '支护')
  await write('托盘')
  expect(asked).toEqual([
    '/StockGoods/pageQuery?page=0&size=10&status=1&blurry=&code=&categoryId=c1',
    '/StockGoods/pageQuery?page=0&size=10&status=1&blurry=托盘&code=&categoryId=c1',
  ])
  // 锚杆 was ticked before the search, whose answer holds 托盘 alone. It stays listed and ticked all
  // the same, so the count is 2 and both rows are handed over below.
  await tap('托盘')
  expect(seen()).toBe(
    '搜索 搜索 icon_search@2x 托盘 ✓支护 支护 ✓全选 名称 ✓ 锚杆 ✓ 托盘 ✗ 没有更多数据了 已选物资项：2 确定',
  )
  await tap('确定')
  expect(told).toEqual([['choose', goods]])
})

test('a row of goods says what to know before a quantity is typed, and can be deleted', async () => {
  // The copies keep `goods` as it is for the other test. An empty `num` makes the fields show
  // their placeholder at first.
  const rows = ref(goods.map(row => ({ ...row, num: '' })))
  const given = {
    ...{ modelValue: rows.value, addText: '添加物资', empty: '没有物资' },
    columns: [
      { label: '名称', key: 'name', note: ({ name }: { name: string }) => (name === '锚杆' ? '可用 5' : undefined) },
      { label: '数量', key: 'num', typed: true },
    ],
    // With 7 typed, the fault is told at once, but `isEmptied` agrees only when the field is left.
    // The text thus stays while someone is still typing, and is gone after the blur.
    faultOf: ({ num }: { num: string }) => (Number(num) > 5 ? '库存不足' : undefined),
    isEmptied: ({ num }: { num: string }, _: string, isLeaving: boolean) => isLeaving && Number(num) > 5,
  }
  const { props, told } = await show(GoodsTable, given)
  expect(seen()).toBe('序号 名称 数量 1 锚杆 可用 5 锚杆数量请输入 删除 2 托盘 托盘数量请输入 删除 添加物资')
  await write('7', '锚杆数量')
  expect([said(), rows.value[0]!.num]).toEqual(['库存不足', '7'])
  top().querySelector('input')!.dispatchEvent(new Event('blur'))
  expect(rows.value[0]!.num).toBe('')
  // Deleting asks first: 取消 keeps both rows, and 确定 takes out the first one.
  await tap('删除', '取消')
  expect(props.modelValue).toHaveLength(2)
  await tap('删除', '确定')
  expect(props.modelValue).toMatchObject([{ name: '托盘' }])
  // The table only tells that a row is wanted and adds none itself. Deleting the last row
  // therefore leaves the text for an empty table.
  await tap('添加物资', '删除', '确定')
  expect([told, seen()]).toEqual([[['add']], '序号 名称 数量 没有物资 添加物资'])
})

test('a tool that is not in the catalogue has a name, a model, a unit and a whole number', async () => {
  const answer = vi.fn()
  await show(ManualTool)
  // Takes the place of the page that asked for the tool, so that the test sees what is handed
  // back.
  stack.at(-1)!.answer = answer
  await tap('确认')
  // Each field but the code complains when it is empty, so a tool may go without a code.
  expect(seen()).toBe(
    '工器具编码 请输入 工器具名称 请输入 请输入工器具名称 规格型号 请输入 请输入规格型号 计量单位 请选择计量单位 请选择计量单位 交接数量 请输入 数量必须为整数 确认',
  )
  // In the order of the page: code, name, model, number. The unit is no input, as it is chosen on
  // a page of its own.
  const fields = [...top().querySelectorAll('input')]
  for (const [place, text] of ['T-1', '扳手', '24', '1.5'].entries()) {
    fields[place]!.value = text
    fields[place]!.dispatchEvent(new Event('input'))
  }
  await tap('请选择计量单位')
  await answerHere({ unit: '把' })
  await tap('确认')
  // Everything is filled in by now, so it is 1.5, not a whole number, that holds the answer back.
  expect(answer).not.toHaveBeenCalled()
  fields[3]!.value = '2'
  fields[3]!.dispatchEvent(new Event('input'))
  await tap('确认')
  expect(answer.mock.calls[0]).toEqual([
    [
      {
        code: 'T-1',
        name: '扳手',
        num: '2',
        specsModel: '24',
        toolsId: '',
        unit: '把',
      },
    ],
  ])
})

test('a sample counts what is ticked', async () => {
  await show(SampleChooser)
  await tap('2020-09-02')
  expect(seen()).toContain('已选物资项：1')
})

test('rows of a form learn what is free for them, and keep it while a try may have been stored', async () => {
  // 10 in stock less 4 held leaves 6 free. The server hands out this very object, so a change to
  // it shows in the next answer.
  const stock = { id: 'g1', num: 10, lockNum: 4 }
  answers['/StockGoods/query'] = () => [stock]
  const isUnsure = ref(false)
  // Two rows share g1, which is asked for once and told to both. The row without stock keeps its
  // 7, since no answer is about it.
  const rows = shallowRef([
    { stock: 'g1', free: 0 },
    { stock: '', free: 7 },
    { stock: 'g1', free: 0 },
  ])
  await show({
    setup() {
      useFreeStock(() => rows.value, {
        idOf: row => row.stock || undefined,
        take: (row, free) => (row.free = free),
        sourceId: 'order',
        isUnsure: () => isUnsure.value,
      })
      return () => '表单'
    },
  })
  expect([asked, rows.value.map(({ free }) => free)]).toEqual([
    ['/StockGoods/query?idList=g1&sourceId=order'],
    [6, 7, 6],
  ])
  const comeBack = async () => {
    document.dispatchEvent(new Event('visibilitychange'))
    await settled()
  }
  // 9 are held from now on, which would leave 1 free. While a try may have been stored, the 9
  // might include what this very record holds, so the rows keep 6.
  isUnsure.value = true
  stock.lockNum = 9
  await comeBack()
  expect(rows.value[0]!.free).toBe(6)
  isUnsure.value = false
  await comeBack()
  expect(rows.value[0]!.free).toBe(1)
  // Other goods are asked for at once, without the page having to be shown again.
  rows.value = [{ stock: 'g2', free: 0 }]
  await settled()
  expect(asked.at(-1)).toBe('/StockGoods/query?idList=g2&sourceId=order')
})
