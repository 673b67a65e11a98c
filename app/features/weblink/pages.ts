/*
 * Registers two pages, either of which loads its component only when its screen function is
 * called.
 */
import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesC/vpagesA/weboutlink/index', title: '', screen: () => import('./Weblink.vue') },
  { path: '/pagesC/product/statistics/pdfview', title: '在线预览', screen: () => import('./PdfPreview.vue') },
]
