/*
 * Lists the pages for checking and maintaining devices and for handling what a check found wrong.
 * A summary page gets its content from `settings`: the fields to show and, in `form`, the path of
 * the page where the work is done. Some paths are listed twice, once for the teams and once for
 * the district, with the same screen but different settings.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * Each screen is imported on the first call of its loader. The summary serves both spot checks and
 * maintenance.
 */
const summary = () => import('./TaskSummary.vue')
const check = () => import('./CheckTask.vue')
const exception = () => import('./ExceptionTask.vue')
const handling = () => import('./HandleItem.vue')

/**
 * The two lists must not overlap, or a path that is entered once for each would appear twice in
 * the same tree.
 */
const teams = [Role.member, Role.leader]
const district = [Role.district]

/**
 * Each `form` has to match the path of another entry here, without the part that belongs to the
 * tree. In `rows` a label stands before the name of the field whose value it shows. The spot check
 * form has an empty title along with `ownBar`.
 */
export const pages: PageRecord[] = [
  ...inTrees('vpageB/task/spotCheck/spotCheck', {
    title: '设备点检',
    screen: summary,
    settings: {
      title: '设备点检',
      tag: '自有',
      form: 'vpageB/task/spotCheck/toAllocate',
      rows: [
        ['设备名称：', 'deviceName'],
        ['设备型号：', 'specsModel'],
        ['点检周期：', 'checkCycle'],
        ['点检人：', 'liableName'],
      ],
    },
  }),
  ...inTrees('vpageB/task/spotCheck/toAllocate', { title: '', ownBar: true, screen: check }, teams),
  ...inTrees(
    'vpageB/task/spotCheck/toAllocate',
    { title: '', ownBar: true, screen: check, settings: { placeholder: '说点什么，不能超过200个字~' } },
    district,
  ),

  ...inTrees('vpageB/task/maintenance/maintenance', {
    title: '设备保养',
    screen: summary,
    settings: {
      title: '设备保养',
      form: 'vpageB/task/maintenance/handle',
      rows: [
        ['设备编码：', 'deviceCode'],
        ['设备名称：', 'deviceName'],
        ['设备型号：', 'specsModel'],
        ['保养周期：', 'checkCycle'],
      ],
    },
  }),
  ...inTrees('vpageB/task/maintenance/handle', {
    title: '设备保养处理',
    // Used by this one entry, so its loader is written in place.
    screen: () => import('./MaintenanceTask.vue'),
  }),

  ...inTrees('vpageB/task/exceptionHandling/exceptionHandling', { title: '详情', screen: exception }, teams),
  ...inTrees(
    'vpageB/task/exceptionHandling/exceptionHandling',
    { title: '详情', screen: exception, settings: { plain: true } },
    district,
  ),
  ...inTrees('vpageB/task/exceptionHandling/handle', { title: '设备点检异常处理', screen: handling }, teams),
  ...inTrees(
    'vpageB/task/exceptionHandling/handle',
    { title: '设备点检异常处理', screen: handling, settings: { plain: true } },
    district,
  ),
]
