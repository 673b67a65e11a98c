// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { footer, play, type Form } from '../../../tests/forms'
import { answerWith, record, startWholeApp, write } from '../../../tests/wholeApp'
import { today } from '../../core/dates'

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
