import { trees, type Role } from '../../contract/core/roles'
import { relaunch } from '../platform/navigator'
import { stack } from '../platform/stack'
import { storage } from '../platform/storage'

export const LOGIN_PAGE = '/pages/info/loginform'

const SESSION_KEYS = [
  'LOGIN_USER',
  'token',
  'userName',
  'orgName',
  'orgIDs',
  'orgIdList',
  'userId',
  'companyId',
  'ptoken',
] as const

export const getOrgId = () => storage.get('orgIDs')
export const getOrgName = () => storage.get('orgName')
export const getUserId = () => storage.get('userId')
export const getUserName = () => storage.get('userName')

/** A session without a user or a role can open nothing, so it is none. */
export const isLogin = () => storage.get('LOGIN_USER') === true && !!getUserId() && !!treeOfUser()

const treeOfUser = () => trees[storage.get('authType') as Role]

/** The home page of the user's role, or the way to one. */
export function roleHome(): string {
  const tree = treeOfUser()
  return isLogin() && tree ? `${tree.root}/vpage/index/index` : LOGIN_PAGE
}

export function toLogin(): void {
  if (!isLogin() && stack.at(-1)?.page.path !== LOGIN_PAGE) relaunch(LOGIN_PAGE)
}

export function endSession(): void {
  storage.remove(...SESSION_KEYS)
  relaunch(LOGIN_PAGE)
}
