import { Role, trees } from '../../contract/core/roles'
import type { PageRecord } from './pages'
import { storage } from './storage'

/** The role whose page this is. Shared pages belong to whoever opens them. */
export function roleOf(path: string): Role {
  const tree = Object.entries(trees).find(
    ([, { root, learning }]) => path.startsWith(`${root}/`) || path.startsWith(`${learning}/`),
  )
  return tree ? (Number(tree[0]) as Role) : (storage.get('authType') as Role)
}

/**
 * A role's copy of a page: "vpageA/leave/leave" is in "/pagesA/vpageA" for members and in
 * "/pagesC/vpagesA" for leaders, and "learning/index" in the role's learning pages. A whole route is
 * one page for all.
 */
export function routeFor(role: Role, page: string): string {
  const { root, folder, learning } = trees[role] ?? trees[Role.member]
  if (page.startsWith('/')) return page
  return page.startsWith('learning/')
    ? page.replace('learning', learning)
    : `${root}/${page.replace(/^vpage(?=[A-D]\/)/, folder)}`
}

/** The copies that several roles have of the same page. */
export const inTrees = (
  page: string,
  record: Omit<PageRecord, 'path'>,
  roles: Role[] = Object.values(Role),
): PageRecord[] => roles.map(role => ({ path: routeFor(role, page), ...record }))
