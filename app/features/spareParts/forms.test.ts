// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { footer, play, type Form } from '../../../tests/forms'
import { answerWith, open, questions, record, startWholeApp, tap, told, write } from '../../../tests/wholeApp'
import { tap as choose } from '../../components/testing'
import { today } from '../../core/dates'
import { stack } from '../../platform/stack'
import { top } from '../../testing'

beforeAll(() => {
  startWholeApp()
  // The id matches the last person in the list of staff below, which is why the first case expects
  // 'me' without choosing anybody.
  Object.assign(localStorage, { userId: 'me', userName: '我' })
  const device = record('/DeviceReplace/selector')
  answerWith(
    '/DeviceReplace/selector',
    ['P1', 'P2'].map(id => ({ ...device, id, deviceCode: id, deviceName: '水泵' })),
  )
  // Two people share a name, so the chooser has to tell them apart by job number: the second case
  // picks '李师傅-A2' and expects the id 'other'.
  answerWith('/User/findAllByOrgId', [
    { id: 'li', name: '李师傅', jobNumber: 'A1' },
    { id: 'other', name: '李师傅', jobNumber: 'A2' },
    { id: 'me', name: '我' },
  ])
})

/**
 * The price is a number here, while the records expected below hold it as the text '12.5'.
 */
const bearing = { name: '轴承', specsModel: '6204', unit: '个', price: 12.5, orgId: 'own team', goodsCode: 'Z1' }
/**
 * What the cases share: the page opens with one bearing from a shelf, and the footer button sends
 * the record. Each case adds its own taps and the record it expects.
 */
const form = {
  page: '/pagesD/deviceManagement/deviceReplace/index',
  payload: [{ ...bearing, id: 'shelf', replaceNum: 1 }],
  send: [footer('提交')],
  sends: 'POST /DeviceReplace/add',
}

// The first case raises the quantity from 1 to 2 on the second device. The next goes to outside
// staff and back before another colleague is chosen; the device stays P1, which nobody tapped. The
// last removes the bearing and types a part by hand, so its goods carry neither orgId nor
// goodsCode, and outside staff leave replaceUserId empty.
test.each<Form>([
  {
    ...form,
    taps: ['P2', '增加轴承数量'],
    record: {
      deviceId: 'P2',
      replaceTime: today(),
      personType: '本单位人员',
      replaceUserId: 'me',
      deviceReplaceGoods: [{ ...bearing, price: '12.5', replaceNum: '2' }],
    },
  },
  {
    ...form,
    taps: ['外单位人员', '本单位人员', () => choose('我', '李师傅-A2', '确定')],
    record: {
      deviceId: 'P1',
      replaceTime: today(),
      personType: '本单位人员',
      replaceUserId: 'other',
      deviceReplaceGoods: [{ ...bearing, price: '12.5', replaceNum: '1' }],
    },
  },
  {
    ...form,
    taps: [
      '外单位人员',
      '删除轴承',
      '新增物资',
      () =>
        write({
          '物资名称：': '胶管',
          '规格型号：': 'DN50',
          '计量单位：': '米',
          '单价(元)：': '8',
          '换件数量：': '0.5',
        }),
      '提交',
    ],
    record: {
      deviceId: 'P1',
      replaceTime: today(),
      personType: '外单位人员',
      replaceUserId: '',
      deviceReplaceGoods: [{ name: '胶管', specsModel: 'DN50', unit: '米', price: '8', replaceNum: '0.5' }],
    },
  },
])('parts are registered as they were fitted: $taps', play)

/**
 * The id doubles as the name, which must come after the spread to replace that of the bearing.
 * What is free is num less lockNum.
 */
const shelf = (id: string, num: number, lockNum: number) => ({ ...bearing, id, name: id, num, lockNum })

test('what is taken from the shelves joins what was typed, and only as much as is free', async () => {
  answerWith('/StockGoods/pageQueryAll', [shelf('阀门', 4, 4), shelf('垫片', 4, 3)])
  await open('/pagesD/deviceManagement/deviceReplace/index', {}, [{ ...bearing, id: '', replaceNum: 1 }])
  // 4 in stock and 4 locked leave 0, so the part cannot be ticked at all.
  await tap('选择物资', '选择阀门')
  expect(told()).toBe('可用数量为0')
  // 4 less 3 leaves 1: ticking works, but raising the quantity to 2 is refused.
  await tap('选择垫片', '增加垫片数量')
  expect(told()).toBe('可用数量为1个')
  await tap('选好了')
  const names = [...top().querySelectorAll('article h3')].map(({ textContent }) => textContent!.trim())
  expect(names).toEqual(['垫片', '轴承'])
  // One piece of each at 12.5 makes 25.00, so the refused increase has not been counted.
  expect(top().textContent).toContain('合计:¥25.00元')
})

