// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { h, reactive } from 'vue'
import { settled, top } from '../../testing'
import { answers, asked, refused, seen, show, speak, startPlaces, tap, write } from '../testing'
import ColumnHead from './ColumnHead.vue'
import Csearch from './Csearch.vue'
import FilterChips from './FilterChips.vue'
import KtList from './KtList.vue'
import KtUdropdown from './KtUdropdown.vue'
import KtUdropdownItem from './KtUdropdownItem.vue'
import ListFilter from './ListFilter.vue'
import Loaded from './Loaded.vue'
import Screen from '../unused/Screen.vue'
import SearchField from './SearchField.vue'
import SearchIcon from './SearchIcon.vue'
import Sort from '../unused/Sort.vue'
import SwipeRow from './SwipeRow.vue'

// Starts the app once for these tests, with a page for each role in which `show` places a
// component. It also puts `play` in place of `fetch`, so that requests are answered from
// `answers`.
beforeAll(() => startPlaces())

/**
 * Both spies are shared by the tests: `reload` also serves as the `load` of `answer` below.
 */
const [reload, more] = [vi.fn(), vi.fn()]
// Calls are counted per test, and each row of a table is a test of its own. Without this the taps
// of one row would count in the next.
beforeEach(() => void vi.clearAllMocks())
/**
 * The state before the first answer. The cases spread it and change what matters to them, so the
 * spies stay the same objects and can be compared.
 */
const list = { rows: [], status: 'loading', answered: false, reload, more }
const rows = [{ id: 'a' }, { id: 'b' }]
const answer = { status: 'loading', load: reload }

// The same status reads differently with and without content. `failed` without rows gives the
// reason and 重试, but with rows it keeps them and puts the retry at the foot. In `Loaded`, data
// that is there outweighs `failed`, an empty array counts as no data, and `isFinal` takes the
// retry away.
test.each<[string, object, object, string]>([
  ['a list that loads for the first time', KtList, { list }, '加载中'],
  [
    'a list that could not be loaded',
    KtList,
    { list: { ...list, status: 'failed', reason: '没有信号' } },
    '没有信号 重试',
  ],
  [
    'a list without rows',
    KtList,
    { list: { ...list, status: 'noMore', answered: true }, empty: '没有任务' },
    'empty-bg 没有任务',
  ],
  [
    'a list with further rows',
    KtList,
    { list: { ...list, rows, status: 'more', answered: true } },
    '{"id":"a"} {"id":"b"} 加载更多',
  ],
  [
    'a list that grows',
    KtList,
    { list: { ...list, rows, status: 'loading', answered: true } },
    '{"id":"a"} {"id":"b"} ✗ 加载中…',
  ],
  [
    'a list that could not grow',
    KtList,
    { list: { ...list, rows, status: 'failed', answered: true } },
    '{"id":"a"} {"id":"b"} 加载失败，点击重试',
  ],
  [
    'a list that is complete',
    KtList,
    { list: { ...list, rows, status: 'noMore', answered: true } },
    '{"id":"a"} {"id":"b"} ✗ 没有更多数据了',
  ],
  ['data that loads', Loaded, { answer }, '加载中'],
  ['data that there is', Loaded, { answer: { ...answer, status: 'failed', data: { id: 'a' } } }, '{"id":"a"}'],
  ['data that there is none', Loaded, { answer: { ...answer, status: 'ready', data: [] } }, 'empty-bg 暂无数据'],
  ['data that could not be loaded', Loaded, { answer: { ...answer, status: 'failed' } }, '加载失败，请稍后重试 重试'],
  [
    'data that is refused',
    Loaded,
    { answer: { ...answer, status: 'failed', reason: '已删除', isFinal: true } },
    '已删除',
  ],
  ['the head of a narrow column', ColumnHead, { label: '工器具编码(个)' }, '工器具 编码 (个)'],
])('%s', async (_, part, props, expected) => {
  // `KtList` hands its slot a `row`, `Loaded` hands it `data`. As JSON either becomes a text that
  // `seen` can read.
  const row = ({ row, data }: { row?: object; data?: object }) => JSON.stringify(row ?? data)
  await show(part, props, { slots: { default: row } })
  expect.soft(seen()).toBe(expected)
})

