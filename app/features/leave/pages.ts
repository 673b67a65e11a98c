/*
 * Lists the routes for applying for leave and for looking at one application. All the viewing
 * routes share one screen, and their settings tell it whether a decision can be made there.
 * Members and leaders get the form, while the /pagesB copy opens LeaveSample.vue.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const record = () => import('./LeaveRecord.vue')

export const pages: PageRecord[] = [
  ...inTrees('vpageA/leave/leave', { title: '请假', screen: () => import('./LeaveForm.vue') }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesB/vpageA/leave/leave', title: '请假', screen: () => import('./LeaveSample.vue') },

  { path: '/pagesA/vpageB/check/leaveApplication', title: '详情', screen: record, settings: { decides: true } },
  {
    path: '/pagesC/vpagesB/check/leaveApplication',
    title: '详情',
    screen: record,
    settings: { decides: true, hasPictures: true },
  },
  { path: '/pagesB/vpageB/check/leaveApplication', title: '详情', screen: record, settings: { decides: true } },

  ...inTrees('vpageB/myCreation/leave/detail', { title: '详情', screen: record }),
]
