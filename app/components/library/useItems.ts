import { CourseType, FileType } from '../../../contract/learning/types'
import type { LibraryKind } from '../../../contract/library/kinds'
import { push } from '../../platform/navigator'
import { usePage } from '../../platform/page'
import { folders, type Mode } from './folders'

/** What tells the page of an item: cases by `caseForm`, expertise by `fileType` and `type`. */
export interface Placed {
  id: string
  type?: number
  fileType?: number
  caseForm?: number
  distributionId?: string
  distributionResourceId?: string
}

const pageOf = (kind: LibraryKind, { type, fileType, caseForm }: Placed) =>
  kind === 'expertise'
    ? `expertise/${fileType === FileType.video ? 'video' : 'article'}${type === CourseType.series ? 'ClassList' : 'Detail'}`
    : kind === 'accidentCases'
      ? `accidentCases/${caseForm === 1 ? 'video' : 'article'}Detail`
      : `${kind}/detail`

/** Opens items in the tree of this page, or in that of another role. */
export function useItems(mode: Mode, inTree = usePage().inTree) {
  return (kind: LibraryKind, item: Placed) =>
    push(inTree(`${folders[mode]}/${pageOf(kind, item)}`), {
      id: item.id,
      distributionId: item.distributionId,
      ...(kind === 'skillDisclose' && { distributionResourceId: item.distributionResourceId }),
    })
}
