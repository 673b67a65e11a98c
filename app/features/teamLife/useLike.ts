import type { Envelope } from '../../../contract/core/endpoint'
import { useSend } from '../../core/useSend'
import { success } from '../../platform/feedback'

interface Likeable {
  id: string
  liked: boolean
  likeNum: number
}

/** Gives a like or takes it back, and shows it on the row at once. */
export function useLike<Row extends Likeable>(
  request: (query: { id: string }) => Promise<Envelope<unknown>>,
  list: () => { rows: Row[] },
) {
  return useSend()(({ id }: Row) => request({ id }), {
    then({ id, liked }) {
      const isLiked = !liked
      success(isLiked ? '点赞成功' : '取消点赞')
      list().rows = list().rows.map(row =>
        row.id === id ? { ...row, liked: isLiked, likeNum: row.likeNum + (isLiked ? 1 : -1) } : row,
      )
    },
  })
}
