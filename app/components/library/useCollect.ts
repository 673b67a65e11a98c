import { libraryKinds, type LibraryKind } from '../../../contract/library/kinds'
import type { LibraryRow } from '../../../contract/library/records'
import { $api } from '../../core/api'
import { once } from '../../core/guards'
import { error, success } from '../../platform/feedback'

/** Puts the item of a row into the user's collection, or takes it out again. The number follows the answer. */
export const useCollect = (kind: LibraryKind) =>
  once(async (row: Pick<LibraryRow, 'id' | 'collect' | 'collectNum'>) => {
    const reply = await $api.act(`/${libraryKinds[kind].family}/collect`, { id: row.id }).catch(error)
    if (reply?.code !== 0) return
    row.collectNum = Number(row.collectNum) + (reply.data ? 1 : -1)
    row.collect = !row.collect
    success(reply.data ? '收藏成功' : '取消收藏')
  })
