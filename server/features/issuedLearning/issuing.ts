/*
 * Records an order to learn something and tells the receivers. An order becomes one distribution
 * for each item and one receipt for each pair of item and receiver, followed by a single message
 * for the whole order. `issueLearning` does not check who the receivers are; `receiversAmong` does
 * that for people whom a user has chosen.
 */
import type { ItemKind } from '../../../contract/issuedLearning/kinds'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { idAt } from '../../core/demo'
import { newId } from '../../core/ids'
import { refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { mustBelong, scopeOf } from '../directory/service'
import { courses } from '../learning/tables'
import { libraryItems } from '../library/tables'
import { sendMessage } from '../messages/service'
import { partsNow } from './standings'
import { distributions, distributionUsers } from './tables'

interface Order {
  items: { id: string; kind: ItemKind }[]
  userIds: string[]
  /** The last second; empty without a deadline. */
  endTime: string
  /**
   * In seconds. Missing or 0 counts as 60 when somebody signs.
   */
  minDuration?: number
  /** Items that are issued together have a name, and one `packageId`. */
  title?: string
}

/** Puts on record what is to be learned by whom, and tells them. */
export function issueLearning(
  { items, userIds, endTime, minDuration, title = '' }: Order,
  { id: issuedBy, orgId }: Pick<Me, 'id' | 'orgId'>,
  past?: string,
): void {
  const parts = partsNow(items.map(({ id }) => id))
  // One item without a published part refuses the whole order, before anything is written.
  if (!items.every(({ id }) => parts(id).length)) refuse('该内容不存在或已下架')
  const createdTime = past ?? now()
  const nextId = () => (past ? idAt(past) : newId())
  // Without a title this stays an empty string, which marks an item issued on its own.
  const packageId = title && nextId()
  // Somebody chosen twice still gets one receipt for each item. The list must not be empty, since
  // Drizzle refuses an insert without rows.
  const receivers = [...new Set(userIds)]
  for (const { id: itemId, kind } of items) {
    const id = nextId()
    db.insert(distributions)
      .values({ id, kind, itemId, packageId, title, endTime, minDuration, issuedBy, orgId, createdTime })
      .run()
    db.insert(distributionUsers)
      .values(receivers.map(userId => ({ distributionId: id, userId })))
      .run()
  }
  // The message names the first item only, so an order needs at least one.
  const [{ id, kind }] = items as [Order['items'][0]]
  const { name } = findRow(kind === 'course' ? courses : libraryItems, id)!
  // Three items read as the first name followed by `等3项`. Without a deadline the second part is an
  // empty string and is filtered out below.
  const words = [
    `您有新的必学内容《${name}》${items.length > 1 ? `等${items.length}项` : ''}`,
    endTime && `请在${endTime.slice(0, 10)}前完成`,
    kind === 'course' ? '可从待办的“业务待办”进入学习' : '可从个人中心的“我的学习”进入学习',
  ]
  const context = `${words.filter(Boolean).join('，')}。`
  // Whoever issues to himself gets the receipt but no message.
  const receiveIds = receivers.filter(id => id !== issuedBy)
  sendMessage({ type: MessageType.learning, title: '学习通知', context, receiveIds }, createdTime)
}

/** Those of the chosen people whom somebody may give something to learn: all of his own unit. */
export function receiversAmong(userIds: string[], { orgId }: Me): string[] {
  if (!userIds.length) refuse('请选择下发成员！')
  mustBelong(userIds, scopeOf(orgId))
  return userIds
}
