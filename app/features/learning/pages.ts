import type { PageRecord } from '../../platform/pages'

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageD/collection/myCollection', title: '我的收藏', still: true },
  { path: '/pagesC/vpagesD/collection/myCollection', title: '我的收藏', pullDown: true, still: true },
  { path: '/pagesB/vpageD/collection/myCollection', title: '我的收藏', still: true },

  { path: '/pagesD/qualityImprovement/foreman/index', title: '素质提升', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/person/index', title: '素质提升', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/group/index', title: '素质提升', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/foreman/search', title: '搜索', ownBar: true, barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/search', title: '搜索', ownBar: true, barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/search', title: '搜索', ownBar: true, barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/foreman/courseStudy', title: '课程学习', ownBar: true, barColor: '#6290EC', barText: 'white' },
  { path: '/pagesD/qualityImprovement/person/courseStudy', title: '课程学习', ownBar: true, barColor: '#6290EC', barText: 'white' },
  { path: '/pagesD/qualityImprovement/group/courseStudy', title: '课程学习', ownBar: true, barColor: '#6290EC', barText: 'white' },
  { path: '/pagesD/qualityImprovement/foreman/learningDuration', title: '学习统计', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/person/learningDuration', title: '学习时长', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/group/learningDuration', title: '学习时长', barColor: '#598afd', barText: 'white' },
  { path: '/pagesD/qualityImprovement/foreman/videoDetail', title: '课程详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/videoDetail', title: '课程详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/videoDetail', title: '课程详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/foreman/packageList', title: '必学详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/packageList', title: '必学详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/packageList', title: '必学详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/foreman/curriculumDetail', title: '课程详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/person/curriculumDetail', title: '课程详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/curriculumDetail', title: '课程详情', barColor: '#fff' },
  { path: '/pagesD/qualityImprovement/group/weblink', title: '课程详情', barColor: '#fff' },
]
