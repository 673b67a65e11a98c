/*
 * Builds three PDF reports about device checks: the list of newest checks, the visits of one
 * device, and the summary of a month. Each handler fetches its data with the limits of the user
 * `me`, lays it out as title, facts and tables, and hands that to `storeReport`, whose result is
 * the answer. The summary also has to work out the month of each device, so it alone does so in
 * portions with pauses.
 */
import { setImmediate } from 'node:timers/promises'
import { asc, desc, type SQL } from 'drizzle-orm'
import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { fromTo, tableFrom } from '../../core/reportLayout'
import { storeReport } from '../../core/reports'
import type { Handlers, Only } from '../../core/session'
import { factsOf } from '../archive/service'
import { findOrg, namesOf } from '../directory/service'
import { checkedDevices, isOneTime, newestChecks, submissions } from './records'
import { describeMonth, devicesOfMonth } from './summary'
import type { Device } from './service'
import { devices } from './tables'

type Exports = `GET /DeviceCheckRecord/${'exportPdf' | 'exportSummaryPdf'}` | 'GET /DeviceCheckResult/exportPdfByDevice'

/**
 * The caller's order comes first and the device code settles ties; where no order is given, as in
 * the summary, the code alone decides. There is no limit on the rows, so the filter alone bounds
 * them.
 */
const rowsWhere = (where: SQL | undefined, ...order: SQL[]) =>
  db
    .select()
    .from(devices)
    .where(where)
    .orderBy(...order, asc(devices.deviceCode))
    .all()

/** A few devices at a time, so that others are answered in between. */
async function describeInTurns(rows: Device[], search: Parameters<typeof describeMonth>[1]) {
  const described: ReturnType<typeof describeMonth> = []
  // 120 devices go through as 0 to 49, 50 to 99 and 100 to 119. Portions are appended in turn, so
  // the order of the rows is kept, and no rows give an empty list.
  for (let from = 0; from < rows.length; from += 50) {
    described.push(...describeMonth(rows.slice(from, from + 50), search))
    // The queries in `describeMonth` run synchronously and block the process, so this wait is what
    // lets other requests in. Visits are read portion by portion: one that arrives during a pause
    // can still count for devices further down.
    await setImmediate()
  }
  return described
}

/**
 * Indexed by `isNormal`, where 0 means normal and 1 abnormal, so the order matters. Null has no
 * place here and has to be caught before.
 */
const results = ['正常', '异常']
/**
 * The cells in `tableOfVisit` follow this order. The columns stand apart because a report without
 * visits needs them too.
 */
const itemColumns = [
  { label: '点检项' },
  { label: '周期', width: 40 },
  { label: '结果', width: 32 },
  { label: '异常描述' },
  { label: '处理结果' },
]

const tableOfVisit = ({ checkTime, checkUserName, details }: ReturnType<typeof submissions>['groups'][number]) => ({
  heading: `${checkTime}  点检人：${checkUserName}`,
  columns: itemColumns,
  rows: details.map(item => [
    item.checkBody,
    item.checkCycle,
    item.isNormal === null ? '未检' : results[item.isNormal],
    item.checkResult,
    item.isHandle ? `${item.handleByName} ${item.handleTime?.slice(0, 10)} ${item.handleResult}` : '',
  ]),
})

/** The lists as reports: all rows, by the same filter. */
export const reportHandlers: Handlers<Only<typeof endpoints, Exports>> = {
  'GET /DeviceCheckRecord/exportPdf'(search, me) {
    const checks = newestChecks(rowsWhere(checkedDevices(search, me), desc(devices.lastVisitTime)))
    return storeReport({
      title: '点检记录统计表',
      facts: { ...factsOf({ orgId: me.orgId, ...search }, me), 点检记录数量: checks.length },
      tables: [
        tableFrom(checks, {
          设备名称: check => check.deviceName,
          设备编码: check => check.deviceCode,
          规格型号: check => check.specsModel,
          包机人: check => check.liableName,
          所属组织: check => check.teamName,
          点检人: check => check.checkUserName,
          点检时间: check => check.actualCheckTime,
        }),
      ],
    })
  },

  'GET /DeviceCheckResult/exportPdfByDevice'(range, me) {
    // Tables and signatures come from the same groups, so both follow the order of the visits. A
    // visit without a signature gets a table but no picture, and without any visit one empty table
    // still shows the headings.
    const { device, groups } = submissions(range, me)
    return storeReport({
      title: `${device.deviceName}点检记录`,
      facts: {
        设备编码: device.deviceCode,
        规格型号: device.specsModel,
        所属组织: findOrg(device.teamId)?.label,
        点检时间: isOneTime(range) ? range.checkTimeStart : fromTo(range.checkTimeStart, range.checkTimeEnd),
      },
      tables: groups.length ? groups.map(tableOfVisit) : [{ columns: itemColumns, rows: [] }],
      pictures: groups.flatMap(({ checkTime, checkUserName, signatureVo }) =>
        signatureVo ? { label: `确认签字：${checkUserName}\n${checkTime}`, url: signatureVo.signatureUrl } : [],
      ),
    })
  },

  async 'GET /DeviceCheckRecord/exportSummaryPdf'(search, me) {
    // Cuts a day such as 2027-05-12 to 2027-05 for the heading. `search` itself goes on unchanged,
    // and without a month the queries fall back to today by themselves.
    const month = (search.yearMonth ?? today()).slice(0, 7)
    const found = await describeInTurns(rowsWhere(devicesOfMonth(search, me)), search)
    return storeReport({
      title: '点检汇总统计表',
      facts: {
        生成月份: month,
        ...factsOf({ orgId: me.orgId, blurry: search.blurry }, me),
        点检人: search.checkUserId && namesOf([search.checkUserId])(search.checkUserId),
      },
      tables: [
        {
          columns: [
            { label: '设备' },
            { label: '点检人', width: 52 },
            { label: '点检内容' },
            { label: '周期', width: 40 },
            ...['正常', '异常', '漏检'].map(label => ({ label, width: 32, align: 'right' as const })),
          ],
          rows: found.flatMap(device =>
            device.children.map(({ checkBody, checkCycle, checkUserName, checkedNum, abnormalNum, omitNum }) => [
              `${device.deviceCode} ${device.deviceName}`,
              checkUserName,
              checkBody,
              checkCycle,
              checkedNum - abnormalNum,
              abnormalNum,
              omitNum,
            ]),
          ),
        },
      ],
    })
  },
}
