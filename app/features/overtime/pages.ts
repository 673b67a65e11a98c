/*
 * Registers the pages to apply for overtime, to decide on it and to look at one's own. Two screens
 * serve most paths and `settings` tell them apart: showsNegative for the form, decides and
 * hasPictures for the record. The form under /pagesB has a screen of its own.
 */
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const form = () => import('./OvertimeForm.vue')
const record = () => import('./OvertimeRecord.vue')

export const pages: PageRecord[] = [
  {
    path: '/pagesA/vpageA/workOvertime/workOvertime',
    title: '申请加班',
    screen: form,
    settings: { showsNegative: true },
  },
  { path: '/pagesC/vpagesA/workOvertime/workOvertime', title: '申请加班', screen: form },
  { path: '/pagesB/vpageA/workOvertime/workOvertime', title: '申请加班', screen: () => import('./OvertimeSample.vue') },

  { path: '/pagesA/vpageB/check/overtimeApproval', title: '详情', screen: record, settings: { decides: true } },
  {
    path: '/pagesC/vpagesB/check/overtimeApproval',
    title: '详情',
    screen: record,
    settings: { decides: true, hasPictures: true },
  },
  { path: '/pagesB/vpageB/check/overtimeApproval', title: '详情', screen: record, settings: { decides: true } },

  ...inTrees('vpageB/myCreation/overtime/detail', { title: '详情', screen: record }),
]
