/*
 * Lists the routes for logging in, for recovering a password and for changing one's own account.
 * Each record joins a path and a title to a screen that is imported only when it is asked for.
 * Records with a full path stand for themselves, while `inTrees` takes the end of a path and
 * yields records that are spread into the list. Where one screen serves several routes, `settings`
 * tells it which of them it is.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * Used by the record under `/pagesA`, which passes `hasName: false`, and by those for the two
 * roles named below, which pass no settings.
 */
const userInfo = () => import('./UserInfo.vue')
/**
 * Serves the entry to both changes; its texts and the way on come from `phone` or `password`.
 */
const changeEntry = () => import('./ChangeEntry.vue')

/**
 * `next` repeats the end of a path that is registered below, so both have to change together or
 * the button leads nowhere.
 */
const phone = { next: 'vpageD/phone/changePhoneDetail', button: '更换手机号', text: '您当前绑定手机号码：' }
const password = { next: 'vpageD/password/changePasswordDetail', button: '立即修改', text: '修改您当前登录密码' }

export const pages: PageRecord[] = [
  { path: '/pages/info/msglogin', title: '手机号登录', ownBar: true, screen: () => import('./SmsLogin.vue') },
  { path: '/pages/info/findpass', title: '找回密码', ownBar: true, screen: () => import('./FindPassword.vue') },
  { path: '/pages/info/loginform', title: '登录', ownBar: true, screen: () => import('./PasswordLogin.vue') },
  { path: '/pages/info/setpass', title: '设置新密码', ownBar: true, screen: () => import('./SetPassword.vue') },
  { path: '/pages/info/settings', title: '设置', screen: () => import('./Settings.vue') },

  ...inTrees('vpageD/phone/changePhone', { title: '更换绑定手机号码', screen: changeEntry, settings: phone }),
  ...inTrees('vpageD/phone/changePhoneDetail', {
    title: '更换绑定手机号码',
    screen: () => import('./ChangePhone.vue'),
  }),

  ...inTrees('vpageD/password/changePassword', { title: '修改登录密码', screen: changeEntry, settings: password }),
  ...inTrees('vpageD/password/changePasswordDetail', {
    title: '设置登录密码',
    screen: () => import('./ChangePassword.vue'),
  }),
  ...inTrees('vpageD/password/forgetPassword', { title: '忘记密码', screen: () => import('./ResetPassword.vue') }),

  { path: '/pagesA/vpageD/info/userInfo', title: '个人信息', screen: userInfo, settings: { hasName: false } },
  ...inTrees('vpageD/info/userInfo', { title: '个人信息', screen: userInfo }, [Role.leader, Role.district]),

  ...inTrees('vpageD/signature/personalSignature', {
    title: '个性签名',
    button: { text: '完成' },
    screen: () => import('./Signature.vue'),
  }),
]
