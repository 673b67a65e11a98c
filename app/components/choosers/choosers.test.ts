// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { settled } from '../../testing'
import { answerHere, answers, asked, here, said, seen, show, startPlaces, tap } from '../testing'
import Classification from '../unused/Classification.vue'
import KtSplan from './KtSplan.vue'
import KtSteam from './KtSteam.vue'
import KtSunit from './KtSunit.vue'
import KtSuser from './KtSuser.vue'
import OperationCategories from './OperationCategories.vue'
import OperationChooser from './OperationChooser.vue'
import OptionGrid from './OptionGrid.vue'
import OrgSort from '../unused/OrgSort.vue'
import TickTable from './TickTable.vue'

const common = '/pagesB/vpageA/common'
// There are two `splan` pages because the chooser for plans opens one or the other, depending on
// the role.
beforeAll(() =>
  startPlaces(
    ...['suser', 'steam', 'sunit', 'splan'].map(page => `${common}/${page}`),
    '/pagesC/vpagesA/task/splan',
    '/pagesC/own',
    '/pagesC/next',
    '/pagesC/custom',
  ),
)

const [wang, li] = [
  { id: 'u1', name: '王建国', jobNumber: '10086' },
  { id: 'u2', name: '李强', jobNumber: '10087' },
]

test.each([
  ['a person', KtSuser, `${common}/suser`, '请选择人员'],
  ['a team', KtSteam, `${common}/steam`, '请选择'],
])('%s is chosen, kept by id and name, and stays when the chooser is left', async (_, part, path, placeholder) => {
  const { props, told } = await show(part, { modelValue: '', name: '' })
  await tap(placeholder)
  expect(here()).toMatchObject({ path, payload: { checked: [], chosen: [] } })
  // The chooser answers with a list even where one is chosen. The field keeps id and name apart,
  // and the event carries the id together with the whole record.
  await answerHere([wang])
  expect([props.modelValue, props.name, seen()]).toEqual(['u1', '王建国', '王建国'])
  expect(told).toEqual([['change', 'u1', wang]])

  await tap('王建国')
  expect(here().payload).toMatchObject({ checked: ['u1'], chosen: [{ id: 'u1', name: '王建国' }] })
  // An answer of undefined means that the chooser was left: the value stays and no event is sent.
  // An empty list means that the choice was taken back, which empties id and name and is told.
  await answerHere(undefined)
  expect([props.modelValue, told.length]).toEqual(['u1', 1])
  await tap('王建国')
  await answerHere([])
  expect([props.modelValue, props.name, seen(), told.at(-1)]).toEqual(['', '', placeholder, ['change', '', undefined]])
})

test('of several people those who stay keep what the form knows of them', async () => {
  // The record has an id of its own, `row-1`, besides that of the person, `u1`. The chooser must
  // get the one named by `idKey`, or it would tick nobody.
  const first = { id: 'row-1', personId: 'u1', person: '王建国', score: 5 }
  const { props, told } = await show(KtSuser, {
    ...{ label: '人员', multiple: true, idKey: 'personId', nameKey: 'person', modelValue: [first] },
    ...{ excludeId: 'u9', excludeIds: [{ id: 'u8' }], orgId: 'team', anywhere: true },
  })
  expect(seen()).toBe('人员 王建国 删除王建国')
  await tap('人员')
  // The excluded people are given as records but handed on as plain ids, and the chosen one is
  // reduced to id and name.
  expect(here().payload).toEqual({
    ...{ checked: ['u1'], chosen: [{ id: 'u1', name: '王建国' }], multiple: true, anywhere: true },
    ...{ excludeId: 'u9', excludeIds: ['u8'], orgId: 'team' },
  })
  // Wang comes back without a score, yet the form keeps its old record with `row-1` and the score
  // of 5. Li is new and gets `personId` and `person` in addition to the fields of the answer.
  await answerHere([wang, li])
  const second = { ...li, personId: 'u2', person: '李强' }
  expect([props.modelValue, told]).toEqual([[first, second], [['change', [first, second]]]])

  // Someone who becomes excluded later is dropped from a list at once, without a new choice.
  props.excludeId = 'u1'
  await settled()
  expect(props.modelValue).toEqual([second])
  await tap('删除李强')
  expect(props.modelValue).toEqual([])
})

// Both shapes of the value are covered, with what each becomes when it is emptied: a list turns
// into [], a single id into ''.
test.each([
  [{ multiple: true, modelValue: [{ membersId: 'u1', membersName: '王建国' }] }, []],
  [{ modelValue: 'u1', name: '王建国' }, ''],
])('the people of one team are none of another', async (given, none) => {
  const { props } = await show(KtSuser, given)
  // A first team, and a team that is unset for a while, clear nothing. The people go only when
  // team 2 follows team 1, so the last known team is remembered across undefined.
  props.orgId = 'team 1'
  await settled()
  expect(props.modelValue).toEqual(given.modelValue)
  props.orgId = undefined
  await settled()
  expect(props.modelValue).toEqual(given.modelValue)
  props.orgId = 'team 2'
  await settled()
  expect(props.modelValue).toEqual(none)
})

