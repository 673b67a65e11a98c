/*
 * Ties the addresses of the daily and monthly assessment to their screens. Many addresses share
 * one screen and differ only in their settings: the columns of a table, the figures read from the
 * address, and the details page that a row leads to. Such a details path is plain text that must
 * match the path of another record here, so both have to be changed together. The constants at the
 * top are shared by many records, and a change to one of them shows on every page that uses it.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'
import type { Column } from './columns'
import type { Figures } from './figures'

/**
 * Roles for the pages under vpageD. ownList also goes through them one by one, because its columns
 * depend on the role.
 */
const own = [Role.member, Role.leader]
/**
 * Used for the two pages with the sample screen.
 */
const others = [Role.member, Role.district]

/**
 * The keys are names in the query of the page and match what monthQuery writes. If one is renamed
 * on one side only, figureRows finds no value for its label. The order here is the order in which
 * the figures are listed.
 */
const monthFigures: Figures = [
  ['工号：', 'code'],
  ['日均得分：', 'averageScore'],
  ['本月应得分：', 'sumScore'],
  ['本月实际得分：', 'actualScore'],
  ['备注：', 'description'],
]

const code = { label: '工号', key: 'code' }
/**
 * Asks for room for at least three letters side by side.
 */
const name = { label: '姓名', key: 'membersName', letters: 3 }
const time = { label: '时间', key: 'assessDate' }
const score = { label: '得分', key: 'score' }
/**
 * Reads the same field as attendance below under another heading, so the choice between them
 * changes only what the reader sees above the column.
 */
const present = { label: '出勤', key: 'attendanceTypeName' }
const attendance = { label: '考勤', key: 'attendanceTypeName' }
/**
 * Some pages spread this and add to it: one puts '--' where there is no task, another shows the
 * column only when opened with type 1. Copying keeps those additions away from the pages that use
 * it as it is.
 */
const task = { label: '任务', key: 'task', letters: 4 }
/**
 * The three score columns use the same keys as monthFigures, but there the values come from the
 * address and here from the rows of a table.
 */
const average = { label: '日均得分', key: 'averageScore' }
const actual = { label: '本月实际得分', key: 'actualScore' }
const sum = { label: '月度应得分', key: 'sumScore' }

/**
 * These are functions rather than promises, so a screen is loaded when its function is called and
 * not when this list is read.
 */
const teamDay = () => import('./TeamDay.vue')
const teamMonth = () => import('./TeamMonth.vue')
const personDay = () => import('./PersonDay.vue')
const personMonth = () => import('./PersonMonth.vue')
const ranking = () => import('./Ranking.vue')
const ownGroups = () => import('./OwnGroups.vue')
const sample = () => import('./SampleTeam.vue')

/** What a sample page shows of a person. */
const sampleOf = (...labels: string[]) =>
  (['date', 'name', 'address', 'date'] as const).map((key, index) => ({ label: labels[index]!, key }))

/** The lists of the user's own days and months. Members also read their name there. */
const ownList = (title: string, path: string, columns: Column[], details: string): PageRecord[] =>
  own.flatMap(role =>
    inTrees(
      `vpageD/assessment/details/${details.replace('Detail', '')}`,
      {
        title,
        screen: ownGroups,
        settings: {
          path,
          columns: role === Role.member ? [time, name, ...columns] : [time, ...columns],
          details: `vpageD/assessment/details/${details}`,
        },
      },
      [role],
    ),
  )

