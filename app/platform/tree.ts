import { Role, trees } from '../../contract/core/roles'
import { storage } from './storage'

const learningTrees = { foreman: Role.member, person: Role.leader, group: Role.district }

/** The role whose page this is. Shared pages belong to whoever opens them. */
export function roleOf(path: string): Role {
  const tree = Object.entries(trees).find(([, { root }]) => path.startsWith(`${root}/`))
  if (tree) return Number(tree[0]) as Role
  const learning = /^\/pagesD\/qualityImprovement\/(foreman|person|group)\//.exec(path)?.[1]
  return learning ? learningTrees[learning as keyof typeof learningTrees] : storage.get('authType') as Role
}

/**
 * A role's copy of a page: "vpageA/leave/leave" is in "/pagesA/vpageA" for members and in
 * "/pagesC/vpagesA" for leaders.
 */
export function routeFor(role: Role, page: string): string {
  const { root, folder } = trees[role] ?? trees[Role.member]
  return `${root}/${page.replace(/^vpage(?=[A-D]\/)/, folder)}`
}
