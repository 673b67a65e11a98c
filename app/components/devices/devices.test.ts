// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { settled } from '../../testing'
import { answerHere, answers, asked, here, refused, seen, show, startPlaces, tap, write } from '../testing'
import CheckCard from './CheckCard.vue'
import CheckEntry from './CheckEntry.vue'
import DeviceCard from './DeviceCard.vue'
import TeamMenu from './TeamMenu.vue'
import UnitPicker from './UnitPicker.vue'
import { useFaultyCheck } from './useFaultyCheck'

// '/handle' is the page that the test of handling goes to and answers from.
beforeAll(() => startPlaces('/handle'))

const device = { deviceName: '采煤机', deviceCode: 'MG-500', deviceMap: '' }
const rows = [{ label: '班组：', value: '生产一班' }]
/**
 * Nobody has checked this item yet, and a fault from before is still open. The cases below
 * override the result or the fault as they need.
 */
const item = {
  ...{ checkBody: '油位', checkStandard: '不低于一半', checkResult: null, description: '', imgList: [] },
  fault: { checkResult: '漏油', foundTime: '2027-03-01 08:00', foundByName: '李强', imgList: [] },
}

// The expected text holds pictures and colours as words too, such as 'a.png' or 'red'. A device
// without `deviceStatus` shows no state, while 0 is a state of its own (正常), so the two must not
// be treated alike. Pictures can be added to a check entry only if `maxPictures` is given.
test.each<[string, object, object, string]>([
  [
    'a device with its code behind its name',
    DeviceCard,
    { device, rows },
    '采煤机(MG-500) defaultDevice-img 班组： 生产一班 查看详情',
  ],
  [
    'a device with its code in a line',
    DeviceCard,
    { device: { ...device, deviceMap: '/files/a.png' }, rows, codeLabel: '编码：', link: '点检' },
    '采煤机 a.png 编码： MG- 500 班组： 生产一班 点检',
  ],
  [
    'a device that works',
    DeviceCard,
    { device: { ...device, deviceStatus: 0 }, rows },
    '采煤机(MG-500) defaultDevice-img 班组： 生产一班 blue 正常 查看详情',
  ],
  [
    'a device that waits for repair',
    DeviceCard,
    { device: { ...device, deviceStatus: 1 }, rows },
    '采煤机(MG-500) defaultDevice-img 班组： 生产一班 red 待修 查看详情',
  ],
  [
    'a device that is idle',
    DeviceCard,
    { device: { ...device, deviceStatus: 2 }, rows },
    '采煤机(MG-500) defaultDevice-img 班组： 生产一班 orange 闲置 查看详情',
  ],
  ['a check', CheckCard, { name: '油位', rows, state: '异常', tone: 'red' }, '油位 red 异常 班组： 生产一班'],
  ['a check without a colour', CheckCard, { name: '油位', rows: [], state: '未检' }, '油位 blue 未检'],
  [
    'an item with a known fault',
    CheckEntry,
    { number: 2, modelValue: item },
    '2.油位 标准：不低于一半 red 未处理异常 异常描述： 漏油 发现： 2027-03-01 08:00 李强 状态 状态： 正常 异常',
  ],
  [
    'an item that is normal',
    CheckEntry,
    { number: 2, modelValue: { ...item, checkResult: 0, fault: null } },
    '2.油位 标准：不低于一半 状态 状态： ✓ 正常 异常',
  ],
  [
    'an item that is not',
    CheckEntry,
    { number: 2, maxPictures: 3, modelValue: { ...item, checkResult: 1, fault: null } },
    '2.油位 标准：不低于一半 状态 状态： 正常 ✓ 异常 异常描述 请输入异常描述 0 / 200 图片 添加图片',
  ],
  [
    'an item without pictures',
    CheckEntry,
    { number: 2, modelValue: { ...item, checkResult: 1, fault: null } },
    '2.油位 标准：不低于一半 状态 状态： 正常 ✓ 异常 异常描述 请输入异常描述 0 / 200',
  ],
])('%s', async (_, part, props, expected) => {
  await show(part, props)
  expect.soft(seen()).toBe(expected)
})

