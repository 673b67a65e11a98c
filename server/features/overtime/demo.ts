/*
 * Fills the database with overtime in its various outcomes. Each course becomes a row of overtime
 * and an application that points to it by `sourceId`. Days are counted back from the present one,
 * so the records are recent whenever the data is made.
 */
import { AuditStatus } from '../../../contract/core/recordModel'
import { overtimeHours } from '../../../contract/overtime/hours'
import { db } from '../../core/database'
import { daysAgo, idAt, timeAgo } from '../../core/demo'
import { demoSheet } from '../../core/demoPictures'
import { demoApplication } from '../approvals/service'
import { overtimes } from './tables'

const { Draft, Cancel } = AuditStatus
/**
 * A pair is a decision with its message, a single value is the state to set, and `undefined`
 * leaves the application without either.
 */
type Outcome = ['同意' | '不同意', string] | typeof Draft.value | typeof Cancel.value | undefined

/** Applicant, age in days, begin, end, reason, outcome. */
const courses: [string, number, string, string, string, Outcome?][] = [
  ['A1001', 0, '16:00', '18:30', '3103工作面刮板机链条更换，延点完成'],
  ['A1001', 0, '00:30', '04:30', '夜班皮带跑偏抢修', ['同意', '情况属实']],
  ['A1001', 4, '16:00', '19:00', '配合设备厂家调试采煤机', ['同意', '']],
  ['A1001', 7, '08:00', '12:00', '休息日清理浮煤', ['不同意', '当天已安排其他班组']],
  ['A1001', 15, '16:00', '17:00', '交接班延时', Cancel.value],
  ['A1001', 1, '16:00', '20:00', '顶板补打锚索', Draft.value],
  ['A1002', 0, '16:00', '20:00', '转载机减速器漏油处理'],
  ['A1003', 1, '16:00', '18:00', '支架立柱更换后试压'],
  ['A1004', 0, '00:00', '02:00', '顶板来压，加强支护', ['同意', '注意安全']],
  ['A1005', 2, '16:00', '21:30', '采煤机截齿集中更换', ['同意', '']],
  ['A1006', 6, '00:00', '08:00', '工作面初采期间连班', ['同意', '已报区队备案']],
  ['A1007', 12, '16:00', '18:15', '整理工作面管线，迎接质量标准化检查', ['同意', '']],
  ['A1002', 24, '16:00', '20:00', '溜槽磨损更换', ['同意', '']],
  ['A1003', 33, '16:00', '19:30', '液压泵站检修', ['同意', '']],

  ['C1001', 0, '16:00', '18:00', '组织班组应急演练复盘'],
  ['C1001', 0, '00:30', '04:30', '夜班皮带跑偏抢修，现场指挥', ['同意', '']],
  ['C1001', 5, '16:00', '20:00', '配合矿验收组检查工作面', ['同意', '']],
  ['C1001', 9, '16:00', '19:00', '整理班组台账', ['不同意', '台账整理请在当班完成']],
  ['C1001', 13, '16:00', '18:00', '设备交接', Cancel.value],
  ['C1001', 1, '16:00', '19:00', '支护材料清点', Draft.value],
  ['C1002', 0, '00:00', '03:00', '工作面过断层，跟班指挥'],
  ['C1003', 1, '16:00', '20:30', '采煤机大修收尾'],

  ['B1001', 1, '17:00', '20:00', '编制回采作业规程'],
  ['B1001', 6, '17:00', '21:00', '迎接上级安全检查', ['同意', '']],
  ['B1001', 10, '17:00', '20:00', '月末验收准备', ['不同意', '改由技术员完成']],
  ['B1001', 16, '17:00', '18:30', '调度会延时', Cancel.value],
  ['B1001', 2, '17:00', '19:00', '月度考核汇总', Draft.value],
  ['B1002', 0, '00:00', '04:00', '夜间突击检查'],
]

export function overtimeDemo(): void {
  const sheet = demoSheet('worksheet', '加班派工单')
  courses.forEach(([by, age, begin, end, overtimeReason, outcome], index) => {
    // The index gives each course a minute of its own, 07:10 for the first and 07:37 for the last
    // of these 28. Beyond 50 courses the minutes would pass 59.
    const createdTime = timeAgo(age, `07:${10 + index}`)
    const [id, userId] = [idAt(createdTime), `user-${by}`]
    // Both times get the same date, so a course cannot run past midnight; those at night begin at
    // 00:00 or later.
    const [beginTime, endTime] = [`${daysAgo(age)} ${begin}`, `${daysAgo(age)} ${end}`]
    // The sheet is attached to the courses 0, 3, 6 and so on, the others have no picture.
    db.insert(overtimes)
      .values({
        id,
        userId,
        beginTime,
        endTime,
        overtimeHours: overtimeHours(beginTime, endTime),
        overtimeReason,
        fliePath: index % 3 ? [] : sheet,
      })
      .run()
    // The decision falls eight hours after the application, 15:12 for one of 07:12. Without an
    // outcome the last branch is `false`, and spreading that adds nothing.
    demoApplication({
      kind: '加班申请',
      sourceId: id,
      by: userId,
      createdTime,
      ...(Array.isArray(outcome)
        ? { decisions: [{ result: outcome[0], message: outcome[1], time: timeAgo(age, `15:${10 + index}`) }] }
        : outcome !== undefined && { state: outcome }),
    })
  })
}
