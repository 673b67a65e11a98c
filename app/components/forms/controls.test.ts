// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { pickImages } from '../../platform/pickImages'
import { settled, soon, top } from '../../testing'
import { answers, asked, refused, said, seen, show, speak, startPlaces, tap, write } from '../testing'
import SearchIcon from '../lists/SearchIcon.vue'
import FormRow from './FormRow.vue'
import KtSdict from './KtSdict.vue'
import KtUpload from './KtUpload.vue'
import SelectField from './SelectField.vue'
import TextField from './TextField.vue'
import { afterBegin, useForm } from './useForm'

vi.mock('../../platform/pickImages')
beforeAll(() => startPlaces())
// Puts back what a test has spied on, such as $api.upload, so that its answers do not reach the
// next test.
beforeEach(() => void vi.restoreAllMocks())

/**
 * Only the first item has a shorter name. The row that opens a wheel shows that name, while items
 * side by side show their labels.
 */
const items = [
  { value: 'a', label: '早班', name: '早' },
  { value: 'b', label: '中班' },
]

// Each case gives a part, its props and all the text then seen. What is only read shows no
// invitation to choose and no way to remove, and a unit is left out as long as there is no text
// before it.
test.each<[string, object, object, string]>([
  ['an empty choice', SelectField, { label: '人员' }, '人员 请选择'],
  ['one choice', SelectField, { label: '人员', text: '王建国' }, '人员 王建国'],
  ['several choices', SelectField, { label: '人员', chosen: [{ id: '1', name: '王建国' }] }, '人员 王建国 删除王建国'],
  [
    'choices to be read',
    SelectField,
    { label: '人员', chosen: [{ id: '1', name: '王建国' }], readonly: true },
    '人员 王建国',
  ],
  ['no choice to be read', SelectField, { label: '人员', readonly: true }, '人员'],
  ['an item that has a shorter name', KtSdict, { label: '班次', dict: items, modelValue: 'a' }, '班次 早'],
  ['no item', KtSdict, { label: '班次', dict: items }, '班次 请选择'],
  ['no item to be read', KtSdict, { label: '班次', dict: items, readonly: true, type: 'radio' }, '班次'],
  ['items side by side', KtSdict, { label: '班次', dict: items, modelValue: 'b', type: 'radio' }, '班次 早班 ✓ 中班'],
  ['items as buttons', KtSdict, { label: '班次', dict: items, modelValue: 'b', type: 'button' }, '班次 早班 ✓ 中班'],
  ['a text with its unit', FormRow, { label: '数量', modelValue: '3', unit: '米' }, '数量 3 米'],
  ['a unit without a text', FormRow, { label: '数量', modelValue: '', unit: '米' }, '数量'],
  ['a long text', TextField, { label: '说明', type: 'textarea', modelValue: '停机' }, '说明 停机 2 / 200'],
])('%s', async (_, part, props, expected) => {
  await show(part, props)
  expect.soft(seen()).toBe(expected)
})

test('a row that opens something does so unless it is only read', async () => {
  const { told, props } = await show(SelectField, { label: '人员', chosen: [{ id: '1', name: '王建国' }] })
  await tap('人员', '删除王建国')
  props.readonly = true
  await settled()
  await tap('人员')
  // Removing tells the place in the list, not the id, and does not open the row as well. The tap
  // after readonly was set adds nothing.
  expect(told).toEqual([['open'], ['remove', 0]])
})

test('a text loses what does not belong there while it is typed, or its ends when it is left', async () => {
  const plain = await show(TextField, { plain: true, maxlength: 4 })
  // Six characters are written and four stay. The blank and the sign have to go before the limit
  // of 4 is applied, or only 停机 would be left.
  await write('停 机#检修')
  expect(plain.props.modelValue).toBe('停机检修')
  const trimmed = await show(TextField, { trim: true })
  await write(' 停机 ')
  // The ends are kept while typing, since a blank there may stand before the next word; they go
  // when the field is left.
  expect(trimmed.props.modelValue).toBe(' 停机 ')
  top().querySelector('input')!.dispatchEvent(new Event('blur'))
  await settled()
  expect(trimmed.props.modelValue).toBe('停机')
})

