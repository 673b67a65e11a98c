import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/common/suser', title: '选择人员', ownBar: true },
  { path: '/pagesC/vpagesA/common/suser', title: '选择人员', ownBar: true },
  { path: '/pagesB/vpageA/common/suser', title: '选择人员', ownBar: true },
  { path: '/pagesA/vpageA/common/sunit', title: '选择计量单位' },
  { path: '/pagesC/vpagesA/common/sunit', title: '选择计量单位' },
  { path: '/pagesB/vpageA/common/sunit', title: '选择计量单位' },
  { path: '/pagesB/vpageA/common/steam', title: '选择班组', ownBar: true },
  { path: '/pagesB/vpageA/common/splan', title: '选择计划' },
]
