/*
 * Builds the table of pages for issues: the safety overview, the choice of a plan, three pages for
 * each kind in each role's tree, and the pages for putting issues right. Kinds share the same
 * screens, which learn from `settings.kind` what they are to show.
 */
import { Role } from '../../../contract/core/roles'
import { issueKinds, registers, type IssueKey } from '../../../contract/issues/kinds'
import type { PageRecord } from '../../platform/pages'
import { inTrees, routeFor } from '../../platform/tree'
import { pages as rectification } from './rectification/pages'

/**
 * Each entry is a function, so a screen's code is loaded only when its page is needed.
 */
const screens = {
  report: () => import('./ReportForm.vue'),
  records: () => import('./Records.vue'),
  details: () => import('./Details.vue'),
}
/** Members keep no registers: they see how these look. */
const samples = {
  report: () => import('./samples/SampleReport.vue'),
  records: () => import('./samples/SampleRecords.vue'),
  details: () => import('./samples/SampleDetails.vue'),
}

/** Lists that a tree calls otherwise. */
const listTitles: Partial<Record<IssueKey, Partial<Record<Role, string>>>> = {
  hidden: { [Role.district]: '隐患登记记录' },
  else: { [Role.leader]: '其它历史记录' },
  three: { [Role.member]: '三违登记历史记录', [Role.district]: '三违登记记录' },
}

/**
 * Gives the report, the list and the details for each role. The folder's name is used twice in the
 * report's path: a folder `quality` leads to `vpageA/quality/quality`, which `routeFor` places in
 * the role's tree.
 */
const ofKind = (kind: IssueKey): PageRecord[] =>
  Object.values(Role).flatMap(role => {
    const { folder, details, listTitle } = issueKinds[kind]
    const at = (page: string) => routeFor(role, `vpageA/${folder}/${page}`)
    const isMember = role === Role.member
    // Both conditions must hold. A member gets samples for accidents and violations, but the real
    // screens for quality issues, which are not in `registers`.
    const { report, records, details: record } = isMember && kind in registers ? samples : screens
    return [
      {
        path: at(folder),
        title: '',
        ownBar: true,
        ...(!isMember && { shrinks: true }),
        screen: report,
        settings: { kind },
      },
      { path: at('record'), title: listTitles[kind]?.[role] ?? listTitle, screen: records, settings: { kind } },
      { path: at(details), title: '详情', screen: record, settings: { kind } },
    ]
  })

export const pages: PageRecord[] = [
  ...inTrees('vpageA/secondaryPage/siteSafety/index', { title: '现场安全', screen: () => import('./SiteSafety.vue') }),
  ...inTrees('vpageA/affiliatedPlan/affiliatedPlan', {
    title: '所属计划',
    pullDown: true,
    screen: () => import('./AffiliatedPlan.vue'),
  }),
  ...(Object.keys(issueKinds) as IssueKey[]).flatMap(ofKind),
  ...rectification,
]
