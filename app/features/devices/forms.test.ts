// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { notOurs } from '../../../contract/devices/rules'
import { footer, inside, look, of, play, refuse, type Fault, type Form, type State } from '../../../tests/forms'
import {
  afresh,
  answerWith,
  open,
  questions,
  record,
  sent,
  startWholeApp,
  taken,
  tap,
  told,
  WORDS,
  type Fields,
} from '../../../tests/wholeApp'
import { search } from '../../../tests/visits'
import { $api } from '../../core/api'
import { today } from '../../core/dates'
import { fire, stack } from '../../platform/stack'
import { settled, top } from '../../testing'

const photo = { fileName: 'photo.png', filePath: '/files/photo.png' }
const now = expect.stringContaining(today())
const machines = '/pagesD/deviceManagement'
const backlog = '/pagesC/vpage/backlog/index'

const item = { checkStandard: '满', checkCycle: '每天', imgList: [], description: '', isHandle: 0, fault: null }
/**
 * Gives for instance id 'oil', checkBody '油位' and standardId 'oils'. The order oil, bolt, cable
 * matters, since the answers below pick items by their place.
 */
const items = Object.entries({ oil: '油位', bolt: '螺栓', cable: '电缆' }).map(([id, checkBody]) => ({
  ...item,
  checkBody,
  id,
  standardId: `${id}s`,
}))

// The tests share these answers, and one that records another answer changes it for those that
// follow unless it puts the old one back.
beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me', userName: '我' })
  record('/User/findById', { signatureUrl: '/files/me.png' })
  record('/DeviceTask/find', { isHandle: 0 })
  answerWith('/DeviceCheckRecord/deviceTask/query', [{ ...items[0], fault: { imgList: [] } }, ...items.slice(1)])
  // On the page that reads these, the id of a standard is sent as standardId, so 'oil' is expected
  // there and not 'oils'.
  answerWith('/DeviceCheckStandard/search', items)
  // The bolt is missing from the earlier check, and the cable is in order there. Untouched, the
  // cable is still sent with its id 'noted', and its text '0' becomes the number 0.
  answerWith('/DeviceCheckRecord/findByCheckDevice', {
    id: 'noted',
    // What was in order this morning and has been reported since is looked at anew.
    details: [
      { ...items[0], id: 'noted oil', standardId: 'oil', checkResult: '0' },
      { ...items[2], id: 'noted', standardId: 'cable', checkResult: '0' },
    ],
  })
  // Joined to the items by standardId. This fault is why the oil noted as in order above counts as
  // not looked at: a form that only touches the cable sends no oil.
  answerWith('/DeviceCheckResult/queryExceptionByDeviceId', [{ id: 'leak', standardId: 'oil', imgList: [] }])
  const check = { ...record('/DeviceCheckRecord/findDetailMergeCycle'), isChecked: '0', isOwner: 1 }
  const details = items.map(one => ({ ...one, isNormal: null, checkResult: '' }))
  // Two cycles of one device, and the weekly one has the oil alone. A form signs those that were
  // opened, so the table expects just 'daily'. Its day 2024-05-06 goes out as the last second of
  // that day, 2024-05-06 23:59:59.
  answerWith('/DeviceCheckRecord/findDetailMergeCycle', [
    { ...check, id: 'daily', cycleName: '每天', checkTime: '2024-05-06', details },
    { ...check, id: 'weekly', cycleName: '每周', checkTime: '2024-05-05', details: details.slice(0, 1) },
  ])
  // The fourth item belongs to another cycle than the check itself, and the form that updates this
  // check must leave it out.
  record('/DeviceCheckRecord/findDetailById', {
    cycleName: '每天',
    isChecked: 0,
    details: [...details, { ...details[0]!, id: 'weekly', checkCycle: '每周' }],
  })
  // Two faults, of which the forms handle the first. The second must still be sent, with isHandle
  // 0.
  record('/DeviceCheckRecord/findExceptionById', {
    details: items.slice(0, 2).map(one => ({ ...one, checkResult: '漏油', userList: [{ id: 'li', name: '李师傅' }] })),
  })
})

const nothing = { description: '', imgList: [] }
/**
 * One item as the check of the to-do list sends it: '1' is abnormal, '0' normal and null not
 * looked at. A second tap on 异常 takes the first back, so the cable that is tapped twice ends with
 * null.
 */
