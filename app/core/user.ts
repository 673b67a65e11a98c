import { toast } from '../platform/feedback'
import { relaunch } from '../platform/navigator'
import { showAgain } from '../platform/shown'
import { ENTRY_PAGE, stack } from '../platform/stack'
import { storage } from '../platform/storage'
import { $api, type Answer } from './api'
import { isLogin, roleHome } from './session'

/** What the phone knows of whoever is logged in. */
export function keepUser({ sysUser, clientId }: Answer<'GET', '/getLoginUser'>): void {
  storage.set('userName', sysUser.name)
  storage.set('orgName', sysUser.orgName)
  storage.set('orgIDs', sysUser.orgId)
  storage.set('orgIdList', sysUser.orgIds)
  storage.set('userId', sysUser.id)
  storage.set('companyId', sysUser.companyId)
  storage.set('authType', clientId)
}

const known = () => JSON.stringify((['userName', 'orgName', 'orgIdList'] as const).map(storage.get))

/**
 * Team, role and name change while somebody is logged in. Only a new role opens another home: with anything else the
 * pages stay, and ask for what they show again.
 */
export async function followUser(): Promise<void> {
  if (document.hidden || !isLogin()) return
  const token = storage.get('token')
  const reply = await $api.get('/getLoginUser').catch(() => undefined)
  if (reply?.code !== 0 || token !== storage.get('token')) return
  const [home, before] = [roleHome(), known()]
  keepUser(reply.data)
  // The first page leads home by itself.
  if (stack.at(-1)?.page.path === ENTRY_PAGE) return
  if (home !== roleHome()) {
    relaunch(roleHome())
    toast('您的角色已变更')
  } else if (before !== known()) showAgain()
}
