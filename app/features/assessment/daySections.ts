/*
 * Turns the record of one person's day into titled sections of label and value rows. sectionsOf is
 * the way in: it calls a builder for each kind of record, and a kind that has nothing to show
 * comes back empty and is filtered out at the end, so the order of that array is the order of the
 * result. Lists of records go through section, which takes the mark from the first record alone,
 * while tasks and the single records work out their own. Dictionary codes become text through the
 * explain callback of the caller.
 */
import type { PersonDay, Rectification } from '../../../contract/assessment/personDay'
import { InspectStatus, IsRectify } from '../../../contract/core/recordModel'
import { isPoint } from '../../../contract/exams/questions'
import type { InfoRowList } from '../../components/records/infoRows'
import type { Tone } from '../../components/records/tones'
import { fdict } from '../../core/filters'
import { convertNumberToChinese } from './chineseNumber'

type Task = NonNullable<PersonDay['dailyTask']>[number]

/** One thing within a section. */
interface Item {
  head?: string
  tip?: string
  rows: InfoRowList
  /**
   * Set for production tasks alone, so that whoever draws the item can still reach the record
   * behind its rows.
   */
  task?: Task
}
/** Everything of one kind that somebody had to do on a day. */
export interface Section {
  title: string
  /** Something was left undone. */
  isMarked?: boolean
  /**
   * Several builders fill this in even when nothing is amiss, so it says something only together
   * with isMarked.
   */
  tip?: string
  /** Its items are opened one by one. */
  folds?: boolean
  items: Item[]
}
/** The dictionaries that explain the codes of these records. */
export const dictionaries = [
  'three_violations_type',
  'three_violations_nature',
  'hidden_danger_type',
  'check_level',
  'quality_issues_type',
  'urgency_degree',
] as const
/**
 * The first argument is limited to the names listed above, so a new dictionary has to be added
 * there before a row can use it.
 */
type Explain = (dictionary: (typeof dictionaries)[number], code: string) => string

/**
 * Cuts the text and converts nothing: '2024-05-06 08:30:00' becomes '2024-05-06', and null becomes
 * undefined.
 */
const day = (time: string | null) => time?.slice(0, 10)
const tag = (label: string, text: string, tone: Tone) => ({ label, tags: [text], tone })
/**
 * The pair of words is read in the order done, open. The colour follows isDone as well, so a
 * swapped pair would put the wrong word on green.
 */
const doneTag = (label: string, isDone: boolean, [done, open]: [string, string]) =>
  tag(label, isDone ? done : open, isDone ? 'green' : 'red')
const ANSWERED: [string, string] = ['已答题', '未答题']

/**
 * Looked up by exceptionFlag: 0 gives no tip, 1 says that nothing was handed in, 2 that less was
 * done than was given out.
 */
const taskTips = ['', '异常：该任务今日未提交完成情况', '异常：该任务完成数量少于派发数量']
/**
 * The index counts from 0 and the heading from 1, so index 11 becomes 任务十二. The numerals reach no
 * further than 99.
 */
const task = (of: Task, index: number): Item => ({
  head: `任务${convertNumberToChinese(index + 1)}：${of.taskName}`,
  tip: taskTips[of.exceptionFlag],
  task: of,
  rows: [
    { label: '所属计划：', value: of.planLabel },
    { label: '任务内容：', value: of.taskName },
    { label: '任务时间：', value: `${of.beginTime} ~ ${of.endTime}` },
    { label: '注意事项', html: of.precautions },
  ],
})

function question({ isAnswer, answer, createdTime, exam }: NonNullable<PersonDay['dailyQuestion']>): Section {
  // In isAnswer it is 0 that counts as done, so a plain truthiness test would turn the state
  // round.
  const [isDone, isQuestion] = [isAnswer === 0, !isPoint(exam)]
  // An answer of 0 is called wrong only once the question is done. Left open, it gives an empty
  // result instead of 错误.
  const result = answer === 1 ? '正确' : answer === 0 && isDone ? '错误' : ''
  return {
    title: '每日一题',
    isMarked: !isDone,
    tip: isQuestion ? '异常：今日未答题！' : '异常：今日未学习！',
    items: [
      {
        rows: [
          { label: '题目类型：', value: isQuestion ? '试题' : '知识点' },
          isQuestion ? doneTag('答题状态：', isDone, ANSWERED) : doneTag('学习状态：', isDone, ['已学习', '未学习']),
          isQuestion && { label: '答题结果：', value: result },
          { label: isQuestion ? '答题时间：' : '学习时间：', value: createdTime },
        ],
      },
    ],
  }
}