const seen = (id: string, checkBody: string, checkResult: string | null) => ({
  ...{ id, checkBody, checkStandard: '满', checkResult, ...nothing },
})
/**
 * isNormal reads the other way round: 0 is normal, 1 is abnormal and null is not looked at. In a
 * check that is still open, an item that nobody touched is sent as normal.
 */
const normal = (id: string) => ({
  ...{ id, standardId: `${id}s`, isNormal: 0, checkResult: '', isHandle: 0, ...nothing },
})
/**
 * isHandle is 1 because the form also taps 是否处理. Where that is not tapped, the table puts 0 over
 * it.
 */
const abnormal = {
  ...{ id: 'bolt', standardId: 'bolts', isNormal: 1, isHandle: 1 },
  ...{ checkResult: WORDS, description: WORDS, imgList: [photo] },
}
const handled = { handleTime: now, handleResult: WORDS, handleImgList: [photo] }
/**
 * Blanks around the text are cut off: ' 换油 ' is typed in the first form and '换油' is sent.
 */
const maintained = { description: '换油', imgList: [photo] }

// A tap is either a text or a step from `of`, which names the card as well, because the same
// button stands on several cards. Of the two forms for faults, one is handled by the user himself,
// and in the other 李师傅 is picked from the userList, which makes handleBy 'li'.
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
    isList: true,
    record: {
      id: '8',
      checkTime: now,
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
      checkTime: now,
      details: [
        { id: '', standardId: 'oil', checkResult: 1, description: WORDS, imgList: [photo] },
        { id: 'bolt', standardId: 'bolt', checkResult: 0, ...nothing },
        { id: 'noted', standardId: 'cable', checkResult: 0, ...nothing },
      ],
    },
  },
  {
    page: '/pagesC/vpagesA/equipmentSpotcheck/indexChoose',
    query: { id: '7' },
    taps: [of('电缆', '正常')],
    send: ['提交'],
    sends: 'POST /DeviceCheckRecord/add',
    // What was saved before is taken back.
    record: {
      deviceId: '7',
      checkTime: now,
      details: [{ id: 'noted', standardId: 'cable', checkResult: null, ...nothing }],
    },
  },
  {
    page: `${machines}/checkTask`,
    query: { id: '7' },
    taps: [of('螺栓', '螺栓异常'), '添加图片'],
    send: ['提交'],
    sends: 'POST /DeviceCheckRecord/update',
    record: { id: '7', checkTime: now, details: [normal('oil'), { ...abnormal, isHandle: 0 }, normal('cable')] },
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
        checkTime: '2024-05-06 23:59:59',
        signatureVo: { signatureUrl: '/files/me.png' },
        details: [normal('oil'), abnormal, normal('cable')],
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
        { id: 'oil', isHandle: 1, handleBy: 'li', handleByName: '李师傅', ...handled },
        { id: 'bolt', isHandle: 0 },
      ],
    },
    leads: backlog,
  },
])('a form sends all that was filled in, also after a refusal, and leads on: $sends', play)

const daily = `${machines}/deviceCheck/details`
/**
 * The first tap makes the bolt normal and the second abnormal again, so the picture has to outlast
 * the moment in between.
 */
const backAgain = [of('螺栓', '螺栓异常'), of('螺栓', '螺栓异常')]
/**
 * Makes the page on top read its answers again while the picture is on its way; what was filled in
 * must not be lost with it.
 */
