// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { answerWith, open, questions, record, type Fields } from '../../../tests/wholeApp'
import { quiet, search, startVisits } from '../../../tests/visits'
import { tap } from '../../components/testing'
import { rangeOf } from '../../components/dates/dateRanges'
import { today } from '../../core/dates'
import { relaunch } from '../../platform/navigator'
import { routeFor } from '../../platform/tree'
import { soon } from '../../testing'

// The unit 'late', shown as 夜班, is what the taps below choose, so its id turns up as orgId or
// teamId in the filters.
beforeAll(() => {
  startVisits()
  answerWith('/Org/query', [{ ...record('/Org/query'), id: 'late', label: '夜班', organizationLevel: '班组' }])
  record('/Org/findByUserId', { id: 'late', label: '夜班', parentId: 'district' })
})

const { member, leader, district } = Role
const machines = '/pagesD/deviceManagement'
/**
 * One query opens each page, which takes from it what it needs. `id` and `checkId` hold the same
 * text, so a filter with 'the id' does not tell which of the two was read.
 */
const query = { id: 'the id', deviceId: 'the device', replacsIds: 'the parts', checkId: 'the id' }
/**
 * Typed into the search before anything is tapped. Rows whose filter lacks it belong to lists that
 * are asked without the word.
 */
const blurry = '水泵'
/**
 * May of the running year, as the month is picked without touching the year: in 2031 this gives
 * '2031-05'.
 */
const may = `${today().slice(0, 4)}-05`
const inMay = [today().slice(0, 7), '5月', '确定']
const lateShift = ['orgNameByDelimiter', '夜班']
/**
 * Worked out once when the tests load, like `may` and the days in the table, so the run has to end
 * on the day it began.
 */
const [monthAgo, now] = rangeOf('近一月')
/**
 * Amounts go out as texts. `toEqual` tells '0' from 0, so a page that turned them into numbers
 * would fail.
 */
const noLimit = { startMoeny: '0', endMoeny: '0' }

interface Choice {
  role: Role
  page: string
  /**
   * Tapped in this order, since a later text may appear only after an earlier tap. An empty list
   * checks what a page asks for by itself.
   */
  taps: string[]
  /** What is asked for then. */
  list: string
  /**
   * The whole question and not a part of it: a further field with a value fails the row, while one
   * that is undefined is passed over.
   */
  filter: Fields
  /** Asked for the same, but for `own`, which only the list needs. */
  report?: string
  own?: Fields
}

