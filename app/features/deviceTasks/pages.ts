import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageB/task/spotCheck/spotCheck', title: '设备点检' },
  { path: '/pagesC/vpagesB/task/spotCheck/spotCheck', title: '设备点检' },
  { path: '/pagesB/vpageB/task/spotCheck/spotCheck', title: '设备点检' },
  { path: '/pagesA/vpageB/task/spotCheck/toAllocate', title: '', ownBar: true },
  { path: '/pagesC/vpagesB/task/spotCheck/toAllocate', title: '', ownBar: true },
  { path: '/pagesB/vpageB/task/spotCheck/toAllocate', title: '', ownBar: true },

  { path: '/pagesA/vpageB/task/maintenance/maintenance', title: '设备保养' },
  { path: '/pagesC/vpagesB/task/maintenance/maintenance', title: '设备保养' },
  { path: '/pagesB/vpageB/task/maintenance/maintenance', title: '设备保养' },
  { path: '/pagesA/vpageB/task/maintenance/handle', title: '设备保养处理' },
  { path: '/pagesC/vpagesB/task/maintenance/handle', title: '设备保养处理' },
  { path: '/pagesB/vpageB/task/maintenance/handle', title: '设备保养处理' },

  { path: '/pagesA/vpageB/task/exceptionHandling/exceptionHandling', title: '详情' },
  { path: '/pagesC/vpagesB/task/exceptionHandling/exceptionHandling', title: '详情' },
  { path: '/pagesB/vpageB/task/exceptionHandling/exceptionHandling', title: '详情' },
  { path: '/pagesA/vpageB/task/exceptionHandling/handle', title: '设备点检异常处理' },
  { path: '/pagesC/vpagesB/task/exceptionHandling/handle', title: '设备点检异常处理' },
  { path: '/pagesB/vpageB/task/exceptionHandling/handle', title: '设备点检异常处理' },
]