const reload = async () => {
  fire(stack.at(-1), 'refused')
  fire(stack.at(-1), 'show')
  await settled()
}
// The steps under `meanwhile` run three times: while the picture is under way, after it was lost,
// and after the retry. They therefore have to leave the item abnormal at their end.
test.each<[where: string, page: string, fault: () => Promise<void>, meanwhile: (string | (() => Promise<void>))[]]>([
  ['on another cycle', daily, of('螺栓', '螺栓异常'), ['每周(4)']],
  ['where it was normal for a moment', daily, of('螺栓', '螺栓异常'), backAgain],
  ['where it was read again', daily, of('螺栓', '螺栓异常'), [reload]],
  ['in a single check', `${machines}/checkTask`, of('螺栓', '螺栓异常'), backAgain],
  [
    'in a check of the to-do list',
    '/pagesC/vpagesB/task/spotCheck/toAllocate',
    of('螺栓', '异常'),
    [of('螺栓', '正常'), of('螺栓', '异常'), reload],
  ],
  ['in the older check', '/pagesC/vpagesA/equipmentSpotcheck/indexChoose', of('螺栓', '异常'), ['每周', reload]],
])('a picture under way is waited for and sent, whatever the user does meanwhile: %s', async (...given) => {
  const [, page, fault, meanwhile] = given
  // Each upload waits here until the test settles it. The first entry is the first try and the
  // second the retry, so the page must start no upload of its own in between.
  const answers: { store: () => void; lose: () => void }[] = []
  vi.mocked($api.upload).mockImplementation(
    () =>
      new Promise((resolve, reject) => answers.push({ store: () => resolve(photo), lose: () => reject({ msg: '' }) })),
  )
  const press = async (...taps: typeof meanwhile) => {
    for (const one of taps) await (typeof one === 'string' ? tap(one) : one())
  }
  await open(page, { id: '7' })
  afresh()
  await press(fault, '添加图片', ...meanwhile)
  const send = page === daily ? '提交并确认' : '提交'
  await press(footer(send))
  expect(told()).toBe('图片上传中，请稍候')
  // Losing the picture changes the reason from waiting to a retry or removal, and `sent` is still
  // empty: neither attempt has gone out.
  answers[0]!.lose()
  await settled()
  await press(...meanwhile, footer(send))
  expect([told(), sent]).toEqual(['有图片未上传，请点击重试或删除', []])
  await press('点击重试', ...meanwhile)
  answers[1]!.store()
  await settled()
  // The daily check asks for a confirmation before it sends; the other pages send at once.
  await press(footer(send), ...(page === daily ? ['确定'] : []))
  // The pages send bodies of different shapes, some a list and some an object, so the path of the
  // picture is looked for in the whole text.
  expect(JSON.stringify(sent)).toContain(photo.filePath)
})

// The lost picture hangs on an item that is normal again. It must neither block the sending nor go
// out, hence the empty imgList in the middle.
test('a picture that never arrived holds up nothing once its item is normal again', async () => {
  vi.mocked($api.upload).mockImplementation(() => Promise.reject({ msg: '' }))
  await open(daily, { id: '7' })
  afresh()
  await of('螺栓', '螺栓异常')()
  await tap('添加图片')
  await of('螺栓', '螺栓异常')()
  await footer('提交并确认')()
  await tap('确定')
  expect(taken()).toMatchObject([
    { body: [{ details: [normal('oil'), { isNormal: 0, imgList: [] }, normal('cable')] }] },
  ])
})

const tasks = '/pagesC/vpagesB/task'
const checks = '/pagesC/vpagesA/equipmentSpotcheck'
const own = { isChecked: 1, details: [] }

