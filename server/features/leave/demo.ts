/*
 * Fills the database with the kinds of attendance and with sample leaves in different stages of
 * approval. Each entry of the list becomes a leave and an application that points to it by its id.
 * Days are written as distances from today, so the samples keep their place in past and future
 * whenever they are created. The kinds are stored first, and the leaves refer to them by ids that
 * follow from their position.
 */
import { leaveDays } from '../../../contract/leave/days'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { daysAgo, idAt, timeAgo } from '../../core/demo'
import { demoSheet } from '../../core/demoPictures'
import { demoApplication, submitForApproval, type Step } from '../approvals/service'
import { findUser } from '../directory/service'
import { REST_DAY } from './service'
import { attendanceTypes, leaves } from './tables'

const duty = ['出勤', '公出', '培训', '迟到', '旷工']
const absence = ['事假', '病假', '年休假', '调休', '婚假', '丧假', '工伤假']
/**
 * The order carries meaning: ids, sorting and two of the flags below come from the position. 病假 is
 * the seventh name and thus attendance-type-7, so a name inserted before it would shift its id.
 */
const types = [...duty, ...absence, REST_DAY]

/** A leave, how many days ago it was applied for, in how many days it begins, and what became of it. */
interface Course {
  /**
   * The job number; the user's id is this with user- in front.
   */
  by: string
  type: string
  reason: string
  filed: number
  /**
   * Counted from today, not from the day of filing; a negative number lies in the past.
   */
  begins: number
  /**
   * Includes the first and the last day, so 1 begins and ends on the same day.
   */
  days: number
  /**
   * Results with their messages, in the order in which they are given. Fewer answers than steps
   * leave the application waiting for the rest.
   */
  answers?: ['同意' | '不同意', string][]
  /**
   * Only for leaves that were never sent or were called back; for the others it stays undefined.
   */
  state?: typeof AuditStatus.Draft.value | typeof AuditStatus.Cancel.value
  isResent?: boolean
  steps?: Step[]
}

const { Draft, Cancel } = AuditStatus
/**
 * An entry's position becomes the minute of its times, from 10 upwards, so entries filed on the
 * same day still differ. The minute has to stay below 60, which leaves room for 50 entries.
 */
const courses: Course[] = [
  { by: 'A1001', type: '事假', reason: '孩子转学，需回家办理手续', filed: 0, begins: 3, days: 2 },
  {
    by: 'A1001',
    type: '年休假',
    reason: '节日值班未休，申请回家探望父母',
    filed: 1,
    begins: 20,
    days: 12,
    steps: [{ orgId: 'team-1-1' }, { orgId: 'district-1' }],
    answers: [['同意', '班内已安排人员顶岗']],
  },
  {
    by: 'A1001',
    type: '病假',
    reason: '腰肌劳损复查，遵医嘱休息',
    filed: 16,
    begins: -14,
    days: 3,
    answers: [['同意', '注意休息，早日康复']],
  },
  {
    by: 'A1001',
    type: '调休',
    reason: '上月连续夜班，申请调休一天',
    filed: 9,
    begins: -7,
    days: 1,
    answers: [['不同意', '当天检修任务重，请改期']],
  },
  { by: 'A1001', type: '事假', reason: '家中装修，需到场验收', filed: 30, begins: -25, days: 1, state: Cancel.value },
  { by: 'A1001', type: '年休假', reason: '陪家人外出', filed: 2, begins: 30, days: 5, state: Draft.value },

  { by: 'A1002', type: '病假', reason: '感冒发烧，医院建议休息两天', filed: 0, begins: 1, days: 2 },
  {
    by: 'A1003',
    type: '婚假',
    reason: '本人结婚，申请婚假',
    filed: 5,
    begins: 12,
    days: 10,
    answers: [['不同意', '请补充结婚证照片']],
    isResent: true,
  },
  { by: 'A1004', type: '事假', reason: '老家宅基地确权，需本人签字', filed: 1, begins: 5, days: 2 },
  { by: 'A1005', type: '病假', reason: '牙科手术', filed: 3, begins: -1, days: 3, answers: [['同意', '']] },
  {
    by: 'A1006',
    type: '丧假',
    reason: '祖父去世，回家奔丧',
    filed: 8,
    begins: -7,
    days: 3,
    answers: [['同意', '节哀，路上注意安全']],
  },

  { by: 'C1001', type: '年休假', reason: '申请年休假，班组工作已交副班长', filed: 0, begins: 10, days: 5 },
  {
    by: 'C1001',
    type: '年休假',
    reason: '家中老人手术，申请连休陪护',
    filed: 2,
    begins: 25,
    days: 9,
    steps: [{ orgId: 'district-1' }, { orgId: 'district-1' }],
    answers: [['同意', '请安排好交接']],
  },
  {
    by: 'C1001',
    type: '事假',
    reason: '参加孩子家长会',
    filed: 12,
    begins: -10,
    days: 1,
    answers: [['同意', '同意，安排好当班工作']],
  },
  {
    by: 'C1001',
    type: '调休',
    reason: '检修连班后调休',
    filed: 6,
    begins: -4,
    days: 2,
    answers: [['不同意', '工作面初采期间班长须在岗']],
  },
  { by: 'C1001', type: '病假', reason: '体检复查', filed: 21, begins: -19, days: 1, state: Cancel.value },
  { by: 'C1001', type: '事假', reason: '办理房产手续', filed: 1, begins: 15, days: 1, state: Draft.value },
  { by: 'C1002', type: '病假', reason: '膝盖旧伤复发，需住院理疗', filed: 1, begins: 2, days: 7 },
  { by: 'C1003', type: '事假', reason: '父亲住院，回家照料', filed: 0, begins: 1, days: 3 },

  { by: 'B1001', type: '年休假', reason: '申请年休假，区队工作由副队长主持', filed: 1, begins: 14, days: 5 },
  { by: 'B1001', type: '事假', reason: '处理家中急事', filed: 18, begins: -17, days: 1, answers: [['同意', '']] },
  {
    by: 'B1001',
    type: '调休',
    reason: '月末调休',
    filed: 11,
    begins: -8,
    days: 2,
    answers: [['不同意', '月末验收期间请在岗']],
  },
  { by: 'B1001', type: '年休假', reason: '陪同父母体检', filed: 26, begins: -22, days: 1, state: Cancel.value },
  { by: 'B1001', type: '事假', reason: '参加亲属婚礼', filed: 3, begins: 25, days: 1, state: Draft.value },
  { by: 'B1002', type: '病假', reason: '年度体检异常，需复查', filed: 0, begins: 2, days: 2 },
]

