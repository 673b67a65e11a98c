// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { isTelling } from '../../platform/feedback'
import { stack } from '../../platform/stack'
import { settled } from '../../testing'
import { answers, asked, refused, seen, show, speak, startPlaces, tap } from '../testing'
import CustomStandard from './CustomStandard.vue'
import Face from './Face.vue'
import InfoRows from './InfoRows.vue'
import KtTimelineCheck from './KtTimelineCheck.vue'
import RankPlace from './RankPlace.vue'
import StandardTexts from './StandardTexts.vue'
import StateStamp from './StateStamp.vue'
import TaskSection from './TaskSection.vue'
import TaskSuccessDialog from './TaskSuccessDialog.vue'

// Also creates `/first` and `/second`, which `show` puts beneath the component and to which the
// success dialog leads back.
beforeAll(() => startPlaces())

// States 3 to 5 have a stamp, while 2 leaves the place empty. The third place is named by its
// picture, the fourth is a plain number.
test.each<[string, object, object, string]>([
  ['somebody without a picture', Face, {}, 'avatarx2'],
  ['somebody with one', Face, { src: '/files/me.png' }, 'me.png'],
  ['the third place', RankPlace, { place: 3 }, '第3名'],
  ['the fourth place', RankPlace, { place: 4 }, '4'],
  ['what is not decided', StateStamp, { state: 2 }, ''],
  ['what was agreed to', StateStamp, { state: 3 }, '审核通过'],
  ['what was refused', StateStamp, { state: 4 }, '驳回'],
  ['what was taken back', StateStamp, { state: 5 }, '已撤销'],
])('%s', async (_, part, props, expected) => {
  await show(part, props)
  expect(seen()).toBe(expected)
})

test('a row without a value has a dash, 0 is one, and a row that does not apply is left out', async () => {
  const calls: string[] = []
  await show(InfoRows, {
    rows: [
      false,
      { label: '数量', value: 0 },
      { label: '备注', value: ' ' },
      { label: '人员', tags: ['甲', '乙'], tone: 'red' },
      { label: '无人', tags: [] },
      { label: '照片', files: [{ filePath: '/files/1.png' }] },
      { label: '无照片', files: [] },
      { label: '说明', html: '<b>先停机</b>' },
      { label: '设备', value: '采煤机', open: () => calls.push('opened') },
      { label: '无设备', value: '', open: () => calls.push('nothing') },
    ],
  })
  // 0 counts as a value, but a blank text and empty lists of tags or files give a dash. The
  // `false` entry leaves no trace. The word red comes from the class that colours a tag, which
  // `seen` reads along with the text.
  expect(seen()).toBe(
    '数量 0 备注 — 人员 red 甲 red 乙 无人 — 照片 图片1 1.png 无照片 — 说明 先停机 设备 采煤机 无设备 —',
  )
  await tap('采煤机')
  expect(calls).toEqual(['opened'])
})

test('the history of an application is that of its instance, or else of the record', async () => {
  const history = {
    userNameStart: '王建国',
    startTime: '2024-03-01 08:00:00',
    userAvatarPath: '/files/a.png',
    historyList: [
      { userNameNow: '李强', endTime: '2024-03-02 08:00:00', avatarPath: '', result: '不同意', comments: '缺附件' },
      { userNameNow: '赵敏', endTime: '', avatarPath: '', result: '待办', comments: '' },
    ],
  }
  // Both addresses give the same history, so `asked` is what shows which of them was used: the
  // instance goes first, and the application is asked for once `instanceId` is gone.
  answers['/monitoring/taskHistory/i1'] = answers['/Apply/findProcess'] = history
  const { props } = await show(KtTimelineCheck, { instanceId: 'i1', applyId: 'a1' })
  // 赵敏 has no `endTime`, and her result 待办 is left out. 李强 has finished, so his result and comment
  // are shown.
  expect(seen()).toBe(
    'a.png 提交申请 2024-03-01 08:00:00 王建国 avatarx2 李强 2024-03-02 08:00:00 不同意 缺附件 avatarx2 赵敏',
  )
  props.instanceId = undefined
  await tap('王建国')
  expect(asked).toEqual(['/monitoring/taskHistory/i1', '/Apply/findProcess?id=a1'])

  answers['/Apply/findProcess'] = refused('')
  await show(KtTimelineCheck, { applyId: 'a1' })
  expect(seen()).toBe('')
  answers['/Apply/findProcess'] = refused('申请不存在')
  await show(KtTimelineCheck, { applyId: 'a1' })
  expect(seen()).toBe('申请不存在 重试')
  // Answers are looked up at each request, so the one put in here is what 重试 receives.
  answers['/Apply/findProcess'] = history
  await tap('重试')
  expect(seen()).toContain('提交申请')
  await show(KtTimelineCheck)
  // Without either id nothing is asked, and nothing is shown.
  expect([asked, seen()]).toEqual([[], ''])
})

