/*
 * Lists the pages for managing and issuing compulsory courses, to be joined to the other learning
 * pages. `inTrees` makes several records of one description, which are spread into a flat list.
 * Only the last entry names its roles, leaving out the members; the others rely on the default of
 * `inTrees`.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const coursePages: PageRecord[] = [
  ...inTrees('learning/courseManagement', {
    title: '必学课程管理',
    barColor: '#598afd',
    barText: 'white',
    // The component is loaded when `screen` is called, not together with this list. The other
    // entries do the same.
    screen: () => import('./Management.vue'),
  }),
  ...inTrees('learning/courseManagementDetails', {
    title: '必学课程详情',
    button: { text: '···' },
    barColor: '#598afd',
    barText: 'white',
    screen: () => import('./LearningStatistics.vue'),
  }),
  ...inTrees('learning/Issued', { title: '课程下发', barColor: '#fff', screen: () => import('./IssueCourse.vue') }),
  ...inTrees('learning/issuedList', {
    title: '下发记录',
    button: { text: '时间筛选' },
    barColor: '#fff',
    ofUnit: true,
    screen: () => import('./IssueRecords.vue'),
  }),
  ...inTrees('learning/selectEmployee', {
    title: '选择班组员工',
    barColor: '#fff',
    screen: () => import('./SelectEmployee.vue'),
  }),
  ...inTrees(
    'learning/courseManagepackageList',
    {
      title: '必学详情',
      button: { text: '···' },
      barColor: '#598afd',
      barText: 'white',
      screen: () => import('./PackageDetail.vue'),
    },
    [Role.leader, Role.district],
  ),
]
