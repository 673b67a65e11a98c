/*
 * Lists the routes of the study section: its home, the search, the lists of expertise and the
 * pages of items. One home is bound to the district's tree by a setting. The lists share a screen,
 * where fileType 1 goes with articles and 0 with videos; members get theirs with `issues` off.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'
import { itemPages } from './itemPages'

const home = () => import('./StudyHome.vue')
const list = { title: '', screen: () => import('./ExpertiseList.vue') }

export const pages: PageRecord[] = [
  { path: '/pages/study/index', title: '学习', ownBar: true, screen: home, settings: { tree: Role.district } },
  ...inTrees('vpage/study/index', { title: '学习', ownBar: true, screen: home }),
  ...inTrees('vpageC/search', { title: '', ownBar: true, screen: () => import('./Search.vue') }),

  ...inTrees('vpageC/expertise/articleList', { ...list, settings: { fileType: 1 } }),
  ...inTrees('vpageC/expertise/videoList', { ...list, settings: { fileType: 0 } }, [Role.leader, Role.district]),
  ...inTrees('vpageC/expertise/videoList', { ...list, settings: { fileType: 0, issues: false } }, [Role.member]),

  ...itemPages,
]