test('what is wrong with an item is written beside what was found', async () => {
  const { props } = await show(CheckEntry, { number: 1, modelValue: { ...item, checkResult: 1 } })
  await write('油位过低')
  // The whole item is compared, the known fault included, because the entry hands back a complete
  // item and must change nothing but the description.
  expect(props.modelValue).toEqual({ ...item, checkResult: 1, description: '油位过低' })
})

test('a district sees the devices of one of its teams, or of all', async () => {
  answers['/Org/query'] = [{ id: 't1', label: '生产一班' }]
  const { props } = await show(TeamMenu, { modelValue: 'all' })
  // The teams are asked for once, before the menu is opened, and 'all' is shown as 全部 although the
  // answer does not contain it.
  expect([asked, seen()]).toEqual([['/Org/query?parentId=own&organizationLevel=班组'], '全部'])
  await tap('全部', '生产一班')
  expect([props.modelValue, seen()]).toEqual(['t1', '生产一班'])
  // The entry for all teams stays in the menu after a team was chosen, so there is a way back.
  await tap('生产一班', '全部')
  expect(props.modelValue).toBe('all')
})

test('a district chooses itself or one of its teams, and sees no other district', async () => {
  // The user belongs to the centre and to d1. Its neighbour d2 has the same parent, so it comes
  // with the answer for 'mine' and the picker has to leave it out.
  localStorage.orgIdList = '["mine","d1"]'
  const orgs = [
    { id: 'mine', label: '生产中心', organizationLevel: '中心', parentId: '' },
    { id: 'd1', label: '综采一队', organizationLevel: '车间', parentId: 'mine' },
    { id: 'd2', label: '综采二队', organizationLevel: '车间', parentId: 'mine' },
    { id: 't1', label: '生产一班', organizationLevel: '班组', parentId: 'd1' },
  ]
  // Gives the children of the unit asked for. Without a parent these are the units whose parentId
  // is empty, here the centre.
  answers['/Org/query'] = ({ parentId = '' }) => orgs.filter(org => org.parentId === parentId)
  // This answer is the same for each unit, so after a choice the test looks at the value and the
  // question, not at the text.
  answers['/Org/findAllParentByOrgId'] = { orgNameByDelimiter: '生产中心/综采一队', orgIdByDelimiter: 'mine/d1' }
  const { props } = await show(UnitPicker, { modelValue: 'd1' })
  expect(seen()).toBe('生产中心/综采一队')
  await tap('生产中心/综采一队')
  // Each column has its own question: the centre first, then what lies under 'mine', then under
  // 'd1'. 综采二队 is missing from the text though the second answer holds it.
  expect([seen(), asked]).toEqual([
    '生产中心/综采一队 生产中心 生产中心 ✓综采一队 综采一队 生产一班 生产一班 关闭',
    [
      '/Org/findAllParentByOrgId?orgId=d1',
      '/Org/query?organizationLevel=中心',
      '/Org/query?parentId=mine',
      '/Org/query?parentId=d1',
    ],
  ])
  // The centre is shown as the way down to the district but cannot be chosen, so the value stays.
  await tap('生产中心')
  expect(props.modelValue).toBe('d1')
  await tap('生产一班')
  expect(props.modelValue).toBe('t1')
  // A new value needs a new path, which is asked for again.
  expect(asked.at(-1)).toBe('/Org/findAllParentByOrgId?orgId=t1')
})

/**
 * One fault of a check. With `isHandle` 0 it waits to be put right, with 1 that is done.
 */
const detail = (id: string, isHandle = 0) => ({
  id,
  isHandle,
  description: `${id} 漏油`,
  handleBy: null,
  handleTime: null,
})
/**
 * What the page for handling gives back. It holds no `isHandle`, which has to be set to 1 when the
 * answer is merged into the fault.
 */