// The two rows of the check summary differ in where the device comes from: chosen in the filter it
// is 'id', taken from the tapped line it is 'deviceId'. In the second archive row 全部 takes the
// category back, so no categoryId is left.
test.each<Choice>([
  {
    role: leader,
    page: `${machines}/equipmentArchives/index`,
    taps: ['categoryName', '报废(1)'],
    list: '/Device/pageQuery',
    report: '/Device/exportPdf',
    filter: { categoryId: 'id', deviceStatus: '4', blurry },
    own: { teamId: 'own team' },
  },
  {
    role: district,
    page: `${machines}/equipmentArchives/index`,
    taps: ['categoryName', '报废(1)', '全部'],
    list: '/Device/pageQuery',
    report: '/Device/exportPdf',
    filter: { orgId: 'own team', deviceStatus: '4', blurry },
  },
  {
    role: leader,
    page: `${machines}/deviceCheck/index`,
    taps: lateShift,
    list: '/DeviceCheckRecord/pageQueryMerge',
    filter: { orgId: 'late', checkTime: today(), blurry },
  },
  {
    role: leader,
    page: `${machines}/maintenance/index`,
    taps: lateShift,
    list: '/DeviceMaintainPlan/page',
    filter: { isHandle: '0', orgId: 'late', blurry },
  },
  {
    role: leader,
    page: `${machines}/checkSummary`,
    taps: [...inMay, '选择设备', 'deviceCode-deviceName', '点检人', 'jobNumber-name'],
    list: '/DeviceCheckRecord/summaryPageApp',
    report: '/DeviceCheckRecord/exportSummaryPdf',
    filter: { yearMonth: may, deviceId: 'id', checkUserId: 'id', blurry },
  },
  {
    role: leader,
    page: `${machines}/checkSummary`,
    taps: [...inMay, '点检人', 'jobNumber-name', 'deviceCode-deviceName-specsModel', '查看'],
    list: '/DeviceCheckRecord/summaryDetailApp',
    filter: { yearMonth: may, deviceId: 'deviceId', checkUserId: 'id' },
  },
  {
    role: district,
    page: `${machines}/checkRecord/index`,
    taps: ['全部', '夜班'],
    list: '/DeviceCheckRecord/pageQueryRecent',
    report: '/DeviceCheckRecord/exportPdf',
    filter: { teamId: 'late', blurry },
    own: { isChecked: '1' },
  },
  {
    role: leader,
    page: `${machines}/checkRecord/details`,
    taps: ['近七天', '近一月', '确定'],
    list: '/DeviceCheckRecord/findDetailList',
    filter: { id: 'the id', deviceId: 'the device', checkTimeStart: monthAgo, checkTimeEnd: now },
  },
  {
    role: leader,
    page: `${machines}/checkRecord/details`,
    taps: ['近七天', '近一月', '确定', '分享', '···'],
    list: '/DeviceCheckResult/exportPdfByDevice',
    filter: { id: 'the id', deviceId: 'deviceId', checkTimeStart: monthAgo, checkTimeEnd: now },
  },
  {
    role: district,
    page: `${machines}/serviceRecord/index`,
    taps: ['全部', '夜班'],
    list: '/DeviceMaintainRecord/pageGroupByDeviceId',
    report: '/DeviceMaintainRecord/mainPdf',
    filter: { orgId: 'late', blurry },
  },
  {
    role: member,
    page: `${machines}/serviceRecord/index`,
    taps: [],
    list: '/DeviceMaintainRecord/pageGroupByDeviceId',
    report: '/DeviceMaintainRecord/mainPdf',
    filter: { orgId: 'own team', maintainUserId: 'me', blurry },
  },
  {
    role: leader,
    page: `${machines}/serviceRecord/details`,
    taps: ['时间筛选', '确定'],
    list: '/DeviceMaintainRecord/list',
    report: '/DeviceMaintainRecord/pdf',
    filter: { deviceId: 'the device', maintainTimeBegin: today(), maintainTimeEnd: today() },
  },
  {
    role: leader,
    page: `${machines}/deviceReplace/replacementRecord`,
    taps: [...inMay, '全部设备', 'categoryName'],
    list: '/DeviceReplace/pageQueryApp',
    report: '/DeviceReplace/exportPdf',
    filter: { replaceTimeYYYYMM: may, categoryId: 'id', userOrgId: 'own team', blurry },
  },
  {
    role: leader,
    page: `${machines}/amountSummary/index`,
    taps: inMay,
    list: '/DeviceReplace/pageSummaryQuery',
    report: '/DeviceReplace/SummaryexportPdf',
    filter: { mouth: `${may}-01`, orgId: 'own team', ...noLimit },
  },
  {
    role: leader,
    page: `${machines}/amountSummary/details`,
    taps: ['默认排序', '数量 高-低'],
    list: '/DeviceReplace/pageSummaryId',
    report: '/DeviceReplace/SummaryIdexportPdf',
    filter: { replacsIds: 'the parts', desc: '3', ...noLimit },
  },
  {
    role: leader,
    page: `${machines}/deviceReplace/index`,
    taps: ['更多设备', 'category...'],
    list: '/Device/query',
    filter: { categoryId: 'id' },
  },
  {
    role: district,
    page: 'vpageA/secondaryPage/equipmentAbnormality/index',
    taps: ['全部班组', '夜班'],
    list: '/DeviceCheckResult/deviceAbnormal',
    filter: { orgId: 'late' },
  },
  {
    role: leader,
    page: 'vpageA/equipmentSpotcheck/index',
    taps: [],
    list: '/Device/pageQueryApp',
    filter: { underTeam: 'id', isCheck: '1', blurry },
  },
  {
    role: member,
    page: 'vpageD/equipment/myEquipment',
    taps: [],
    list: '/Device/pageQuery',
    filter: { liableId: 'me' },
  },
  {
    role: leader,
    page: 'vpageB/task/spotCheck/toAllocate',
    taps: [],
    list: '/DeviceCheckRecord/deviceTask/query',
    filter: {
      ...{ isHandle: '0', taskType: 'taskType', orgId: 'own team', sourceId: 'sourceId', checkCycle: 'checkCycle' },
      ...{ checkDate: '2024-05-06', checkTime: '2024-05-06 07:08:09' },
    },
  },
  {
    role: leader,
    page: 'vpageB/task/exceptionHandling/exceptionHandling',
    taps: [],
    list: '/DeviceCheckRecord/findExceptionById',
    filter: { id: 'the id', isHandle: '0', result: '1' },
  },
  {
    role: leader,
    page: 'vpageA/equipmentSpotcheck/indexChoose',
    taps: [],
    list: '/DeviceCheckRecord/findByCheckDevice',
    filter: { deviceId: 'the id', checkTime: today(), checkUserId: 'me' },
  },
])(
  'what is chosen on $page is what $list is asked for, and its report: $filter',
  async ({ role, page, taps, ...choice }) => {
    // The role goes into the storage before the page opens and also into `routeFor`, and the two
    // have to agree.
    Object.assign(localStorage, { authType: role })
    await open(routeFor(role, page), query)
    // Searching comes first, so the choices made afterwards must keep the word in the question.
    await search(blurry)
    // What was asked on opening is forgotten, or the check below could pass on a question from
    // before the taps. Without taps that first question is the one to be checked, so it stays.
    for (const path of Object.keys(questions)) if (taps.length) delete questions[path]
    await tap(...taps)
    // Some of it is asked for by the next page.
    await soon(() => expect(questions).toHaveProperty([choice.list]))
    await quiet()
    expect(questions[choice.list]).toEqual({ ...choice.filter, ...choice.own })
    // The report is opened with the same choices standing. For a leader's archive it is asked with
    // categoryId, deviceStatus and blurry, while the list had teamId as well.
    if (choice.report) {
      await tap('···')
      await quiet()
      expect(questions[choice.report]).toEqual(choice.filter)
    }
    // The rows share one app, so the page is left before the next row opens its own.
    relaunch('/start')
  },
)