test('an item is chosen on a wheel that opens where it is, or where it will be', async () => {
  // Nothing is chosen yet, so the wheel opens at the likely item, and confirming without turning
  // it takes b.
  const { props } = await show(KtSdict, { label: '班次', dict: items, modelValue: '', likely: 'b' })
  await tap('班次', '确定')
  expect(props.modelValue).toBe('b')
  // A choice that has been made outweighs the likely one: the wheel opens at b although a is now
  // likely.
  props.likely = 'a'
  await tap('中班', '确定')
  expect(props.modelValue).toBe('b')
  // Turning the wheel alone changes nothing; cancelling leaves b as it was.
  await tap('中班', '早班', '取消')
  expect(props.modelValue).toBe('b')
  await tap('中班', '早班', '确定')
  expect(props.modelValue).toBe('a')
  props.modelValue = ''
  // With neither a choice nor a likely item, the wheel stands at the first one, so confirming
  // takes a.
  props.likely = undefined
  await settled()
  await tap('请选择', '确定')
  expect(props.modelValue).toBe('a')
})

test('what is offered no longer is not chosen any more, and what is not known yet still is', async () => {
  const { props } = await show(KtSdict, { label: '班次', dict: items, modelValue: 'b' })
  // An undefined list means that the items are not known yet, so the choice has to outlast it. It
  // is also found by its value and not by its place, as the reversed list shows.
  props.dict = undefined
  await settled()
  props.dict = items.toReversed()
  await settled()
  expect(props.modelValue).toBe('b')
  // Now the list is known and b is not in it, so the choice is emptied.
  props.dict = items.slice(0, 1)
  await settled()
  expect(props.modelValue).toBe('')
})

test.each(['radio', 'button'])('items side by side are chosen with a tap: %s', async type => {
  const { props } = await show(KtSdict, { label: '班次', dict: items, modelValue: 'b', type })
  await tap('早班')
  expect(props.modelValue).toBe('a')
})

test('a dictionary that could not be loaded is asked for again, and an empty list says so', async () => {
  const path = '/DataDictType/findByDataDictTypeKey'
  answers[path] = refused('没有信号')
  const { told } = await show(KtSdict, { label: '类别', dict: 'kind', type: 'radio' })
  expect(seen()).toBe('类别 加载失败，点击重试')
  // The refusal is still in place for this tap on the label. The usable answer is set only before
  // the retry, which asks for the same key again, and neither tap tells the page anything.
  await tap('类别')
  answers[path] = items
  await tap('加载失败，点击重试')
  expect([seen(), asked.at(-1), told]).toEqual(['类别 早班 中班', '/DataDictType/findByDataDictTypeKey?key=kind', []])
  const empty = await show(KtSdict, { label: '类别', dict: [] })
  await tap('类别')
  // A list that is known to be empty opens no wheel; the page is told instead, so that it can say
  // why.
  expect(empty.told).toEqual([['empty']])
})

/** What sends a form, with this in it. */
async function formWith(part: object, given: object = {}) {
  const send = vi.fn(async () => undefined)
  const page = {
    setup() {
      // The form is made in the setup of the page around the part, and has no values or rules of
      // its own. If send is not called, it is the part that held it back.
      const { submit } = useForm({}, {}, send)
      return () => [h(part, given), h('button', { onClick: submit }, '提交')]
    },
  }
  await show(page)
  return send
}

/**
 * Hands over so many files whatever count was asked for, so a test can offer more than there is
 * room for.
 */
const pick = (count: number) =>
  vi
    .mocked(pickImages)
    .mockImplementation(async () => Array.from({ length: count }, (_, place) => new File(['x'], `${place}`)))
const picture = (name: string) => ({ fileName: name, filePath: `/files/${name}.png` })

test('pictures are chosen as long as there is room, looked at and taken away', async () => {
  vi.spyOn($api, 'upload').mockImplementation(async ({ name }) => picture(name) as FileRecord)
  const { props } = await show(KtUpload, { modelValue: [picture('old')], maxCount: 3, counted: true, hinted: true })
  expect(seen()).toBe('图片 1/3 old.png 删除图片 添加图片 支持最多3张图片，单张体积20M以下')
  pick(5)
  // One of three places is taken, so two are asked for. Five files come all the same, and only the
  // first two are kept.
  await tap('添加图片')
  expect(pickImages).toHaveBeenLastCalledWith({ count: 2 })
  expect((props.modelValue as FileRecord[]).map(({ fileName }) => fileName)).toEqual(['old', '0', '1'])
  expect(seen()).not.toContain('添加图片')
  // Taking a picture away has to be confirmed: the first answer keeps all three, the second
  // removes the one at the front.
  await tap('删除图片', '再想想')
  expect(props.modelValue).toHaveLength(3)
  await tap('删除图片', '是的')
  expect((props.modelValue as FileRecord[]).map(({ fileName }) => fileName)).toEqual(['0', '1'])
  Object.assign(props, { multiple: false, maxCount: 5, labelTitile: '照片' })
  await settled()
  expect(seen()).toContain('照片 2/5')
  // Three places are free, but without multiple only one picture is asked for. The mock still
  // gives five, and three of them fill the row up to 5/5.
  await tap('添加图片')
  expect(pickImages).toHaveBeenLastCalledWith({ count: 1 })
  props.readonly = true
  await settled()
  expect(seen()).toBe('照片 5/5 new new new new new')
})

