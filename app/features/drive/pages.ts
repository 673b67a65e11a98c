/*
 * Registers the four routes of the drive, each with a screen that is imported on demand. All but
 * the file view share one frame: a bar of their own on white.
 */
import type { PageRecord } from '../../platform/pages'

const frame = { ownBar: true, barColor: '#fff' } as const

export const pages: PageRecord[] = [
  { path: '/pagesD/panFile/fileView', title: '文件预览', screen: () => import('./FileView.vue') },
  { path: '/pagesD/panFile/index', title: '党政工团', ...frame, screen: () => import('./Root.vue') },
  { path: '/pagesD/panFile/detail', title: '党政工团', ...frame, screen: () => import('./Folder.vue') },
  { path: '/pagesD/panFile/search', title: '', ...frame, screen: () => import('./Search.vue') },
]