// The texts after the answer must be on the page, and those in the last place must not. Counts
// come from the answer: isNormal 0, 1, 1 and null give two abnormal and one missed. With exNum
// null, an uncheckNum of 0 reads as all normal and one of 2 does not. In checkTask a check that is
// done can be sent again by the one who did it, but not by somebody else.
test.each<State>([
  ['is open', `${tasks}/spotCheck/spotCheck`, '/DeviceTask/find', { isHandle: 0 }, ['待处理', '去处理']],
  ['is done', `${tasks}/spotCheck/spotCheck`, '/DeviceTask/find', { isHandle: 1 }, ['已处理'], ['去处理']],
  ['is done', `${tasks}/maintenance/handle`, '/DeviceTask/find', { isHandle: 1 }, ['该任务已处理'], ['确定']],
  ['is done', `${tasks}/spotCheck/toAllocate`, '/DeviceTask/find', { isHandle: 1 }, ['该设备已完成点检'], ['提交']],
  [
    'belongs to another team',
    `${machines}/deviceCheck/details`,
    '/DeviceCheckRecord/findDetailMergeCycle',
    { isOwner: 0 },
    ['只能点检本班组的设备'],
    ['提交并确认'],
  ],
  [
    'is done, and another is not',
    `${machines}/deviceCheck/details`,
    '/DeviceCheckRecord/findDetailMergeCycle',
    { isChecked: '1' },
    ['请打开未点检的周期', '点检时间:'],
    ['提交并确认'],
  ],
  [
    'was done by somebody else',
    `${machines}/checkTask`,
    '/DeviceCheckRecord/findDetailById',
    { ...own, checkUserId: 'li' },
    ['已点检'],
    ['提交'],
  ],
  [
    'was done by the user',
    `${machines}/checkTask`,
    '/DeviceCheckRecord/findDetailById',
    { ...own, checkUserId: 'me' },
    ['已点检', '提交'],
  ],
  [
    'found nothing',
    `${checks}/maintenanceRecord`,
    '/DeviceCheckRecord/pageQueryApp',
    { exNum: null, uncheckNum: 0 },
    ['全部正常'],
  ],
  [
    'left something out',
    `${checks}/maintenanceRecord`,
    '/DeviceCheckRecord/pageQueryApp',
    { exNum: null, uncheckNum: 2 },
    ['2项未检，其余正常'],
    ['全部正常'],
  ],
  [
    'left something out',
    `${checks}/maindetails`,
    '/DeviceCheckRecord/findDetailById',
    { details: [{ isNormal: null }, { isNormal: 0 }] },
    ['1项未检，其余正常'],
    ['全部正常'],
  ],
  [
    'has unhandled faults',
    `${checks}/erroMaindetails`,
    '/DeviceCheckRecord/findDetailById',
    {
      details: [
        { id: 1, isNormal: 1, imgList: [] },
        { id: 2, isNormal: 0 },
      ],
    },
    ['1项异常', '待处理'],
    ['已完成'],
  ],
  [
    'was done in part',
    `${machines}/checkRecord/details`,
    '/DeviceCheckRecord/findDetailList',
    {
      deviceCheckResultVos: [
        {
          checkTime: today(),
          signatureVo: null,
          details: [0, 1, 1, null].map(isNormal => ({ isNormal, imgList: [] })),
        },
      ],
    },
    ['异常2项', '未检1项'],
  ],
  [
    'was corrected',
    `${machines}/serviceRecord/details`,
    '/DeviceMaintainRecord/list',
    { createdTime: '2024-05-06 08:00:00', updatedTime: '2024-05-07 09:00:00' },
    ['2024-05-07 09:00:00'],
    ['2024-05-06 08:00:00'],
  ],
])('when it %s, %s says so, and offers what can be done', look)

// Nothing is filled in, so a required field stops the form. The check needs an abnormal item
// first, as a normal one asks for no description.
test.each<Fault>([
  ['保养描述为必填项', `${machines}/maintenance/detail`, {}, [footer('提交')]],
  ['请填写保养描述', '/pagesC/vpagesA/equipmenTmaint/indexChoose', {}, [footer('确定')]],
  ['请填写保养描述', `${tasks}/maintenance/handle`, {}, [footer('确定')]],
  [
    '点检异常的异常描述不能为空',
    `${machines}/deviceCheck/details`,
    {},
    [of('螺栓', '螺栓异常'), footer('提交并确认'), inside('.panel', '确定')],
  ],
  ['处理结果不能为空', `${machines}/checkException/handle`, {}, [footer('确定')]],
  ['处理人员不能为空', `${tasks}/exceptionHandling/handle`, {}, ['确定']],
  ['整处理人员不能为空', '/pagesB/vpageB/task/exceptionHandling/handle', {}, ['确定']],
])('%s: %s sends nothing', refuse)

// The page is split at the label, which must match to the colon: a narrow one on the first page
// and a wide one on the second. If `item` has a text, the button carries the name of its card, as
// in 油位异常.
test.each([
  [`${tasks}/spotCheck/toAllocate`, '点检异常数量:', ''],
  [`${machines}/deviceCheck/details`, '点检异常数量：', '油位'],
])('%s counts what was found to be abnormal, and nothing else', async (page, label, item) => {
  await open(page, { id: '7' })
  const count = () => top().textContent!.split(label)[1]![0]
  const found = [count()]
  // The oil is tapped twice: 0 at first, then 1 with the oil, 2 with the bolt, and 1 again once
  // the oil is taken back.
  for (const card of ['油位', '螺栓', '油位']) {
    await of(card, `${item && card}异常`)()
    found.push(count())
  }
  expect(found).toEqual(['0', '1', '2', '1'])
})

