import type { PageRecord } from '../../platform/pages'

/** A button that exports what the page shows, or opens a menu. */
export const more = { text: '···' }

/** The pages of device management, by their place in it. They belong to all roles. */
export const devicePages = (pages: Record<string, Omit<PageRecord, 'path'>>): PageRecord[] =>
  Object.entries(pages).map(([place, record]) => ({
    path: `/pagesD/deviceManagement/${place}`,
    barColor: '#fff',
    ...record,
  }))
