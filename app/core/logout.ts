import { ask } from '../platform/feedback'
import { storage } from '../platform/storage'
import { $api } from './api'
import { endSession } from './session'

export async function toLoginOut(): Promise<void> {
  if (!(await ask('您确定要退出登录吗？', { title: '登出确认' }))) return
  storage.set('endedToken', storage.get('token'))
  endSession()
  void tellLogout()
}

/** Nobody waits for signal to log out: until the server has heard of it, each start of the app tells it again. */
export async function tellLogout(): Promise<void> {
  const token = storage.get('endedToken')
  if (!token) return
  const reply = await $api.payload('/logout', {}, { header: { token } }).catch(() => undefined)
  if (reply?.code === 0 && token === storage.get('endedToken')) storage.remove('endedToken')
}