// Unlike in an open check, where untouched items go out as normal, a check that was done keeps its
// null and leaves the item out.
test('what nobody has looked at stays so when a check is corrected', async () => {
  const path = '/DeviceCheckRecord/findDetailById'
  const { details, ...before } = record(path)
  const [item] = details as Fields[]
  const looks = [null, 0].map((isNormal, place) => ({ ...item, id: `${place}`, standardId: `${place}`, isNormal }))
  // checkUserId has to be the user's own, or the page offers no 提交.
  record(path, { isChecked: 1, checkUserId: 'me', cycleName: '', details: looks })
  await open(`${machines}/checkTask`, { id: '7' })
  afresh()
  await footer('提交')()
  // Put back for the tests that follow, and before the check below, so that a failure there does
  // not leave the changed answer behind.
  record(path, { ...before, details })
  expect(sent).toMatchObject([{ body: { details: [{ id: '1', isNormal: 0 }] } }])
})

// Opening the tab of a cycle counts as looking at it. Its items are then confirmed without being
// touched, 3 of the daily and 1 of the weekly.
test('each cycle that was looked at is signed for, and no other', async () => {
  await open(`${machines}/deviceCheck/details`, { id: '7' })
  await tap('每周')
  expect(top().textContent).toContain('每周')
  sent.length = 0
  await tap('提交并确认')
  expect(top().textContent).toContain('本次确认：每天3项、每周1项')
  await tap('确定')
  expect((sent[0]!.body as { id: string }[]).map(({ id }) => id)).toEqual(['daily', 'weekly'])
})

test.each([
  ['/pagesA/vpageA/equipmenTmaint/index', notOurs.maintain],
  [`${checks}/index`, notOurs.check],
  [`${machines}/maintenance/index`, notOurs.maintain],
])('in %s a device of another team is not to be worked on', async (page, reason) => {
  // Both lists are prepared because the pages do not read the same one; 水泵 stands in either, so
  // one tap fits the three pages.
  record('/Device/pageQueryApp', { name: '水泵', isOwner: 0 })
  record('/DeviceMaintainPlan/page', { deviceBo: { deviceName: '水泵' }, isOwner: 0 })
  await open(page)
  await tap('水泵')
  expect([stack.at(-1)!.page.path, told()]).toEqual([page, reason])
})

// The tree in the path stands for the role here, and the first column serves the title. For a
// leader it hangs on the team in the answer, unless the query makes him liable; a member and a
// district may handle what another team has found.
test.each([
  ['leader', '/pagesC/vpagesB', {}, 'own team', true],
  ['leader', '/pagesC/vpagesB', { teamId: 'own team' }, 'another team', false],
  ['leader', '/pagesC/vpagesB', { liableId: 'me' }, 'another team', true],
  ['member', '/pagesA/vpageB', { teamId: 'own team' }, 'another team', true],
  ['district', '/pagesB/vpageB', {}, 'another team', true],
])('a %s with %s and %j puts right what a check of %s has found: %s', async (_, tree, query, teamId, isHis) => {
  record('/DeviceCheckRecord/findExceptionById', { teamId })
  await open(`${tree}/task/exceptionHandling/exceptionHandling`, { checkId: '7', ...query })
  expect(!!top().querySelector('footer.page-footer')).toBe(isHis)
})

// Normal is worked out: 5 checked less 2 abnormal gives 3. The missed one is counted apart and not
// taken off.
test('a month tells of each item how often it was normal, abnormal and missed', async () => {
  record('/DeviceCheckRecord/summaryPageApp', {
    deviceCode: 'P1',
    children: [{ checkBody: '油位', checkCycle: '每天', checkedNum: 5, abnormalNum: 2, omitNum: 1 }],
  })
  await open(`${machines}/checkSummary`)
  await tap('P1-')
  expect(top().querySelector('.counts[aria-label]')!.getAttribute('aria-label')).toBe('正常3，异常2，漏检1')
})