// Which function is asked depends on the rows: a failed list without them starts again with
// `reload`, one that has some goes on with `more`.
test.each([
  ['重试', { status: 'failed' }, reload],
  ['加载更多', { rows, status: 'more' }, more],
  ['加载失败，点击重试', { rows, status: 'failed' }, more],
])('%s asks again', async (label, state, asks) => {
  await show(KtList, { list: { ...list, ...state } })
  await tap(label)
  // Compares the number of calls of both spies, so the wrong one must stay silent too: 重试 expects
  // [1, 0], the two others [0, 1].
  expect([reload, more].map(({ mock }) => mock.calls.length)).toEqual([reload, more].map(one => Number(one === asks)))
})

test('rows of the filter before are marked as old', async () => {
  const { props } = await show(KtList, { list: { ...list, rows, status: 'loading', isOld: true } })
  expect(top().querySelectorAll('.cards.old')).toHaveLength(1)
  // The list is replaced as a whole, because `show` keeps its props in a shallow reactive object
  // that does not notice changes inside `list`. The new one has no `isOld`, so the mark has to go.
  props.list = { ...list, rows, status: 'more' }
  await settled()
  expect(top().querySelectorAll('.cards.old')).toHaveLength(0)
})

test('a search is typed or spoken, and begins with its button', async () => {
  const { props, told } = await show(Csearch, { modelValue: '旧' })
  await write('锚杆')
  await tap('搜索')
  // Has to stand before the tap on 语音输入, which begins the dictation. The result is 采煤机 and not
  // 锚杆采煤机: what is spoken replaces what was typed.
  speak('采', '煤机')
  await tap('语音输入', '搜索')
  // `told` holds just the searches, since `show` writes `update:modelValue` into `props` instead.
  expect([told, props.modelValue]).toEqual([
    [
      ['dosearch', '锚杆'],
      ['dosearch', '采煤机'],
    ],
    '采煤机',
  ])
})

test('a search begins with the key of the keyboard, and when its text is cleared', async () => {
  const { told } = await show(SearchField, { modelValue: '锚杆' })
  const field = top().querySelector('input')!
  field.dispatchEvent(new KeyboardEvent('keypress', { keyCode: 13 }))
  // The field shows its clear button while it has focus, so focus comes first and is drawn before
  // the button is looked for. The button is sent a `touchstart`, whereas `tap` would send a click.
  field.dispatchEvent(new Event('focus'))
  await settled()
  top()
    .querySelector('.van-field__clear')!
    .dispatchEvent(new Event('touchstart', { cancelable: true }))
  expect(told).toEqual([
    ['search', '锚杆'],
    ['search', ''],
  ])
})

test('what is dictated comes as a whole, with the number of its button', async () => {
  const { told } = await show(SearchIcon, { index: 2 })
  speak('漏', '水')
  await tap('语音输入')
  // Each event carries all that was heard so far, 漏 and then 漏水, so a listener has to replace its
  // text and not append to it. The 2 is the `index` that was given.
  expect(told).toEqual([
    ['dosearch', '漏', 2],
    ['dosearch', '漏水', 2],
  ])
})

test('chips that are on stand in their own order', async () => {
  const options = ['甲', '乙', '丙'].map((label, value) => ({ value, label }))
  const { props } = await show(FilterChips, { modelValue: [2], options })
  await tap('甲')
  // 甲 was tapped last but comes first: the values follow the order of `options`, not that of the
  // taps, so [2] becomes [0, 2].
  expect(props.modelValue).toEqual([0, 2])
  expect(seen()).toBe('✓ 甲 乙 ✓ 丙')
  await tap('丙')
  expect(props.modelValue).toEqual([0])
})

test('one of the options is marked, and told with all that is known of it', async () => {
  const sortList = [
    { name: '默认排序', value: 0 },
    { name: '库存 低-高', value: 1 },
  ]
  const { told } = await show(Sort, { sortList })
  await tap('库存 低-高')
  // The event carries the value and then the whole option, so that a listener need not look it up.
  expect([seen(), told]).toEqual(['默认排序 ✓ 库存 低-高', [['numDesc', 1, sortList[1]]]])
})

test('a row that is swiped aside offers what can be done with it', async () => {
  const options = [{ text: '置顶', tone: 'blue' }, { text: '删除' }]
  const { told } = await show(SwipeRow, { options }, { slots: { default: () => '锚杆' } })
  // No swipe is needed here: `tap` and `seen` go by the elements and their styles, not by where
  // they are on the screen.
  await tap('删除')
  expect([seen(), told]).toEqual(['锚杆 置顶 删除', [['choose', { text: '删除' }]]])
})