test('a form waits for its pictures, and says which are missing', async () => {
  let lose!: (reason: object) => void
  // An upload stays open until the test rejects it, and lose always belongs to the one begun last.
  vi.spyOn($api, 'upload').mockImplementation(() => new Promise((_, reject) => (lose = reject)))
  pick(3)
  const send = await formWith(KtUpload, { maxCount: 4 })
  await tap('添加图片')
  expect(seen()).toBe('图片 new 上传中 取消上传 new 上传中 取消上传 new 上传中 取消上传 添加图片 提交')
  await tap('提交')
  expect([said(), send.mock.calls.length]).toEqual(['图片上传中，请稍候', 0])
  // Pictures still on their way count towards the limit: with three of four places taken, one of
  // these three files fits and the button to add more goes.
  pick(3)
  await tap('添加图片')
  expect(seen()).not.toContain('添加图片')
  // One loss for each of the four pictures. This works because they are uploaded one after
  // another: when one fails, the next begins and puts its own reject into lose.
  for (let turn = 0; turn < 4; turn++) {
    lose({ msg: '没有信号' })
    await settled()
  }
  expect(seen()).toBe(
    '图片 new 点击重试 取消上传 new 点击重试 取消上传 new 点击重试 取消上传 new 点击重试 取消上传 提交',
  )
  await tap('确定', '提交')
  expect([said(), send.mock.calls.length]).toEqual(['有图片未上传，请点击重试或删除', 0])
  // Failed pictures hold the form back as well, until they are taken away. With none left it can
  // be sent, as no picture is required.
  for (let turn = 0; turn < 4; turn++) await tap('取消上传', '是的')
  await tap('提交')
  expect(send).toHaveBeenCalledOnce()
})

test('a form waits for what is dictated', async () => {
  const send = await formWith(SearchIcon)
  speak('停', '机')
  // Clicked directly and followed by a single tick, so that the dictation is still running when
  // the form is submitted.
  top().querySelector<HTMLElement>('[aria-label=语音输入]')!.click()
  await nextTick()
  const [submit] = [...top().querySelectorAll('button')].filter(({ textContent }) => textContent === '提交')
  submit!.click()
  await nextTick()
  expect([said(), send.mock.calls.length]).toEqual(['正在识别语音，请稍候', 0])
  await settled()
  await tap('提交')
  expect(send).toHaveBeenCalledOnce()
})

test('a choice is judged as soon as it changes, a text when it is left', async () => {
  const values = reactive({ shift: 'a', reason: 'x', beginTime: 2, endTime: 3 })
  let made!: ReturnType<typeof create>
  // The end time is judged together with beginTime from the same values, so its rule is made by a
  // function instead of being a mere message.
  const create = () => useForm(values, { shift: '请选择班次', reason: '请填写原因', endTime: afterBegin() })
  const page = {
    setup() {
      made = create()
      return () => [
        h(SelectField, { label: '班次', text: values.shift, rule: made.rules.shift }),
        h(TextField, { label: '原因', modelValue: values.reason, rule: made.rules.reason }),
        h(SelectField, { label: '结束', text: `${values.endTime}`, rule: made.rules.endTime }),
      ]
    },
  }
  await show(page)
  // All three become wrong at once, but only the two choices say so. The empty text keeps silent
  // until the blur below, so that nobody is corrected in the middle of typing.
  Object.assign(values, { shift: '', reason: '', endTime: 1 })
  await settled()
  expect(seen()).toBe('班次 请选择 请选择班次 原因 请输入 结束 1 开始时间不能大于结束时间')
  top().querySelector('input')!.dispatchEvent(new Event('blur'))
  await soon(() => expect(seen()).toContain('请填写原因'))
  // Equal to beginTime, which is allowed: the message goes as soon as the value changes.
  values.endTime = 2
  await settled()
  expect(seen()).not.toContain('开始时间不能大于结束时间')
  // The two fields whose rule is a message are marked as required; the end time, which has only a
  // comparison, is not.
  expect([...top().querySelectorAll('.van-field__label--required')].length).toBe(2)
})
