import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'
import type { Figures } from './figures'

const monthFigures: Figures = [
  ['工号：', 'code'],
  ['日均得分：', 'averageScore'],
  ['本月应得分：', 'sumScore'],
  ['本月实际得分：', 'actualScore'],
  ['备注：', 'description'],
]

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/secondaryPage/assessmenToday/weekindex', title: '今日考核' },
  { path: '/pagesB/vpageA/secondaryPage/assessmenToday/weekindex', title: '' },
  { path: '/pagesB/vpageA/secondaryPage/assessmenToday/index', title: '今日考核' },

  ...inTrees(
    'vpageA/assessmentToday/assessmentToday',
    { title: '今日考核', screen: () => import('./DayScoring.vue') },
    [Role.leader],
  ),
  ...inTrees('vpageA/assessmentToday/assessmentToday', { title: '今日考核' }, [Role.member, Role.district]),
  {
    path: '/pagesC/vpagesA/assessmentToday/assessmentTodayDetail',
    title: '',
    ownBar: true,
    screen: () => import('./DayDetail.vue'),
  },

  ...inTrees(
    'vpageA/monthlyAssessment/monthlyAssessment',
    { title: '本月考核', screen: () => import('./MonthScoring.vue') },
    [Role.leader],
  ),
  ...inTrees('vpageA/monthlyAssessment/monthlyAssessment', { title: '本月考核' }, [Role.member, Role.district]),
  {
    path: '/pagesC/vpagesA/monthlyAssessment/monthlyAssessmentDetail',
    title: '',
    ownBar: true,
    screen: () => import('./PersonMonth.vue'),
    settings: { figures: monthFigures, named: true },
  },

  ...inTrees('vpageB/task/assessmentMonthly/monthlyAssessment', { title: '', ownBar: true }),
  ...inTrees('vpageB/task/assessmentMonthly/monthlyAssessmentDetail', { title: '', ownBar: true }),

  ...inTrees('vpageB/task/assessmentToday/assessmentToday', { title: '', ownBar: true }),
  ...inTrees('vpageB/task/assessmentToday/assessmentTodayDetail', { title: '', ownBar: true }),

  ...inTrees('vpageD/assessment/myAssessment', { title: '考核查询' }, [Role.member, Role.leader]),

  ...inTrees('vpageD/assessment/details/myDailyAssessment', { title: '我的日考核' }, [Role.member, Role.leader]),
  ...inTrees('vpageD/assessment/details/myMonthlyAssessment', { title: '我的月考核' }, [Role.member, Role.leader]),
  ...inTrees('vpageD/assessment/details/newMonthlyDetail', { title: '详情' }, [Role.member, Role.leader]),
  ...inTrees('vpageD/assessment/details/newDailyDetail', { title: '详情' }, [Role.member, Role.leader]),
  ...inTrees('vpageD/assessment/details/myDailyAssessmentDetail', { title: '', ownBar: true }, [
    Role.member,
    Role.leader,
  ]),
  ...inTrees('vpageD/assessment/details/dailyDetail', { title: '', ownBar: true }, [Role.member, Role.leader]),
  ...inTrees('vpageD/assessment/details/monthlyDetail', { title: '', ownBar: true }, [Role.member, Role.leader]),
  ...inTrees('vpageD/assessment/details/myMonthlyAssessmentDetail', { title: '', ownBar: true }, [
    Role.member,
    Role.leader,
  ]),
]
