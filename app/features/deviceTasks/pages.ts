import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageB/task/spotCheck/spotCheck', { title: '设备点检' }),
  ...inTrees('vpageB/task/spotCheck/toAllocate', { title: '', ownBar: true }),

  ...inTrees('vpageB/task/maintenance/maintenance', { title: '设备保养' }),
  ...inTrees('vpageB/task/maintenance/handle', { title: '设备保养处理' }),

  ...inTrees('vpageB/task/exceptionHandling/exceptionHandling', { title: '详情' }),
  ...inTrees('vpageB/task/exceptionHandling/handle', { title: '设备点检异常处理' }),
]