test('a menu shows what is chosen, and closes with a choice', async () => {
  // The item stands in a slot, where `show` does not keep its model. This reactive state does so
  // instead, and the slot is drawn again when it changes.
  const state = reactive({ modelValue: 0 })
  const changes: unknown[] = []
  const options = [
    { value: 0, label: '' },
    { value: 1, label: '早班', num: 3 },
  ]
  const menu = () =>
    h(KtUdropdownItem<number>, {
      title: '班次',
      options,
      modelValue: state.modelValue,
      'onUpdate:modelValue': value => (state.modelValue = value!),
      onChange: value => changes.push(value),
    })
  await show(KtUdropdown, {}, { slots: { default: menu } })
  await tap('班次')
  // The chosen option 0 has an empty label, so the button keeps its title 班次 and the ✓ stands
  // alone. After the choice the button reads 早班, and the options are gone.
  expect(seen()).toBe('班次 ✓ 早班 3')
  await tap('早班')
  expect([state.modelValue, changes]).toEqual([1, [1]])
  expect(seen()).toBe('早班')
})

test('a menu asks for a keyword, and opens with the one that holds', async () => {
  const state = reactive({ modelValue: '锚杆' })
  const menu = () =>
    h(KtUdropdownItem<string>, {
      title: '名称',
      search: true,
      modelValue: state.modelValue,
      'onUpdate:modelValue': value => (state.modelValue = value!),
    })
  await show(KtUdropdown, {}, { slots: { default: menu } })
  await tap('名称')
  expect(seen()).toBe('名称 搜索 搜索 icon_search@2x 锚杆')
  await write('采煤机')
  top()
    .querySelector('input')!
    .dispatchEvent(new KeyboardEvent('keypress', { keyCode: 13 }))
  // The keyword is confirmed with Enter, key code 13, and the model is read after that.
  await settled()
  expect(state.modelValue).toBe('采煤机')
})

test('a list is filtered by words, days and more; the same words ask once more', async () => {
  const { props, told } = await show(
    ListFilter,
    { blurry: '', range: ['2024-03-01', '2024-03-02'] },
    {
      slots: { default: () => '更多条件' },
    },
  )
  expect(seen()).toBe(
    '搜索 搜索 icon_search@2x 请输入搜索内容 语音输入 icon_yuyin@2x 搜索 选择日期 筛选 2024-03-01 至 2024-03-02 清除日期',
  )
  await write('锚杆')
  await tap('搜索')
  // New words change the model and tell nothing more. A second search with the same words leaves
  // the model as it is, so `again` is what lets a parent load once more.
  expect([props.blurry, told]).toEqual(['锚杆', []])
  await tap('搜索', '筛选')
  expect(told).toEqual([['again']])
  await tap('清除日期')
  expect(props.range).toBeUndefined()
  // The tap on 筛选 has opened the slot with further conditions. The next tap on it folds them away,
  // which is why 选择日期 follows directly in the last check.
  expect(seen()).toBe('搜索 搜索 icon_search@2x 锚杆 语音输入 icon_yuyin@2x 搜索 选择日期 筛选 更多条件')
  await tap('筛选', '选择日期')
  expect(seen()).toContain('筛选 选择日期 关闭')
})

test('goods are filtered by a category, and put in order', async () => {
  answers['/GoodsCategory/query'] = [
    { id: 'c1', label: '支护', parentId: '' },
    { id: 'c2', label: '锚杆', parentId: 'c1' },
  ]
  const categories = answers['/GoodsCategory/query']
  // The first request is refused while the tree is kept aside. Once it is back, opening 全部分类 has
  // to ask again, or 支护 would not appear.
  answers['/GoodsCategory/query'] = refused('没有信号')
  await show(Screen)
  answers['/GoodsCategory/query'] = categories
  await tap('全部分类')
  expect(seen()).toContain('支护')
  const { told } = await show(Screen)
  // `show` empties `asked`, so this counts from the second `Screen` on: one request, made before
  // anything is tapped.
  expect(asked).toEqual(['/GoodsCategory/query?orgId=own'])
  // 支护 opens a branch and 选择锚杆 chooses within it. That `told` has a single `radio` proves that
  // opening a branch chooses nothing.
  await tap('全部分类', '支护', '选择锚杆')
  expect(seen()).toBe('锚杆 排序方式 全部分类 选择全部分类 支护 选择支护 锚杆 ✓选择锚杆')
  await tap('排序方式', '库存 高-低')
  expect(told).toEqual([
    ['radio', 'c2'],
    ['numDesc', 2],
  ])
})
