/*
 * Registers the routes on which people, units, teams or plans are chosen. One lazily imported
 * screen serves them all, and settings.kind tells it what to offer. The first two go through
 * inTrees, the others have one fixed path each.
 */
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const chooser = () => import('./Chooser.vue')

export const pages: PageRecord[] = [
  ...inTrees('vpageA/common/suser', { title: '选择人员', ownBar: true, screen: chooser, settings: { kind: 'people' } }),
  ...inTrees('vpageA/common/sunit', { title: '选择计量单位', screen: chooser, settings: { kind: 'units' } }),
  {
    path: '/pagesB/vpageA/common/steam',
    title: '选择班组',
    ownBar: true,
    screen: chooser,
    settings: { kind: 'teams' },
  },
  { path: '/pagesB/vpageA/common/splan', title: '选择计划', screen: chooser, settings: { kind: 'plans' } },
  { path: '/pagesA/vpageA/task/splan', title: '选择计划', screen: chooser, settings: { kind: 'memberPlans' } },
  { path: '/pagesC/vpagesA/task/splan', title: '选择计划', screen: chooser, settings: { kind: 'teamPlans' } },
]
