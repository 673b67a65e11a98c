// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { applicationKinds, type ApplicationKind, type Kind } from '../contract/approvals/kinds'
import { answerWith, asked, open, record, reply, sent, startWholeApp, tap, WORDS, type Fields } from '../tests/wholeApp'
import { today } from './core/dates'
import { soon } from './testing'

beforeAll(startWholeApp)
// The reply object is shared by the tests of this file, and a refused case leaves code 1 in it, so
// the accepting answer is put back before each test.
beforeEach(() => void Object.assign(reply, { code: 0, msg: '' }))

/**
 * The second row copies the first and overrides its id, status and dates. The case that ends a
 * task expects planId 'running', which shows that the action took this row and not the other.
 */
const over = record('/SubTask/otherWaitDailyIssuedSubTask', { openTask: null })
const running = { ...over, id: 'running', status: 1, beginTime: today(), endTime: today() }
answerWith('/SubTask/otherWaitDailyIssuedSubTask', [over, running])
// These calls stand at the top level, so they run while the file is being collected, before
// beforeAll starts the app.
record('/Task/pageQuery', { status: 0, type: 1 })
record('/DailyTask/findById', { status: 1 })
record('/DailyAssess/query', { isMonthlyAssess: false })
record('/DeviceTask/find', { isHandle: 0 })

/**
 * One row of the table below: which pages to open, what to tap there, the one request that must go
 * out and the questions that must follow it.
 */
interface Case {
  /** The list, and the page above it that was opened from there. */
  list: string
  /**
   * Spread into the arguments of open, so the order of page and query matters.
   */
  above?: [page: string, query: Record<string, string>]
  taps: string[]
  /**
   * Method and path with a space between them, compared as one string with the name of the sent
   * request.
   */
  sends: string
  /** What was handled, in what is sent. */
  about?: Fields
  /**
   * These must be among the questions asked after the taps; others may be asked as well, in any
   * order.
   */
  asks: string[]
  isRefused?: true
}
const backlog = '/pagesC/vpage/backlog/index'
const waiting = '/pagesC/vpagesA/task/wait/index'
const scores = '/pagesC/vpagesA/assessmentToday/assessmentToday'

