import { trees } from '../../../../contract/core/roles'
import type { Rectified } from '../../../../contract/issues/kinds'
import type { PageRecord } from '../../../platform/pages'

const chooser = () => import('./PersonnelChooser.vue')
const assignment = () => import('./Assignment.vue')
const allocation = () => import('./Allocation.vue')
const processing = () => import('./Processing.vue')
const result = () => import('./Result.vue')
const acceptance = () => import('./Acceptance.vue')

const names: Record<Rectified, string> = { hidden: '隐患', quality: '质量问题', standard: '标准化问题', else: '其它问题' }
/** The pages on which a result is accepted are called simply 详情 for the first two kinds. */
const acceptanceTitles: Partial<Record<Rectified, string>> = { standard: '标准化问题详情', else: '其它问题详情' }

const ofKind = ([kind, name]: [string, string]): PageRecord[] => Object.values(trees).flatMap(({ root, folder }) => {
  const [pages, problem] = [`${root}/${folder}B`, `${root}/${folder}B/task/${kind}Problem`]
  return [
    { path: `${problem}/${kind}Assign`, title: `${name}下发详情`, screen: assignment, settings: { kind } },
    { path: `${problem}/toAllocate`, title: `${name}下发`, screen: allocation, settings: { kind } },
    { path: `${problem}/${kind}Problem`, title: `${name}处理详情`, screen: processing, settings: { kind } },
    { path: `${problem}/handle`, title: `${name}处理`, screen: result, settings: { kind, hasPictures: root !== '/pagesB' } },
    { path: `${pages}/check/${kind}Rectification`, title: acceptanceTitles[kind as Rectified] ?? '详情', screen: acceptance, settings: { kind, decides: true } },
    { path: `${pages}/myCreation/${kind}/detail`, title: '详情', screen: acceptance, settings: { kind } },
  ]
})

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/selectPersonnel/selectPersonnel', title: '人员选择', screen: chooser },
  { path: '/pagesC/vpagesA/selectPersonnel/selectPersonnel', title: '人员选择', screen: chooser },
  { path: '/pagesB/vpageA/selectPersonnel/selectPersonnel', title: '人员选择', screen: chooser },
  ...Object.entries(names).flatMap(ofKind),
]
