/*
 * Ties the paths of the learning pages to their titles, bar colours and screens. Every screen is
 * given as a function that imports it, so its code is loaded only when that function is called.
 * Pages that exist once are written out with their full path, while `inTrees` yields the records
 * of a page that several role trees share, and these are spread into the same flat list.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * Shared by three paths that differ in `pullDown`, so a change to the screen reaches all of them.
 */
const collection = () => import('./MyCollection.vue')
/**
 * Used twice because the `foreman` page has a title of its own; the call of `inTrees` is therefore
 * limited to the other two roles.
 */
const duration = () => import('./LearningDuration.vue')

// Of the learning trees, `foreman` is the members', `person` the team leaders' and `group` the districts'.
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageD/collection/myCollection', title: '我的收藏', still: true, screen: collection },
  {
    path: '/pagesC/vpagesD/collection/myCollection',
    title: '我的收藏',
    pullDown: true,
    still: true,
    screen: collection,
  },
  { path: '/pagesB/vpageD/collection/myCollection', title: '我的收藏', still: true, screen: collection },

  ...inTrees('learning/index', {
    title: '素质提升',
    barColor: '#598afd',
    barText: 'white',
    screen: () => import('./LearningHome.vue'),
  }),
  ...inTrees('learning/search', {
    title: '搜索',
    ownBar: true,
    barColor: '#fff',
    screen: () => import('./CourseSearch.vue'),
  }),
  ...inTrees('learning/courseStudy', {
    title: '课程学习',
    ownBar: true,
    barColor: '#6290EC',
    barText: 'white',
    screen: () => import('./CourseStudy.vue'),
  }),
  {
    path: '/pagesD/qualityImprovement/foreman/learningDuration',
    title: '学习统计',
    barColor: '#598afd',
    barText: 'white',
    screen: duration,
  },
  ...inTrees(
    'learning/learningDuration',
    { title: '学习时长', barColor: '#598afd', barText: 'white', screen: duration },
    [Role.leader, Role.district],
  ),
  ...inTrees('learning/videoDetail', {
    title: '课程详情',
    barColor: '#fff',
    screen: () => import('./CoursePlayer.vue'),
  }),
  ...inTrees('learning/packageList', {
    title: '必学详情',
    barColor: '#fff',
    screen: () => import('./PackageList.vue'),
  }),
  ...inTrees('learning/curriculumDetail', {
    title: '课程详情',
    barColor: '#fff',
    screen: () => import('./ChapterPage.vue'),
  }),
  {
    path: '/pagesD/qualityImprovement/group/weblink',
    title: '课程详情',
    barColor: '#fff',
    screen: () => import('./CourseLink.vue'),
  },
]
