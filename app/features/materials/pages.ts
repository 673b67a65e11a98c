import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageA/materialwarehousing/index', { title: '物资入库' }),
  ...inTrees('vpageA/materialwarehousing/indexChoose', { title: '物资入库' }),
  { path: '/pagesC/vpagesA/materialwarehousing/record', title: '查看记录' },

  ...inTrees('vpageA/materialReturn/index', { title: '物资退库' }),
  ...inTrees('vpageA/materialReturn/indexChoose', { title: '物资退库' }),
  { path: '/pagesC/vpagesA/materialReturn/record', title: '查看记录' },

  ...inTrees('vpageA/materialTransfer/index', { title: '物资转移' }),
  ...inTrees('vpageA/materialTransfer/indexChoose', { title: '物资转移' }),
  { path: '/pagesC/vpagesA/materialTransfer/record', title: '物资转移记录' },

  ...inTrees('vpageB/check/materialWarehousing', { title: '详情' }),
  ...inTrees('vpageB/check/materialTransfer', { title: '详情' }),
  ...inTrees('vpageB/check/materialReturn', { title: '详情' }),

  ...inTrees('vpageB/myCreation/materialReturn/detail', { title: '详情' }),
  ...inTrees('vpageB/myCreation/materialReturn/handle', { title: '编辑' }),

  ...inTrees('vpageB/myCreation/materialTransfer/detail', { title: '详情' }),
  ...inTrees('vpageB/myCreation/materialTransfer/handle', { title: '编辑' }),

  ...inTrees('vpageB/myCreation/materialWarehousing/detail', { title: '详情' }),
  ...inTrees('vpageB/myCreation/materialWarehousing/handle', { title: '编辑' }),
]
