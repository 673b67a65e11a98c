import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageD/collection/myCollection', title: '我的收藏', still: true },
  { path: '/pagesC/vpagesD/collection/myCollection', title: '我的收藏', pullDown: true, still: true },
  { path: '/pagesB/vpageD/collection/myCollection', title: '我的收藏', still: true },

  ...inTrees('learning/index', { title: '素质提升', barColor: '#598afd', barText: 'white' }),
  ...inTrees('learning/search', { title: '搜索', ownBar: true, barColor: '#fff' }),
  ...inTrees('learning/courseStudy', { title: '课程学习', ownBar: true, barColor: '#6290EC', barText: 'white' }),
  {
    path: '/pagesD/qualityImprovement/foreman/learningDuration',
    title: '学习统计',
    barColor: '#598afd',
    barText: 'white',
  },
  ...inTrees('learning/learningDuration', { title: '学习时长', barColor: '#598afd', barText: 'white' }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('learning/videoDetail', { title: '课程详情', barColor: '#fff' }),
  ...inTrees('learning/packageList', { title: '必学详情', barColor: '#fff' }),
  ...inTrees('learning/curriculumDetail', { title: '课程详情', barColor: '#fff' }),
  { path: '/pagesD/qualityImprovement/group/weblink', title: '课程详情', barColor: '#fff' },
]