test('each device has the sum of what its parts cost', async () => {
  // 2.5 times 3 gives the 7.50 expected below.
  record('/DeviceReplace/pageSummaryId', { price: 2.5, replaceNum: 3 })
  await open('/pagesD/deviceManagement/amountSummary/details')
  expect(top().textContent).toContain('换件总金额：7.50元')
})

test('each part is typed into an empty sheet', async () => {
  await open('/pagesD/deviceManagement/deviceReplace/index')
  await tap('新增物资')
  await write({ '物资名称：': '胶管', '换件数量：': '2' })
  await tap('提交', '新增物资')
  const typed = [...top().querySelectorAll<HTMLInputElement>('form input')].map(({ value }) => value)
  // Nothing of the first part is left in the sheet; the price shows the '0.00' that the
  // registration form starts with.
  expect(typed).toEqual(['', '', '', '0.00', ''])
})

const namesOf = () => [...top().querySelectorAll('article h3')].map(({ textContent }) => textContent!.trim())

test('what was chosen from the shelves before stands there with its quantity, and can be taken back', async () => {
  const shelves = ['阀门', '垫片', '螺母'].map(name => shelf(name, 9, 0))
  answerWith('/StockGoods/pageQueryAll', shelves)
  answerWith(
    '/Org/findByUserId',
    ['own team', 'district'].map(id => ({ ...record('/Org/findByUserId'), id })),
  )
  // The quantities become 2 and 3, so the total on the shelves page is 5 times 12.5, or 62.50.
  const chosen = shelves.slice(0, 2).map((part, place) => ({ ...part, replaceNum: place + 2 }))
  await open('/pagesD/deviceManagement/deviceReplace/index', {}, chosen)
  await tap('选择物资')
  // The shelves of both units are asked for in one request, with the ids joined by a comma.
  expect(questions['/StockGoods/pageQueryAll']).toEqual({ orgId: 'own team,district' })
  expect(top().textContent).toContain('已选择物资 (项) ：2合计:¥62.50元')
  // A quantity can be set before the part is ticked.
  await tap('增加螺母数量', '选择垫片', '选择螺母', '选好了')
  // The second part was ticked already, so tapping it takes it back. The third was raised to 2
  // before its tick and keeps that: 2 and 2 pieces at 12.5 make 50.00.
  expect(namesOf()).toEqual(['阀门', '螺母'])
  expect(top().textContent).toContain('合计:¥50.00元')
})

test('the older page puts parts together, and hands them on to the registration', async () => {
  // This page reads its shelves from another endpoint than the selection opened from the
  // registration.
  answerWith('/StockGoods/pageDeviceQuery', [shelf('阀门', 4, 0)])
  await open('/pagesD/deviceManagement/deviceReplace/addMaterials')
  await tap('选择物资', '选择阀门', '选好了')
  // footer gives back a function, as the steps of the form cases need one; here it is called at
  // once.
  await footer('提交')()
  expect([stack.at(-1)!.page.path, namesOf()]).toEqual([form.page, ['阀门']])
})

test('at most four devices are at hand, and less than one piece stays what it is', async () => {
  const device = record('/DeviceReplace/selector')
  answerWith(
    '/DeviceReplace/selector',
    [1, 2, 3, 4, 5].map(id => ({ ...device, id: `${id}`, deviceCode: `P${id}` })),
  )
  await open(form.page, {}, [{ ...bearing, id: '', replaceNum: '0.5' }])
  // Counts the codes in the text of the whole page, so it relies on each device showing its code
  // just once.
  expect(top().textContent!.match(/P\d/g)).toHaveLength(4)
  // Half a piece at 12.5 costs 6.25; rounding the quantity up to 1 would show 12.50.
  expect(top().textContent).toContain('合计:¥6.25元')
})

test('no report is written about a month without parts', async () => {
  answerWith('/DeviceReplace/pageSummaryQuery', [])
  await open('/pagesD/deviceManagement/amountSummary/index')
  await tap('···')
  // The undefined shows that the export was never requested, not merely that a message appeared.
  expect([told(), questions['/DeviceReplace/SummaryexportPdf']]).toEqual(['当前无数据,无法分享', undefined])
})
