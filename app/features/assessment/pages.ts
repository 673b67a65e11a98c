import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/secondaryPage/assessmenToday/weekindex', title: '今日考核' },
  { path: '/pagesB/vpageA/secondaryPage/assessmenToday/weekindex', title: '' },
  { path: '/pagesB/vpageA/secondaryPage/assessmenToday/index', title: '今日考核' },

  { path: '/pagesA/vpageA/assessmentToday/assessmentToday', title: '今日考核' },
  { path: '/pagesC/vpagesA/assessmentToday/assessmentToday', title: '今日考核' },
  { path: '/pagesB/vpageA/assessmentToday/assessmentToday', title: '今日考核' },
  { path: '/pagesC/vpagesA/assessmentToday/assessmentTodayDetail', title: '', ownBar: true },

  { path: '/pagesA/vpageA/monthlyAssessment/monthlyAssessment', title: '本月考核' },
  { path: '/pagesC/vpagesA/monthlyAssessment/monthlyAssessment', title: '本月考核' },
  { path: '/pagesB/vpageA/monthlyAssessment/monthlyAssessment', title: '本月考核' },
  { path: '/pagesC/vpagesA/monthlyAssessment/monthlyAssessmentDetail', title: '', ownBar: true },

  { path: '/pagesA/vpageB/task/assessmentMonthly/monthlyAssessment', title: '', ownBar: true },
  { path: '/pagesC/vpagesB/task/assessmentMonthly/monthlyAssessment', title: '', ownBar: true },
  { path: '/pagesB/vpageB/task/assessmentMonthly/monthlyAssessment', title: '', ownBar: true },
  { path: '/pagesA/vpageB/task/assessmentMonthly/monthlyAssessmentDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesB/task/assessmentMonthly/monthlyAssessmentDetail', title: '', ownBar: true },
  { path: '/pagesB/vpageB/task/assessmentMonthly/monthlyAssessmentDetail', title: '', ownBar: true },

  { path: '/pagesA/vpageB/task/assessmentToday/assessmentToday', title: '', ownBar: true },
  { path: '/pagesC/vpagesB/task/assessmentToday/assessmentToday', title: '', ownBar: true },
  { path: '/pagesB/vpageB/task/assessmentToday/assessmentToday', title: '', ownBar: true },
  { path: '/pagesA/vpageB/task/assessmentToday/assessmentTodayDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesB/task/assessmentToday/assessmentTodayDetail', title: '', ownBar: true },
  { path: '/pagesB/vpageB/task/assessmentToday/assessmentTodayDetail', title: '', ownBar: true },

  { path: '/pagesA/vpageD/assessment/myAssessment', title: '考核查询' },
  { path: '/pagesC/vpagesD/assessment/myAssessment', title: '考核查询' },

  { path: '/pagesA/vpageD/assessment/details/myDailyAssessment', title: '我的日考核' },
  { path: '/pagesC/vpagesD/assessment/details/myDailyAssessment', title: '我的日考核' },
  { path: '/pagesA/vpageD/assessment/details/myMonthlyAssessment', title: '我的月考核' },
  { path: '/pagesC/vpagesD/assessment/details/myMonthlyAssessment', title: '我的月考核' },
  { path: '/pagesA/vpageD/assessment/details/newMonthlyDetail', title: '详情' },
  { path: '/pagesC/vpagesD/assessment/details/newMonthlyDetail', title: '详情' },
  { path: '/pagesA/vpageD/assessment/details/newDailyDetail', title: '详情' },
  { path: '/pagesC/vpagesD/assessment/details/newDailyDetail', title: '详情' },
  { path: '/pagesA/vpageD/assessment/details/myDailyAssessmentDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/assessment/details/myDailyAssessmentDetail', title: '', ownBar: true },
  { path: '/pagesA/vpageD/assessment/details/dailyDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/assessment/details/dailyDetail', title: '', ownBar: true },
  { path: '/pagesA/vpageD/assessment/details/monthlyDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/assessment/details/monthlyDetail', title: '', ownBar: true },
  { path: '/pagesA/vpageD/assessment/details/myMonthlyAssessmentDetail', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/assessment/details/myMonthlyAssessmentDetail', title: '', ownBar: true },
]