test('one person stays chosen, whoever is left out of the choice', async () => {
  const { props } = await show(KtSuser, { modelValue: 'u1', name: '王建国' })
  // Unlike a list of several, a single value is not touched by an exclusion.
  props.excludeId = 'u1'
  await settled()
  expect(props.modelValue).toBe('u1')
})

test('several teams are kept as records, without the one that is left out', async () => {
  const { props } = await show(KtSteam, { multiple: true, excludeId: 'own', modelValue: [] })
  await tap('请选择')
  expect(here().payload).toEqual({ checked: [], chosen: [], multiple: true, excludeId: 'own' })
  await answerHere([wang, li])
  // No keys are given here, so the records get the default names for teams, `orgId` and `orgName`,
  // and nothing else of the answer.
  expect(props.modelValue).toEqual([
    { orgId: 'u1', orgName: '王建国' },
    { orgId: 'u2', orgName: '李强' },
  ])
  await tap('删除王建国')
  expect(seen()).toBe('李强 删除李强')
})

const plans = [
  { id: 'p1', planName: '一季度计划' },
  { id: 'p2', planName: '二季度计划' },
]

test('a plan is known by its id, chosen in the tree of the role, and taken away', async () => {
  answers['/Plan/query'] = plans
  const { props, told } = await show(KtSplan, { modelValue: 'p1', params: { status: 1 } })
  // Only the id is given. The name is found by one request for the plans and written back to the
  // form, where a label can use it.
  expect([asked, props.name, seen()]).toEqual([['/Plan/query'], '一季度计划', '一季度计划 删除一季度计划'])
  await tap('删除一季度计划')
  expect([props.modelValue, props.name, told]).toEqual(['', '', [['change', '', undefined]]])
  await tap('请选择')
  // With nothing chosen the page is opened without an id. Once there is a plan, its id goes along
  // in the query.
  expect(here()).toEqual({ path: '/pagesC/vpagesA/task/splan', query: {}, payload: { params: { status: 1 } } })
  await answerHere(plans[1])
  expect([props.modelValue, props.name, told[1]]).toEqual(['p2', '二季度计划', ['change', 'p2', plans[1]]])
  await tap('二季度计划')
  expect(here().query).toEqual({ id: 'p2' })
  // For plans undefined again keeps the value, while null, not an empty list, takes it away.
  await answerHere(undefined)
  expect(props.modelValue).toBe('p2')
  await tap('二季度计划')
  await answerHere(null)
  expect(props.modelValue).toBe('')
})

test.each([
  [3, undefined, `${common}/splan`],
  [1, undefined, '/pagesC/vpagesA/task/splan'],
  [3, '/pagesC/own', '/pagesC/own'],
] as const)('role %i chooses plans on his own page', async (role, chooser, path) => {
  // An empty value has no name to look up, so no plans may be asked for. A `chooser` that is given
  // wins over the page of the role, as the third row shows.
  await show(KtSplan, { modelValue: '', chooser }, { role })
  expect(asked).toEqual([])
  await tap('请选择')
  expect(here().path).toBe(path)
})

test('a unit of measure is kept by its name', async () => {
  const { props } = await show(KtSunit, { modelValue: '根' })
  await tap('根')
  // The name itself serves as the id in the query, and the answer is read from `unit`. As with
  // plans, undefined keeps the value and null empties it.
  expect(here()).toMatchObject({ path: `${common}/sunit`, query: { id: '根' } })
  await answerHere(undefined)
  expect(props.modelValue).toBe('根')
  await tap('根')
  await answerHere({ unit: '米' })
  expect(props.modelValue).toBe('米')
  await tap('米')
  await answerHere(null)
  expect([props.modelValue, seen()]).toEqual(['', '请选择计量单位'])
})

test('of the categories only one branch is open, and one is chosen', async () => {
  // Id and label are the same here, which is why both events at the end carry the same word.
  const leaf = (label: string) => ({ id: label, label })
  const deep = { ...leaf('锚杆'), children: [{ ...leaf('树脂'), children: [leaf('第四层')] }] }
  const all = {
    id: '',
    label: '全部',
    children: [
      { ...leaf('支护'), children: [deep] },
      { ...leaf('电气'), children: [leaf('电缆')] },
    ],
  }
  const { told } = await show(Classification, { list: [all] })
  // The open branch stops at 锚杆: 树脂 and what lies below it are not offered.
  await tap('支护', '锚杆')
  expect(seen()).toBe('全部 选择全部 支护 选择支护 锚杆 选择锚杆 电气 选择电气')
  await tap('电气', '选择电缆')
  // Opening 电气 has closed 支护 again, so 锚杆 is gone from the text.
  expect(seen()).toBe('全部 选择全部 支护 选择支护 电气 选择电气 电缆 ✓选择电缆')
  expect(told).toEqual([
    ['radio', '电缆'],
    ['titNames', '电缆'],
  ])
  await tap('电气')
  expect(seen()).not.toContain('电缆')
})