const handling = {
  handleBy: 'u1',
  handleByName: '李强',
  handleTime: '2027-03-02',
  handleResult: '换密封',
  handleImgList: [],
}

/**
 * Runs the composable inside a component that draws a fixed text, and hands out what it returned.
 * The optional `isHandle` limits what is asked for.
 */
async function faulty(details: object[], isHandle?: number) {
  const path = '/DeviceCheckRecord/findExceptionById'
  // Query values are texts, so the number in a fault is turned into one before they are compared.
  // A question without `isHandle` gets all faults.
  answers[path] = (query: { isHandle?: string }) => ({
    details: details.filter(
      one => !query.isHandle || String((one as { isHandle: number }).isHandle) === query.isHandle,
    ),
  })
  // The assignment happens in setup, which has run by the time `show` is done, so the value is
  // there when it is returned.
  let made!: ReturnType<typeof useFaultyCheck>
  await show({ setup: () => ((made = useFaultyCheck('c1', isHandle)), () => '点检') })
  return made
}

test('what was put right is kept until all of it is sent together', async () => {
  const check = await faulty([detail('a'), detail('b'), detail('c', 1)])
  // The first fault that waits is offered. The third is already dealt with, so it does not wait.
  expect([check.isOpen.value, check.first.value?.id, check.items.value.map(check.waits)]).toEqual([
    true,
    'a',
    [true, true, false],
  ])
  // The warning is read now, because its value changes once something has been handled.
  const before = check.unsent.value
  // This is not awaited: it goes on only after the other page has answered, which happens a few
  // lines below.
  void check.handle(check.items.value[1]!, '/handle')
  await settled()
  expect(here()).toMatchObject({ path: '/handle', payload: detail('b') })
  await answerHere(handling)
  // One handled fault is enough to clear `first`, though 'a' is untouched. 'b' still counts as
  // waiting, since nothing has been sent.
  expect([check.first.value, check.items.value.map(check.waits)]).toEqual([undefined, [true, true, false]])
  expect([before, check.unsent.value]).toEqual(['', '处理情况尚未提交，返回后将丢失'])
  // All faults are sent, not just the changed one. Where nobody has handled a fault, null becomes
  // undefined, and 'b' carries the answer together with `isHandle` 1.
  expect(check.sent()).toEqual([
    { ...detail('a'), handleBy: undefined, handleTime: undefined },
    { ...detail('b'), ...handling, isHandle: 1 },
    { ...detail('c', 1), handleBy: undefined, handleTime: undefined },
  ])
  void check.handle(check.items.value[0]!, '/handle')
  await settled()
  // Coming back without an answer must leave the fault as it was.
  await answerHere(undefined)
  expect(check.items.value[0]!.isHandle).toBe(0)
})

test('a check that somebody else has dealt with shows what he did', async () => {
  const check = await faulty([detail('a', 1)], 0)
  // The question for open faults finds none, as 'a' has `isHandle` 1, so a second one asks for
  // those already dealt with. They are shown, but the check is no longer open.
  expect([asked, check.isOpen.value, check.items.value.length, check.first.value]).toEqual([
    [
      '/DeviceCheckRecord/findExceptionById?id=c1&isHandle=0&result=1',
      '/DeviceCheckRecord/findExceptionById?id=c1&isHandle=1&result=1',
    ],
    false,
    1,
    undefined,
  ])
  answers['/DeviceCheckRecord/findExceptionById'] = refused('已删除')
  // Only the answer of the new check is taken over here; the other values of `check` still belong
  // to the first one.
  await show({ setup: () => ((check.answer = useFaultyCheck('c1', 0).answer), () => '点检') })
  expect(check.answer.reason).toBe('已删除')
  // `faulty` puts its own answer in place of the refusal. With 'b' still open the handled 'a' is
  // not shown beside it.
  expect((await faulty([detail('a', 1), detail('b')], 0)).items.value.map(({ id }) => id)).toEqual(['b'])
})
