/*
 * Builds the pages that take an issue from allocation through handling to acceptance. The same set
 * of paths is made for each of the four kinds, and the screens learn the kind and their variations
 * from `settings`.
 */
import { Role } from '../../../../contract/core/roles'
import type { Rectified } from '../../../../contract/issues/kinds'
import type { PageRecord } from '../../../platform/pages'
import { inTrees } from '../../../platform/tree'

/**
 * Used for two pages of each kind: the one under `check` is given `decides`, the one under
 * `myCreation` is not.
 */
const acceptance = () => import('./Acceptance.vue')

/**
 * The keys become part of the paths, so renaming one moves its pages. The names begin the titles,
 * as in 隐患处理.
 */
const names: Record<Rectified, string> = {
  hidden: '隐患',
  quality: '质量问题',
  standard: '标准化问题',
  else: '其它问题',
}
/** The pages on which a result is accepted are called simply 详情 for the first two kinds. */
const acceptanceTitles: Partial<Record<Rectified, string>> = { standard: '标准化问题详情', else: '其它问题详情' }

const ofKind = ([kind, name]: [string, string]): PageRecord[] => {
  // For `quality` this gives `vpageB/task/qualityProblem`, the folder of its four task pages.
  const problem = `vpageB/task/${kind}Problem`
  // Registered twice under one path, because only members and leaders get `hasPictures`. The two
  // lists of roles must not overlap, or a tree would hold the path twice.
  const handle = { title: `${name}处理`, screen: () => import('./Result.vue') }
  return [
    ...inTrees(`${problem}/${kind}Assign`, {
      title: `${name}下发详情`,
      screen: () => import('./Assignment.vue'),
      settings: { kind },
    }),
    ...inTrees(`${problem}/toAllocate`, {
      title: `${name}下发`,
      screen: () => import('./Allocation.vue'),
      settings: { kind },
    }),
    ...inTrees(`${problem}/${kind}Problem`, {
      title: `${name}处理详情`,
      screen: () => import('./Processing.vue'),
      settings: { kind },
    }),
    ...inTrees(`${problem}/handle`, { ...handle, settings: { kind, hasPictures: true } }, [Role.member, Role.leader]),
    ...inTrees(`${problem}/handle`, { ...handle, settings: { kind } }, [Role.district]),
    ...inTrees(`vpageB/check/${kind}Rectification`, {
      title: acceptanceTitles[kind as Rectified] ?? '详情',
      screen: acceptance,
      settings: { kind, decides: true },
    }),
    ...inTrees(`vpageB/myCreation/${kind}/detail`, { title: '详情', screen: acceptance, settings: { kind } }),
  ]
}

/**
 * The choice of people does not depend on the kind, so it is registered once, outside `ofKind`.
 */
export const pages: PageRecord[] = [
  ...inTrees('vpageA/selectPersonnel/selectPersonnel', {
    title: '人员选择',
    screen: () => import('./PersonnelChooser.vue'),
  }),
  ...Object.entries(names).flatMap(ofKind),
]