test.each<Case>([
  {
    list: waiting,
    taps: ['其他未下发', '删除任务', '是的'],
    sends: 'DELETE /SubTask/deleteById',
    asks: ['/SubTask/otherWaitDailyIssuedSubTask'],
  },
  {
    list: waiting,
    taps: ['其他未下发', '终止任务', '确定'],
    sends: 'POST /SubTask/updateType',
    about: { planId: 'running' },
    asks: ['/SubTask/otherWaitDailyIssuedSubTask'],
  },
  {
    list: waiting,
    taps: ['下发任务'],
    sends: 'POST /DailyTask/add',
    asks: ['/SubTask/waitDailyIssuedSubTask'],
    isRefused: true,
  },
  {
    list: '/pagesC/vpagesA/task/index',
    taps: ['更多操作', '删除'],
    sends: 'DELETE /Task/deleteById',
    asks: ['/Task/pageQuery'],
  },
  {
    list: '/pagesC/vpagesA/task/assigned/index',
    above: ['/pagesC/vpagesA/task/assigned/detail', { id: '7' }],
    taps: ['关闭任务', '确定'],
    sends: 'POST /DailyTask/updateType',
    about: { planId: '7' },
    asks: ['/DailyTask/pageQuery'],
  },
  {
    list: '/pagesA/vpageD/release/myRelease',
    taps: ['更多操作', '删除', '确定'],
    sends: 'DELETE /ActivityPhotos/deleteById',
    asks: ['/ActivityPhotos/pageQuery'],
  },
  {
    list: '/pagesC/vpagesA/message/index',
    taps: ['清除未读(4)', '是的'],
    sends: 'GET /StationMessage/isReadByUserId',
    asks: ['/StationMessage/sortQuery', '/StationMessage/queryCount'],
  },
  {
    list: scores,
    taps: ['确认'],
    sends: 'POST /DailyAssess/addAndSave',
    asks: ['/DailyAssess/query', '/DailyAssess/dailyAssessNum'],
  },
  {
    list: scores,
    taps: ['确认'],
    sends: 'POST /DailyAssess/addAndSave',
    asks: ['/DailyAssess/query'],
    isRefused: true,
  },
  {
    list: backlog,
    above: ['/pagesC/vpagesB/check/leaveApplication', { processInstanceId: '7', taskId: '8', applyId: '9' }],
    taps: ['同意', '确认'],
    sends: 'POST /Process/completeTask',
    about: { instanceId: '7', applyId: '9', message: WORDS },
    asks: ['/userTask/taskByCategorySearchList'],
  },
  {
    list: '/pagesD/deviceManagement/maintenance/index',
    above: ['/pagesD/deviceManagement/maintenance/detail', { deviceId: '7', taskId: '8' }],
    taps: ['提交'],
    sends: 'POST /DeviceMaintainRecord/saveAndHandel',
    about: { deviceId: '7', taskId: '8' },
    asks: ['/DeviceMaintainPlan/page'],
  },
  {
    list: backlog,
    above: ['/pagesC/vpagesB/task/spotCheck/toAllocate', { id: '7' }],
    taps: ['异常', '提交'],
    sends: 'POST /DeviceTask/handleCheck',
    // What is abnormal was looked at, and not only sent along.
    about: { id: '7', details: [{ id: '', checkResult: '1', description: WORDS }] },
    asks: ['/userTask/taskByCategorySearchList'],
  },
])('what was handled is asked for anew: $sends, then $asks', async ({ list, above, taps, isRefused, ...expected }) => {
  // A refusal has to lead to a new reading too: with code 1 the request still goes out once, and
  // the list is still asked for again.
  if (isRefused) Object.assign(reply, { code: 1, msg: '已由他人处理' })
  await open(list)
  if (above) await open(...above)
  // Setting the length to 0 empties both imported arrays in place. Opening the pages has already
  // asked for the list, so without this the expectation below could be met by that first reading.
  asked.length = sent.length = 0
  await tap(...taps)
  await soon(() => expect(asked).toEqual(expect.arrayContaining(expected.asks)))
  // The array must match in length, so a request sent twice fails here. Within the body only the
  // named fields are compared, and a case without about accepts any object.
  expect(sent).toMatchObject([{ name: expected.sends, body: expected.about ?? {} }])
})

test.each([
  ['/pagesC/vpagesA/task/index', '/Task/pageQuery'],
  ['/pagesC/vpagesA/task/records', '/DailyTask/pageQuery'],
  ['/pagesB/vpageA/plan/index', '/Plan/pageQuery'],
])('the same search in %s asks again', async (page, question) => {
  await open(page)
  // Forgets the questions asked on opening, so that only a search with unchanged conditions can
  // satisfy the expectation.
  asked.length = 0
  await tap('搜索')
  await soon(() => expect(asked).toContain(question))
})

test.each<[Kind, string]>([
  ['请假申请', '/LeaveDetail/findById'],
  ['加班申请', '/OvertimeDetai/findById'],
  ['物料入库申请', '/InStorageOrder/pageQuery'],
  ['物料退库申请', '/ReturnStorageOrder/pageQuery'],
  ['物料转移申请', '/TransferStorageOrder/pageQuery'],
  ['隐患整改确认', '/HiddenDangerRecord/findById'],
  ['质量整改确认', '/QualityIssues/findById'],
  ['标准化整改确认', '/StandardIssues/findById'],
  ['其他整改确认', '/UnStandardIssues/findById'],
])('whoever decides on a %s, or has made it, reads that one', async (kind, question) => {
  // The wider type makes businessForm optional, hence the assertion in the loop: a kind added to
  // this table needs a businessForm, or the path opened would end in "undefined".
  const { businessForm, folder }: ApplicationKind = applicationKinds[kind]
  // The first page is that of the person who decides, the second that of the applicant. Both get
  // the same query, and asked is emptied in between so that the first cannot answer for the
  // second.
  for (const page of [businessForm!, `/myCreation/${folder}/detail`]) {
    asked.length = 0
    await open(`/pagesC/vpagesB${page}`, { processInstanceId: '7', taskId: '8', applyId: '9', sourceId: '1' })
    // Checked without waiting, so the question must have been asked by the time open resolves.
    expect(asked).toContain(question)
  }
})
