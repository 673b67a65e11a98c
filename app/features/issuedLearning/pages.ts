/*
 * Lists the pages for issuing learning material and for following what was issued, and ends with
 * those of the courses. Roles share a path and a screen but differ in `settings`, so one path is
 * often entered twice.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'
import { coursePages } from './coursePages'

/**
 * Common parts are spread into the entries below, which add only their settings.
 */
const issuing = { title: '', ownBar: true, screen: () => import('./IssueItem.vue') } as const
const home = { title: '我的学习', ownBar: true, screen: () => import('./MyStudy.vue') } as const
const items = { title: '学习详情', screen: () => import('./IssuedItems.vue') }

/**
 * Together these two lists cover each role once. Were they to overlap, a role would get two
 * records for the same path.
 */
const own = [Role.member, Role.leader]
const district = [Role.district]

export const pages: PageRecord[] = [
  ...inTrees('vpageC/deliveryPerson', issuing, own),
  ...inTrees('vpageC/deliveryPerson', { ...issuing, settings: { byTeam: true } }, district),

  ...inTrees('vpageD/myStudy/index', home, [Role.member]),
  ...inTrees('vpageD/myStudy/index', { ...home, settings: { issues: true } }, [Role.leader, Role.district]),
  ...inTrees('vpageD/myStudy/deliveryPerson', {
    title: '学习记录',
    ownBar: true,
    screen: () => import('./LearningRecords.vue'),
  }),

  ...inTrees(
    'vpageD/myStudy/issuedForMe/index',
    { ...items, settings: { mode: 'issuedForMe', settles: true, reloads: true } },
    own,
  ),
  ...inTrees('vpageD/myStudy/issuedForMe/index', { ...items, settings: { mode: 'issuedForMe' } }, district),
  ...inTrees('vpageD/myStudy/myIssued/index', { ...items, settings: { mode: 'myIssued', settles: true } }, [
    Role.leader,
  ]),
  ...inTrees('vpageD/myStudy/myIssued/index', { ...items, settings: { mode: 'myIssued' } }, district),

  ...coursePages,
]
