import { setBadge } from '../platform/badge'
import { error } from '../platform/feedback'
import { $api } from './api'
import { getUserId, isLogin } from './session'

/**
 * The number on the app's icon, as the app comes to the foreground. None leaves it as it was: the messages page clears
 * it.
 */
export async function showUnread(): Promise<void> {
  if (document.hidden || !isLogin()) return
  const reply = await $api.get('/StationMessage/queryCount', { receiveId: getUserId(), isRead: 0 }).catch(error)
  if (reply?.code === 0 && reply.data) setBadge(reply.data)
}