/**
 * exceptionFlag is used as a number of devices here: 3 is shown as 3 under 未点检 and also marks the
 * section.
 */
const checks = (of: NonNullable<PersonDay['deviceCheckRecord']>): Section => ({
  title: '设备点检',
  isMarked: of.exceptionFlag > 0,
  tip: '异常：今日有未点检设备！',
  items: [
    {
      rows: [
        { label: '实际点检/计划点检：', value: `${of.actualCheckNum}/${of.planCheckNum}` },
        { label: '点检异常：', value: of.exceptionNum },
        { label: '未点检：', value: of.exceptionFlag },
      ],
    },
  ],
})

/**
 * The first item carries only the totals in its head and has no rows; one item for each learning
 * task follows. The no-break spaces keep the gaps between the totals, as HTML would collapse
 * ordinary ones.
 */
const learning = (of: NonNullable<PersonDay['learningDistribution']>): Section => ({
  title: '学习任务',
  isMarked: of.exceptionFlag > 0,
  tip: '异常：学习截止时间到今天的学习任务有学习情况！',
  items: [
    {
      head: `必学${of.totalLearnNum}个\u00a0\u00a0\u00a0已学${of.alreadyLearnNum}个\u00a0\u00a0\u00a0未学${of.toLearnNum}个\u00a0\u00a0\u00a0自学${of.learnMyselfNum}个`,
      rows: [],
    },
    ...of.learningList.map(row => ({
      head: row.title,
      rows: [
        { label: '学习截止时间：', value: row.endTime },
        { label: '已学数量/必学数量：', value: `${row.alreadyLearnNum}/${row.fileNum}` },
        { label: '未学数量：', value: row.toLearnNum },
      ],
    })),
  ],
})

/**
 * A status without an entry, such as 2, falls back to grey where this is read.
 */
const statusTones: Record<number, Tone> = { 0: 'orange', 1: 'green', 3: 'orange', 4: 'green', 5: 'red', 6: 'grey' }
const yesOrNo = (isYes: boolean) => ({ label: '是否整改：', value: isYes ? '是' : '否' })

/**
 * The name goes into both the title and the tip. What own returns is placed between the
 * description and the status, which are common to all four kinds.
 */
function rectifications(name: string, of: Rectification[] | undefined, own: (row: Rectification) => InfoRowList) {
  return section(
    `${name}整改`,
    of,
    row => ({
      head: row.description,
      rows: [
        { label: '所属计划：', value: row.planName },
        { label: '隐患描述：', value: row.description },
        ...own(row),
        tag('隐患状态：', fdict(row.status, InspectStatus.toDictMap()), statusTones[row.status] ?? 'grey'),
      ],
    }),
    `异常：整改期限截止时间到今天的${name}整改存在未整改情况！`,
  )
}
/**
 * Hidden dangers don't use this: their row is derived from the status instead.
 */
const isRectified = (row: Rectification) => yesOrNo(row.isRectify === IsRectify.YES.value)
const deadline = (label: string, row: Rectification) => ({ label, value: day(row.teamRectifyPeriod) })

/** A list of records that fold; what was left undone stands first in it. */
function section<Row extends object>(
  title: string,
  rows: Row[] | undefined,
  show: (row: Row, index: number) => Item,
  tip?: string,
): Section | undefined {
  // A missing list and an empty one both end here, so no section appears with a title and nothing
  // in it.
  if (!rows?.length) return undefined
  // Relies on the order of the list: an undone record further down would not mark the section. The
  // cast is there because not every kind of row has the flag, and without it the comparison below
  // is simply false.
  const [first] = rows as { exceptionFlag?: number }[]
  return { title, folds: true, isMarked: !!tip && first!.exceptionFlag! > 0, tip, items: rows.map(show) }
}

