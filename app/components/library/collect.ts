/*
 * Says whether a library item is in the user's collection and how many keep it, and changes that
 * on the server. Both go through the marks by the item's id, so a change shows wherever that item
 * is drawn.
 */
import { libraryKinds, type LibraryKind } from '../../../contract/library/kinds'
import type { LibraryRow } from '../../../contract/library/records'
import { $api } from '../../core/api'
import { markOf, turnMark } from '../../core/marks'
import { success } from '../../platform/feedback'

type Row = Pick<LibraryRow, 'id' | 'collect' | 'collectNum'>

export const collectedOf = (row: Row) => markOf(row.id, row, row.collect, Number(row.collectNum))

/** Puts an item into the user's collection, or takes it out again. */
export async function collect(kind: LibraryKind, row: Row, isWanted = !collectedOf(row).isOn): Promise<boolean> {
  const isDone = await turnMark(row.id, isWanted, wanted =>
    $api.act(`/${libraryKinds[kind].family}/collect`, { id: row.id, ...wanted }),
  )
  // Success is told only when the change was made. The result lets a list decide whether to drop
  // the item.
  if (isDone) success(isWanted ? '收藏成功' : '取消收藏')
  return isDone
}
