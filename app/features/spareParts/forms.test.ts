// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { footer, play, type Form } from '../../../tests/forms'
import { answerWith, open, record, startWholeApp, tap, told, write } from '../../../tests/wholeApp'
import { tap as choose } from '../../components/testing'
import { today } from '../../core/dates'
import { top } from '../../testing'

beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me', userName: '我' })
  const device = record('/DeviceReplace/selector')
  answerWith(
    '/DeviceReplace/selector',
    ['P1', 'P2'].map(id => ({ ...device, id, deviceCode: id, deviceName: '水泵' })),
  )
  answerWith('/User/findAllByOrgId', [
    { id: 'li', name: '李师傅' },
    { id: 'me', name: '我' },
  ])
})

const bearing = { name: '轴承', specsModel: '6204', unit: '个', price: 12.5, orgId: 'own team', goodsCode: 'Z1' }
const form = {
  page: '/pagesD/deviceManagement/deviceReplace/index',
  payload: [{ ...bearing, id: 'shelf', replaceNum: 1 }],
  send: [footer('提交')],
  sends: 'POST /DeviceReplace/add',
}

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
    taps: ['外单位人员', '本单位人员', () => choose('我', '李师傅', '确定')],
    record: {
      deviceId: 'P1',
      replaceTime: today(),
      personType: '本单位人员',
      replaceUserId: 'li',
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

const shelf = (id: string, num: number, lockNum: number) => ({ ...bearing, id, name: id, num, lockNum })

test('what is taken from the shelves joins what was typed, and only as much as is free', async () => {
  answerWith('/StockGoods/pageQueryAll', [shelf('阀门', 4, 4), shelf('垫片', 4, 3)])
  await open('/pagesD/deviceManagement/deviceReplace/index', {}, [{ ...bearing, id: '', replaceNum: 1 }])
  await tap('选择物资', '选择阀门')
  expect(told()).toBe('可用数量为0')
  await tap('选择垫片', '增加垫片数量')
  expect(told()).toBe('可用数量为1个')
  await tap('选好了')
  const names = [...top().querySelectorAll('article h3')].map(({ textContent }) => textContent!.trim())
  expect(names).toEqual(['垫片', '轴承'])
  expect(top().textContent).toContain('合计:¥25.00元')
})

test('each device has the sum of what its parts cost', async () => {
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
  expect(typed).toEqual(['', '', '', '0.00', ''])
})