test('the devices of a unit are listed that was chosen', async () => {
  const unit = record('/Org/findGroupAndTeam')
  const units = [
    { id: 'district', label: '一队', organizationLevel: '车间', parentId: '' },
    { id: 'own team', label: '早班', organizationLevel: '班组', parentId: 'district' },
    { id: 'late team', label: '夜班', organizationLevel: '班组', parentId: 'district' },
  ]
  answerWith(
    '/Org/findGroupAndTeam',
    units.map(one => ({ ...unit, ...one, parentName: '一队' })),
  )
  // The page joins parentName and label to 一队/早班, which is tapped to get to the choice of units.
  record('/Org/findById', { id: 'own team', label: '早班', parentName: '一队' })
  await open(`${checks}/index`)
  await tap('一队/早班', '夜班', '确认')
  expect(top().textContent).toContain('一队/夜班')
  expect(questions['/Device/pageQueryApp']).toMatchObject({ underTeam: 'late team' })
})

test('nobody goes on without a unit', async () => {
  await open('/pagesA/vpageA/equipmenTmaint/orgChoose', { orgId: 'gone' })
  await tap('确认')
  expect([stack.at(-1)!.page.path, told()]).toEqual(['/pagesA/vpageA/equipmenTmaint/orgChoose', '请选择班组'])
})

test('the documents of a device are looked through by name, and an empty search brings them all back', async () => {
  const [file] = record('/Device/find').infoFileList as object[]
  record('/Device/find', {
    infoFileList: ['图纸.pdf', '说明.docx'].map(name => ({ ...file, filePath: name, fileName: name })),
  })
  await open(`${machines}/equipmentArchives/details`, { id: '7' })
  await tap('技术资料')
  // Counts the names in the first list of the page. 纸 is in 图纸.pdf alone, which makes 2, 1 and 2.
  const names = () => [...top().querySelectorAll('section ul')][0]!.querySelectorAll('b').length
  const found = [names()]
  for (const text of ['纸', '']) {
    await search(text)
    found.push(names())
  }
  expect(found).toEqual([2, 1, 2])
})

test('a task that is done shows what was put right', async () => {
  await open(`${tasks}/exceptionHandling/exceptionHandling`, { checkId: '7', isHandle: '1' })
  expect(questions['/DeviceCheckRecord/findExceptionById']).toMatchObject({ id: '7', isHandle: '1' })
})

test('each cycle of a device has its own items, and a check without any result is not sent', async () => {
  record('/DeviceCheckRecord/findByCheckDevice', { details: [] })
  const cycles = ['每天', '每周', '每月', '季度', '每年']
  answerWith(
    '/DeviceCheckStandard/search',
    cycles.map(checkCycle => ({ ...items[0], id: checkCycle, checkBody: `${checkCycle}油位`, checkCycle })),
  )
  await open(`${checks}/indexChoose`, { id: '7' })
  const shown: string[] = []
  // The daily tab is called 每日 while its items say 每天, so the first name is given apart.
  for (const tab of ['每日', ...cycles.slice(1)]) {
    await tap(tab)
    shown.push(...[...top().querySelectorAll('h3')].map(({ textContent }) => textContent!))
  }
  // Numbering begins at 1 in each tab, and a heading from another cycle would make the list
  // longer.
  expect(shown).toEqual(cycles.map(cycle => `1.${cycle}油位`))
  sent.length = 0
  await tap('提交')
  expect([sent, told()]).toEqual([[], '点检结果不能为空'])
})

test('whoever looks at a cycle that is done sees its signature', async () => {
  const check = record('/DeviceCheckRecord/findDetailMergeCycle')
  // The two cycles differ in their signature, so a page that kept showing that of the first one
  // would be found out.
  const signed = ['', '/files/li.png'].map(signatureUrl => ({ signatureVo: { signatureUrl } }))
  answerWith(
    '/DeviceCheckRecord/findDetailMergeCycle',
    signed.map((one, place) => ({
      ...{ ...check, ...one, id: `${place}`, isChecked: '1', checkTaskName: '水泵点检' },
      cycleName: ['每天', '每周'][place],
    })),
  )
  await open(`${machines}/deviceCheck/details`, { id: '7', isChecked: '1' })
  expect(document.querySelector('.page:not(.covered)')!.textContent).toContain('水泵点检')
  await tap('每周')
  await tap('查看确认签字')
  expect(top().querySelector<HTMLImageElement>('.signature img')!.src).toContain('/files/li.png')
})
