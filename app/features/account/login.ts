import type { Envelope } from '../../../contract/core/endpoint'
import { $api, type Answer } from '../../core/api'
import { deliver } from '../../core/outbox'
import { keepPush } from '../../core/push'
import { roleHome } from '../../core/session'
import { keepUser } from '../../core/user'
import { error, success } from '../../platform/feedback'
import { relaunch } from '../../platform/navigator'
import { storage } from '../../platform/storage'

/** Opens the session that the server granted; without the user behind it there is none. */
export async function enter({ code, data }: Envelope<{ access_token: string }>): Promise<boolean> {
  if (code !== 0) return false
  storage.set('token', data.access_token)
  // That of the drive came with the last session.
  storage.remove('ptoken')
  const user = await whoIsIt()
  if (user?.code !== 0) {
    storage.remove('token')
    return false
  }

  if (user.data.sysUser.id !== storage.get('userId')) {
    storage.forgetPerson()
    storage.set('token', data.access_token)
  }
  storage.set('LOGIN_USER', true)
  keepUser(user.data)
  success('登录成功')
  return true
}

/** The code from the message is spent by now: a lost answer must not cost the login. */
async function whoIsIt(tries = 3): Promise<Envelope<Answer<'GET', '/getLoginUser'>> | void> {
  try {
    return await $api.get('/getLoginUser')
  } catch (reason) {
    if (tries === 1) return error(reason)
    await new Promise(resolve => setTimeout(resolve, 1000))
    return whoIsIt(tries - 1)
  }
}

/** None of the pages that led here is left beneath the home page. */
export function openHome(): void {
  relaunch(roleHome())
  void deliver()
  void keepPush()
}

export async function rememberUser(): Promise<void> {
  try {
    const { code, data } = await $api.get('/User/findById', { id: storage.get('userId') })
    if (code !== 0) return
    if (data.avatar) storage.set('userLogo', data.avatar)
    storage.set('jobNum', data.jobNumber)
    storage.set('signature', data.signature)
  } catch (reason) {
    error(reason)
  }
}
