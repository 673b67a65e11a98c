import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesD/panFile/fileView', title: '文件预览', screen: () => import('./FileView.vue') },
  { path: '/pagesD/panFile/index', title: '党政工团', ownBar: true, barColor: '#fff' },
  { path: '/pagesD/panFile/detail', title: '党政工团', ownBar: true, barColor: '#fff' },
  { path: '/pagesD/panFile/search', title: '', ownBar: true, barColor: '#fff' },
]