test('the texts of a standard are typed or dictated, each into its own field', async () => {
  const of: Record<string, string> = {}
  speak('先停机', '，再检修')
  await show(StandardTexts, { of })
  expect(seen()).toBe(
    '作业标准 请输入 0 / 1000 语音输入 icon_yuyin@2x 危险源 请输入 0 / 1000 语音输入 icon_yuyin@2x 防控措施 请输入 0 / 1000 语音输入 icon_yuyin@2x 其他 请输入 0 / 1000 语音输入 icon_yuyin@2x',
  )
  // Pages beneath stay in the document, so the fields of covered ones are left out.
  const fields = [...document.querySelectorAll('.page:not(.covered) textarea')] as HTMLTextAreaElement[]
  fields.forEach((field, place) => {
    field.value = `${place}`
    field.dispatchEvent(new Event('input'))
  })
  // The fields stand in this order on the screen, so each number proves that a field writes to its
  // own key.
  expect(of).toEqual({ operationStandard: '0', safetyStandard: '1', note: '2', description: '3' })
  await tap('语音输入')
  // All four fields have a button 语音输入, and `tap` takes the first. The dictation replaces the "0"
  // there and leaves the other three alone.
  expect(of).toEqual({ operationStandard: '先停机，再检修', safetyStandard: '1', note: '2', description: '3' })
})

test('the standard of a task shows one text at a time', async () => {
  // One text comes with its tags escaped, the other with real ones. Both have to be shown without
  // visible tags, and a part that is missing reads 暂无内容.
  const texts = { operationStandard: '&lt;p&gt;停机&lt;/p&gt;', note: '<p>戴安全帽</p>' }
  await show(CustomStandard, {}, { payload: texts })
  expect(seen()).toBe('✓ 任务标准 危险源 防护措施 其他 停机')
  await tap('防护措施')
  expect(seen()).toBe('任务标准 危险源 ✓ 防护措施 其他 戴安全帽')
  await tap('危险源')
  expect(seen()).toBe('任务标准 ✓ 危险源 防护措施 其他 暂无内容')
})

// The dialog stands on a page above `/second`, which stands above `/first`: 是 goes back one page,
// 否 two. Both close the dialog through its model.
test.each([
  ['是', '/second'],
  ['否', '/first'],
])('after a part was issued, %s leads to %s', async (answer, path) => {
  const { props } = await show(TaskSuccessDialog, { visible: true })
  await tap(answer)
  expect([props.visible, stack.at(-1)!.page.path]).toEqual([false, path])
})

test('what has to be read first stands alone', async () => {
  // `visible` is true throughout, but the dialog waits until this flag is off. The flag is shared
  // with the tests that follow, so it must not stay on.
  isTelling.value = true
  await show(TaskSuccessDialog, { visible: true })
  expect(seen()).toBe('')
  isTelling.value = false
  await settled()
  expect(seen()).toContain('当前任务已下发')
})

test('one task of several can be removed', async () => {
  const { told } = await show(TaskSection, { index: 1, removable: true })
  // `index` counts from 0 and the label from 1, so index 1 is 任务2.
  await tap('删除任务2')
  expect(told).toEqual([['remove']])
})