test('one of a few choices is ticked', async () => {
  const options = ['甲', '乙'].map(label => ({ value: label, label }))
  const { props } = await show(OptionGrid, { options, modelValue: '甲' })
  await tap('乙')
  expect([props.modelValue, seen()]).toEqual(['乙', '甲 ✓ 乙'])
  const { told } = await show(OrgSort, { sortList: [{ name: '升序', value: 1 }] })
  await tap('升序')
  expect(told).toEqual([['numDesc', { name: '升序', value: 1 }]])
})

test('an operation comes from a category, or is one of its own', async () => {
  answers['/OperationCategory/tree'] = [{ id: 'c1', label: '掘进' }]
  await show(OperationCategories, { next: 'next', custom: 'custom', demand: '请选择分类' })
  // Without a category the demand is shown and the page stays. After one is ticked, `next` opens
  // beside the current page and carries its id as `cateId`.
  await tap('下一步')
  expect([here().path, said()]).toEqual(['/pagesC/part', '请选择分类'])
  await tap('掘进', '下一步')
  expect(here()).toMatchObject({ path: '/pagesC/next', query: { cateId: 'c1' } })
  await answerHere(undefined)
  // A task of one's own belongs to no category, so the query is empty even though one is ticked.
  await tap('自定义任务')
  expect(here()).toMatchObject({ path: '/pagesC/custom', query: {} })
})

test('a category answers what was chosen in the next step', async () => {
  answers['/OperationCategory/tree'] = [{ id: 'c1', label: '掘进' }]
  await show(OperationCategories, { next: 'next' })
  // Without a `demand` the next step opens with no category at all.
  await tap('下一步')
  expect(here()).toMatchObject({ path: '/pagesC/next', query: {} })
  await answerHere(undefined)
  expect(here().path).toBe('/pagesC/part')
  await tap('下一步')
  // A real answer closes this page as well and leads back to the one before it. Undefined, as
  // above, only returns here.
  await answerHere([{ id: 'o1' }])
  expect(here().path).toBe('/second')
})

test('the operations of a category are ticked, at least one', async () => {
  answers['/Operation/tree'] = [
    { id: 'o1', label: '支护', parentId: '' },
    { id: 'o2', label: '打锚杆', parentId: 'o1' },
  ]
  await show(OperationChooser, {}, { query: { cateId: 'c1' } })
  expect([asked, seen()]).toEqual([['/Operation/tree?categoryId=c1'], '支护 支护 上一步 确定'])
  // Confirming with nothing ticked gives a message and leaves the page open, so nobody returns
  // with an empty choice.
  await tap('确定')
  expect([here().path, said()]).toEqual(['/pagesC/part', '请至少选择一个工序'])
  await tap('支护')
  expect(seen()).toBe('✓支护 支护 上一步 确定')
  // Without a category in the query nothing is requested, and the empty picture is shown.
  await show(OperationChooser)
  expect([asked, seen()]).toEqual([[], 'empty-bg 您还没有添加工序 上一步 确定'])
  await tap('上一步')
  expect(here().path).toBe('/second')
})

test('rows are ticked one by one or all together, and ticks of other rows stay', async () => {
  const rows = ['a', 'b'].map(code => ({ code, num: 2 }))
  const columns = [
    { label: '编码', key: 'code' },
    { label: '数量', text: ({ num }: { num: number }) => `${num}根` },
  ]
  // `x` belongs to no row of this table, as if ticked elsewhere. It must survive each tap,
  // including the one that clears all rows.
  const { props } = await show(TickTable, { ticked: ['x'], rows, columns, idKey: 'code', numbered: true })
  await tap('b')
  expect([props.ticked, seen()]).toEqual([['x', 'b'], '全选 序号 编码 数量 1 a 2根 ✓ 2 b 2根'])
  // b was ticked alone, so the tap completes the rows instead of clearing them. They are added
  // anew in their own order, giving x, a, b.
  await tap('全选')
  expect([props.ticked, seen()]).toEqual([['x', 'a', 'b'], '✓全选 序号 编码 数量 ✓ 1 a 2根 ✓ 2 b 2根'])
  await tap('全选')
  expect(props.ticked).toEqual(['x'])
  // A check for every row being ticked is true for no rows at all, yet the box for all must stay
  // empty here.
  const empty = await show(TickTable, { ticked: [], rows: [], columns })
  expect(seen()).toBe('全选 编码 数量')
  const frame = document.querySelector('.page:not(.covered) .frame')!
  // happy-dom does no layout, so the heights are set by hand. Of 300 there are 100 in sight: at
  // 100 another 100 remain below and nothing is told, at 170 only 30 remain and one event is sent.
  Object.defineProperties(frame, { clientHeight: { value: 100 }, scrollHeight: { value: 300 } })
  for (const scrollTop of [100, 170]) {
    Object.assign(frame, { scrollTop })
    frame.dispatchEvent(new Event('scroll'))
    expect(empty.told.length).toBe(Number(scrollTop > 150))
  }
  // Without `ticked` the table is only for reading: it has no boxes, and a tap changes nothing.
  await show(TickTable, { rows, columns })
  await tap('a')
  expect(seen()).toBe('编码 数量 a 2根 b 2根')
})