export function leaveDemo(): void {
  // A name that is not in the list would give attendance-type-0, which no kind has, so the samples
  // must spell their type exactly as above.
  const typeId = (name: string) => `attendance-type-${types.indexOf(name) + 1}`
  // By position, the first three kinds and the rest day get state 0, the others 1. Only kinds of
  // absence get isDefault 0, which is what makes them leaves. The first four count as being at
  // work; 旷工, the fifth, does not.
  db.insert(attendanceTypes)
    .values(
      types.map((name, sort) => ({
        id: typeId(name),
        name,
        sort,
        state: Number(sort > 2 && name !== REST_DAY),
        isDefault: Number(!absence.includes(name)),
        atWork: Number(sort < 4),
      })),
    )
    .run()
  // Made once and shared by all sick leaves.
  const certificate = demoSheet('certificate', '诊断证明书')

  courses.forEach(({ by, type, reason, filed, begins, days, answers = [], state, isResent, steps }, index) => {
    const createdTime = timeAgo(filed, `08:${10 + index}`)
    // The last day is begins + days - 1 from now. Beginning at -14 with 3 days, it runs from 14 to
    // 12 days ago; beginning at 3 with 2 days, it covers the third and fourth day from now.
    const [id, userId, beginTime, endTime] = [
      idAt(createdTime),
      `user-${by}`,
      daysAgo(-begins),
      daysAgo(1 - begins - days),
    ]
    db.insert(leaves)
      .values({
        id,
        userId,
        leaveTypeId: typeId(type),
        beginTime,
        endTime,
        leaveDays: leaveDays(beginTime, endTime),
        leaveReason: reason,
        fliePath: type === '病假' ? certificate : [],
      })
      .run()
    // Answers are dated 17:10 or later on the day of filing, so they come after the application,
    // which is dated in the hour from 08:00. They differ by minute from leave to leave, not within
    // one.
    demoApplication({
      kind: '请假申请',
      sourceId: id,
      by: userId,
      createdTime,
      state,
      steps,
      decisions: answers.map(([result, message]) => ({ result, message, time: timeAgo(filed, `17:${10 + index}`) })),
    })
    // Comes last, because there must be a refused application before it can be sent again. The
    // user has to exist by then.
    if (isResent) submitForApproval('请假申请', id, findUser(userId)!)
  })
}