/** A day of somebody as the leader reads it: only what there was to do. */
export function sectionsOf(of: PersonDay, explain: Explain): Section[] {
  const dict = (label: string, code: string, key: (typeof dictionaries)[number]) => ({
    label,
    value: explain(key, code),
  })
  // No tip is passed, so section leaves this unmarked. The mark is set below from all tasks, where
  // one flag other than 0 is enough wherever it stands.
  const tasks = section('生产任务', of.dailyTask, task)
  return [
    tasks && { ...tasks, isMarked: of.dailyTask!.some(({ exceptionFlag }) => exceptionFlag !== 0) },
    of.dailyQuestion && question(of.dailyQuestion),
    of.deviceCheckRecord && checks(of.deviceCheckRecord),
    of.learningDistribution && learning(of.learningDistribution),
    exams(of.exam),
    section('三违', of.threeViolateRecord, row => ({
      head: row.description,
      rows: [
        { label: '三违描述：', value: row.description },
        { label: '所属计划：', value: row.planName },
        { label: '人员姓名：', value: row.userNames },
        dict('三违类型：', row.type, 'three_violations_type'),
        dict('三违性质：', row.nature, 'three_violations_nature'),
        { label: '检查时间：', value: day(row.occurTime) },
        dict('检查级别：', row.checkLevel, 'check_level'),
        { label: '登记组织：', value: row.orgName.split(',').at(-1) },
        { label: '登记人：', value: row.createdName },
        { label: '登记时间：', value: day(row.createdTime) },
        { label: '处理结果：', value: row.disposeResult },
        { label: '处罚依据：', value: row.punishBasis },
        { label: '图片', files: row.fileList, preview: 'one' },
      ],
    })),
    section('质量问题', of.qualityIssues, row => ({
      head: row.description,
      rows: [
        { label: '所属计划：', value: row.planName },
        { label: '质量问题描述：', value: row.description },
        dict('问题类型：', row.type, 'quality_issues_type'),
        dict('紧急程度：', row.urgencyDegree, 'urgency_degree'),
        dict('检查级别：', row.checkLevel, 'check_level'),
        { label: '检查时间：', value: day(row.checkTime) },
        { label: '内部责任人：', value: row.userNames },
        { label: '外部责任人：', value: row.exDirectorName },
        { label: '登记组织：', value: row.orgName },
        { label: '登记人：', value: row.createdName },
        { label: '登记时间：', value: day(row.createdTime) },
        { label: '处理结果：', value: row.dealResult },
        { label: '备注：', value: row.qualityDes },
        { label: '图片', files: row.fileList, preview: 'one' },
      ],
    })),
    rectifications('隐患', of.hiddenDangerRecordFectify, row => [
      dict('隐患类型：', row.type, 'hidden_danger_type'),
      { label: '整改日期：', value: row.rectifyPeriod },
      yesOrNo(row.status === InspectStatus.Over.value),
    ]),
    rectifications('质量问题', of.qualityIssuesFectify, row => [
      dict('问题类型：', row.type, 'quality_issues_type'),
      deadline('整改日期：', row),
      isRectified(row),
    ]),
    ...(
      [
        ['标准化问题', of.standardIssuesFectify],
        ['其他问题', of.unStandardIssuesFectify],
      ] as const
    ).map(([name, rows]) => rectifications(name, rows, row => [deadline('整改期限：', row), isRectified(row)])),
  ].filter(found => !!found)
}

/**
 * As with the daily question, 0 in finish means answered.
 */
function exams(papers: PersonDay['exam']): Section | undefined {
  const found = section(
    '考试',
    papers,
    ({ title, validityTimeStart, validityTimeEnd, finish }) => ({
      head: title,
      rows: [
        { label: '试卷有效期：', value: `${day(validityTimeStart)}-${day(validityTimeEnd)}` },
        doneTag('答题状态：', finish === 0, ANSWERED),
      ],
    }),
    '异常：试卷有效期截止时间到今天的考试试卷存在未答题情况！',
  )
  // section makes every list fold, so the papers are switched back to lying open here. The check
  // keeps a day without papers undefined for the filter in sectionsOf.
  return found && { ...found, folds: false }
}
