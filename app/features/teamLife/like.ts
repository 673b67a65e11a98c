/*
 * Turns a like on or off with one function: the state that likesOf reports is reversed and sent
 * with the row's id. Success is announced only if turnMark confirms it, and the caller learns the
 * result.
 */
import type { Envelope } from '../../../contract/core/endpoint'
import { markOf, turnMark } from '../../core/marks'
import { success } from '../../platform/feedback'

export interface Likeable {
  id: string
  liked: boolean
  likeNum: number
}

export const likesOf = (row: Likeable) => markOf(row.id, row, row.liked, row.likeNum)

/** Gives a like or takes it back. */
export async function like(
  row: Likeable,
  send: (query: { id: string; isOn: boolean }) => Promise<Envelope<unknown>>,
  done?: string,
): Promise<boolean> {
  const isLiked = !likesOf(row).isOn
  const isDone = await turnMark(row.id, isLiked, wanted => send({ id: row.id, ...wanted }))
  if (isDone) success(done ?? (isLiked ? '点赞成功' : '取消点赞'))
  return isDone
}