/**
 * Records written out in full give one address with a leading slash, while inTrees and ownList
 * take or build a path without its root and return lists, hence the spreading. ownList gets its
 * own address by cutting 'Detail' from the details name: 'myDailyAssessmentDetail' puts the list
 * at 'myDailyAssessment' and leads its rows to the former. The last two records end alike but are
 * written out separately, because they need different columns and figures.
 */
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/secondaryPage/assessmenToday/weekindex', title: '今日考核', screen: ranking },
  { path: '/pagesB/vpageA/secondaryPage/assessmenToday/weekindex', title: '', screen: ranking },
  {
    path: '/pagesB/vpageA/secondaryPage/assessmenToday/index',
    title: '今日考核',
    // Imported in place because no other record uses this screen.
    screen: () => import('./TeamCounts.vue'),
  },

  {
    path: '/pagesC/vpagesA/assessmentToday/assessmentToday',
    title: '今日考核',
    // Differs by one letter from the sample page below: vpagesA here, vpageA there. They are
    // separate pages with separate screens, so the spelling matters.
    screen: () => import('./DayScoring.vue'),
  },
  {
    path: '/pagesC/vpagesA/assessmentToday/assessmentTodayDetail',
    title: '',
    ownBar: true,
    // Records with ownBar leave the title empty.
    screen: () => import('./DayDetail.vue'),
  },
  ...inTrees(
    'vpageA/assessmentToday/assessmentToday',
    {
      title: '今日考核',
      screen: sample,
      settings: {
        columns: [...sampleOf('工号', '姓名', '任务', '类型'), { label: '考核', key: 'num', typed: true }],
      },
    },
    others,
  ),

  {
    path: '/pagesC/vpagesA/monthlyAssessment/monthlyAssessment',
    title: '本月考核',
    // Entering the scores of a month has a screen of its own, while the details address that
    // follows shares personMonth with the other month pages and is told by its settings what to
    // show.
    screen: () => import('./MonthScoring.vue'),
  },
  {
    path: '/pagesC/vpagesA/monthlyAssessment/monthlyAssessmentDetail',
    title: '',
    ownBar: true,
    screen: personMonth,
    settings: { figures: monthFigures, named: true },
  },
  ...inTrees(
    'vpageA/monthlyAssessment/monthlyAssessment',
    {
      title: '本月考核',
      screen: sample,
      settings: {
        columns: [
          ...sampleOf('工号', '姓名', '月度应得分', '日均得分'),
          { label: '本月实际得分', key: 'num', typed: true, width: '60px' },
          { label: '备注', key: 'remark', typed: true, width: '60px' },
        ],
      },
    },
    others,
  ),

  ...inTrees('vpageB/task/assessmentMonthly/monthlyAssessment', {
    title: '',
    ownBar: true,
    screen: teamMonth,
    settings: {
      columns: [code, name, average, actual, { label: '备注', key: 'description', letters: 4 }],
      link: '查看',
      details: 'vpageB/task/assessmentMonthly/monthlyAssessmentDetail',
    },
  }),
  ...inTrees('vpageB/task/assessmentMonthly/monthlyAssessmentDetail', {
    title: '',
    ownBar: true,
    screen: personMonth,
    settings: { columns: [time, score, present, { ...task, empty: '--' }], named: true },
  }),

  ...inTrees('vpageB/task/assessmentToday/assessmentToday', {
    title: '',
    ownBar: true,
    screen: teamDay,
    settings: {
      columns: [code, name, { label: '类型', key: 'attendanceTypeName' }, { label: '考核', key: 'score' }],
      link: '查看',
      details: 'vpageB/task/assessmentToday/assessmentTodayDetail',
    },
  }),
  ...inTrees('vpageB/task/assessmentToday/assessmentTodayDetail', {
    title: '',
    ownBar: true,
    screen: personDay,
    settings: {
      figures: [
        ['工号：', 'code'],
        ['日期：', 'date'],
        ['考勤类型：', 'attendanceTypeName'],
        ['任务项数：', 'taskNum'],
      ],
      named: true,
    },
  }),

  ...inTrees('vpageD/assessment/myAssessment', { title: '考核查询', screen: () => import('./MyAssessment.vue') }, own),
  ...inTrees(
    'vpageD/assessment/details/newDailyDetail',
    {
      title: '详情',
      screen: personDay,
      settings: {
        figures: [
          ['工号：', 'code'],
          ['考勤：', 'attendanceTypeName'],
          ['日期：', 'date'],
          ['任务项数：', 'taskNum'],
          ['备注：', 'description'],
        ],
        goodsTable: true,
      },
    },
    own,
  ),
  ...inTrees(
    'vpageD/assessment/details/newMonthlyDetail',
    { title: '详情', screen: personMonth, settings: { figures: monthFigures } },
    own,
  ),

  ...ownList(
    '我的日考核',
    '/DailyAssess/dailyCount',
    [{ label: '项数', key: 'taskNum' }, attendance, score],
    'myDailyAssessmentDetail',
  ),
  ...ownList('我的月考核', '/MonthlyAssess/monthlMyCount', [sum, average, actual], 'myMonthlyAssessmentDetail'),
  ...inTrees(
    'vpageD/assessment/details/myDailyAssessmentDetail',
    {
      title: '',
      ownBar: true,
      screen: personDay,
      settings: {
        figures: [
          ['工号：', 'code'],
          ['日期：', 'date'],
          ['考勤类型：', 'attendanceTypeName'],
          ['考核得分：', 'score'],
          ['任务项数：', 'taskNum'],
        ],
        named: true,
      },
    },
    own,
  ),
  ...inTrees(
    'vpageD/assessment/details/dailyDetail',
    {
      title: '',
      ownBar: true,
      screen: teamDay,
      settings: {
        columns: [code, name, { label: '项数', key: 'taskNum' }, attendance, score],
        link: '详情',
        details: 'vpageD/assessment/details/myDailyAssessmentDetail',
        plain: true,
      },
    },
    own,
  ),
  ...inTrees(
    'vpageD/assessment/details/monthlyDetail',
    {
      title: '',
      ownBar: true,
      screen: teamMonth,
      settings: {
        columns: [code, name, sum, average, actual],
        link: '详情',
        details: 'vpageD/assessment/details/myMonthlyAssessmentDetail',
        plain: true,
      },
    },
    own,
  ),
  {
    path: '/pagesA/vpageD/assessment/details/myMonthlyAssessmentDetail',
    title: '',
    ownBar: true,
    screen: personMonth,
    settings: { columns: [time, score, attendance, task], named: true },
  },
  {
    path: '/pagesC/vpagesD/assessment/details/myMonthlyAssessmentDetail',
    title: '',
    ownBar: true,
    screen: personMonth,
    settings: {
      figures: [
        ['月度应得分: ', 'sumScore'],
        ['本月实际得分: ', 'actualScore'],
        ['日均得分: ', 'averageScore'],
        ['备注: ', 'description'],
      ],
      columns: [time, score, present, { ...task, type: '1' }],
      named: true,
    },
  },
]
