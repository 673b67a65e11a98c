import type { PageRecord } from '../../platform/pages'

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const pages: PageRecord[] = [
  { path: '/pagesD/qualityImprovement/foreman/courseManagement', title: '必学课程管理', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/person/courseManagement', title: '必学课程管理', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/group/courseManagement', title: '必学课程管理', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/foreman/courseManagementDetails', title: '必学课程详情', button: { text: '···', color: '#fff' }, barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/person/courseManagementDetails', title: '必学课程详情', button: { text: '···', color: '#fff' }, barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/group/courseManagementDetails', title: '必学课程详情', button: { text: '···', color: '#fff' }, barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/foreman/Issued', title: '课程下发', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/Issued', title: '课程下发', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/Issued', title: '课程下发', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/foreman/issuedList', title: '下发记录', button: { text: '时间筛选', color: '#3470ff' }, barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/issuedList', title: '下发记录', button: { text: '时间筛选', color: '#3470ff' }, barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/issuedList', title: '下发记录', button: { text: '时间筛选', color: '#3470ff' }, barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/foreman/selectEmployee', title: '选择班组员工', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/selectEmployee', title: '选择班组员工', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/selectEmployee', title: '选择班组员工', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/courseManagepackageList', title: '必学详情', button: { text: '···', color: '#fff' }, barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/group/courseManagepackageList', title: '必学详情', button: { text: '···', color: '#fff' }, barColor: '#598afd', barText: 'white' },
]
