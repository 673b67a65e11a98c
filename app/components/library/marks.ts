import { libraryKinds, type LibraryKind } from '../../../contract/library/kinds'
import { push } from '../../platform/navigator'

/** An icon or a word at the foot of an item, with its number. */
export interface Mark {
  label: string
  icon?: string
  num?: number
  isOn?: boolean
  act?: () => unknown
}

export const collectMark = (isOn: boolean, num?: number, act?: Mark['act']): Mark => ({
  label: '收藏',
  icon: isOn ? 'icon-sc-ac' : 'icon-sc',
  isOn,
  num,
  act,
})
export const commentMark = (num: number, act?: Mark['act']): Mark => ({ label: '评论', icon: 'icon-msg', num, act })
export const issueMark = (num: number | undefined, act: Mark['act']): Mark => ({
  label: '下发',
  icon: 'icon_xf',
  num,
  act,
})

/** Opens `page`, where an item is issued to people. */
export const toDelivery = (page: string, kind: LibraryKind, id: string) =>
  push(page, { id, type: libraryKinds[kind].issueType })
