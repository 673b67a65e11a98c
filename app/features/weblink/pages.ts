import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesC/vpagesA/weboutlink/index', title: '' },
  { path: '/pagesC/product/statistics/pdfview', title: '在线预览' },
]
