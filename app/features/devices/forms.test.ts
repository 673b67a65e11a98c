// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { of, play, type Form } from '../../../tests/forms'
import { answerWith, record, startWholeApp, WORDS } from '../../../tests/wholeApp'
import { today } from '../../core/dates'

const photo = { fileName: 'photo.png', filePath: '/files/photo.png' }
const now = expect.stringContaining(today())
const machines = '/pagesD/deviceManagement'
const backlog = '/pagesC/vpage/backlog/index'

const item = { checkStandard: '满', checkCycle: '每天', imgList: [], description: '', isHandle: 0, fault: null }
const items = Object.entries({ oil: '油位', bolt: '螺栓', cable: '电缆' }).map(([id, checkBody]) => ({
  ...item,
  checkBody,
  id,
  standardId: `${id}s`,
}))

beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me', userName: '我' })
  record('/User/findById', { signatureUrl: '/files/me.png' })
  record('/DeviceTask/find', { isHandle: 0 })
  answerWith('/DeviceCheckRecord/deviceTask/query', [{ ...items[0], fault: { imgList: [] } }, ...items.slice(1)])
  answerWith('/DeviceCheckStandard/search', items)
  answerWith('/DeviceCheckRecord/findByCheckDevice', {
    id: 'noted',
    details: [{ ...items[2], id: 'noted', standardId: 'cable', checkResult: '0' }],
  })
  answerWith('/DeviceCheckResult/queryExceptionByDeviceId', [{ id: 'leak', standardId: 'oil', imgList: [] }])
  const check = { ...record('/DeviceCheckRecord/findDetailMergeCycle'), isChecked: '0', teamId: 'own team' }
  const details = items.map(one => ({ ...one, isNormal: null, checkResult: '' }))
  answerWith('/DeviceCheckRecord/findDetailMergeCycle', [
    { ...check, id: 'daily', cycleName: '每天', checkTime: '2024-05-06', details },
    { ...check, id: 'weekly', cycleName: '每周', checkTime: '2024-05-05', details: details.slice(0, 1) },
  ])
  record('/DeviceCheckRecord/findExceptionById', {
    details: items.slice(0, 2).map(one => ({ ...one, checkResult: '漏油', userList: [{ id: 'li', name: '李师傅' }] })),
  })
})

const nothing = { description: '', imgList: [] }
const seen = (id: string, checkBody: string, checkResult: string | null) => ({
  ...{ id, checkBody, checkStandard: '满', checkResult, ...nothing },
})
const handled = { handleTime: now, handleResult: WORDS, handleImgList: [photo] }
const maintained = { description: '换油', imgList: [photo] }

test.each<Form>([
  {
    page: `${machines}/maintenance/detail`,
    query: { deviceId: '7', taskId: '8' },
    texts: { 保养描述: ' 换油 ' },
    taps: ['添加图片'],
    send: ['提交'],
    sends: 'POST /DeviceMaintainRecord/saveAndHandel',
    record: { deviceId: '7', taskId: '8', maintainTime: now, ...maintained },
  },
  {
    page: '/pagesC/vpagesA/equipmenTmaint/indexChoose',
    query: { id: '7', taskId: '8' },
    texts: { 保养描述: '换油' },
    taps: ['添加图片'],
    send: ['确定'],
    sends: 'POST /DeviceMaintainRecord/add',
    record: { deviceId: '7', taskId: '8', maintainTime: now, ...maintained },
  },
  {
    page: '/pagesC/vpagesB/task/maintenance/handle',
    query: { id: '8' },
    texts: { 保养描述: '换油' },
    taps: ['添加图片'],
    send: ['确定'],
    sends: 'POST /DeviceTask/handleMaintain',
    record: { id: '8', maintainTime: now, ...maintained },
    leads: backlog,
  },
  {
    page: '/pagesC/vpagesB/task/spotCheck/toAllocate',
    query: { id: '8' },
    taps: [of('油位', '异常'), '添加图片', of('螺栓', '正常'), of('电缆', '异常'), of('电缆', '异常')],
    send: ['提交'],
    sends: 'POST /DeviceTask/handleCheck',
    record: {
      id: '8',
      checkTime: today(),
      details: [
        { ...seen('oil', '油位', '1'), id: '', description: WORDS, imgList: [photo] },
        seen('bolt', '螺栓', '0'),
        seen('cable', '电缆', null),
      ],
    },
    leads: backlog,
  },
  {
    page: '/pagesC/vpagesA/equipmentSpotcheck/indexChoose',
    query: { id: '7' },
    taps: [of('油位', '异常'), '添加图片', of('螺栓', '正常')],
    send: ['提交'],
    sends: 'POST /DeviceCheckRecord/add',
    record: {
      deviceId: '7',
      checkTime: today(),
      details: [
        { id: '', standardId: 'oil', checkResult: 1, description: WORDS, imgList: [photo] },
        { id: 'bolt', standardId: 'bolt', checkResult: 0, ...nothing },
        { id: 'noted', standardId: 'cable', checkResult: 0, ...nothing },
      ],
    },
  },
  {
    page: `${machines}/deviceCheck/details`,
    query: { id: '7' },
    taps: [of('螺栓', '螺栓异常'), '添加图片', of('螺栓', '是否处理')],
    send: ['提交并确认', '确定'],
    sends: 'POST /DeviceCheckRecord/updateList',
    record: [
      {
        id: 'daily',
        checkTime: '2024-05-06',
        signatureVo: { signatureUrl: '/files/me.png' },
        details: [
          { id: 'oil', standardId: 'oils', isNormal: 0, checkResult: '', isHandle: 0, ...nothing },
          {
            ...{ id: 'bolt', standardId: 'bolts', isNormal: 1, isHandle: 1 },
            ...{ checkResult: WORDS, description: WORDS, imgList: [photo] },
          },
          { id: 'cable', standardId: 'cables', isNormal: 0, checkResult: '', isHandle: 0, ...nothing },
        ],
      },
    ],
  },
  {
    page: `${machines}/checkException/checkExceptionHandle`,
    query: { id: '7' },
    taps: ['去处理', '添加图片', '确定'],
    send: ['提交'],
    sends: 'POST /DeviceCheckRecord/handle',
    record: {
      id: '7',
      details: [
        { id: 'oil', isHandle: 1, handleBy: 'me', handleByName: '我', ...handled },
        { id: 'bolt', isHandle: 0 },
      ],
    },
  },
  {
    page: '/pagesC/vpagesB/task/exceptionHandling/exceptionHandling',
    query: { id: '8', checkId: '7', isHandle: '0', orgId: 'own team' },
    taps: ['去处理', '处理人员', '确定', '添加图片', '确定'],
    send: ['确定'],
    sends: 'POST /DeviceCheckRecord/deviceTask/handleCheckException',
    record: {
      id: '8',
      details: [
        { id: 'oil', isHandle: 1, handleByName: '李师傅', ...handled },
        { id: 'bolt', isHandle: 0 },
      ],
    },
    leads: backlog,
  },
])('a form sends all that was filled in, also after a refusal, and leads on: $sends', play)
