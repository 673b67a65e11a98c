import type { PageRecord } from '../../platform/pages'

const userInfo = () => import('./UserInfo.vue')
const signature = () => import('./Signature.vue')
const changeEntry = () => import('./ChangeEntry.vue')
const changePhone = () => import('./ChangePhone.vue')
const changePassword = () => import('./ChangePassword.vue')
const resetPassword = () => import('./ResetPassword.vue')

const phone = { next: 'vpageD/phone/changePhoneDetail', button: '更换手机号', text: '您当前绑定手机号码：' }
const password = { next: 'vpageD/password/changePasswordDetail', button: '立即修改', text: '修改您当前登录密码' }

export const pages: PageRecord[] = [
  { path: '/pages/info/msglogin', title: '手机号登录', ownBar: true, screen: () => import('./SmsLogin.vue') },
  { path: '/pages/info/findpass', title: '找回密码', ownBar: true, screen: () => import('./FindPassword.vue') },
  { path: '/pages/info/loginform', title: '登录', ownBar: true, screen: () => import('./PasswordLogin.vue') },
  { path: '/pages/info/setpass', title: '设置新密码', ownBar: true, screen: () => import('./SetPassword.vue') },
  { path: '/pages/info/settings', title: '设置', screen: () => import('./Settings.vue') },

  { path: '/pagesA/vpageD/phone/changePhone', title: '更换绑定手机号码', screen: changeEntry, settings: phone },
  { path: '/pagesC/vpagesD/phone/changePhone', title: '更换绑定手机号码', screen: changeEntry, settings: phone },
  { path: '/pagesB/vpageD/phone/changePhone', title: '更换绑定手机号码', screen: changeEntry, settings: phone },
  { path: '/pagesA/vpageD/phone/changePhoneDetail', title: '更换绑定手机号码', screen: changePhone },
  { path: '/pagesC/vpagesD/phone/changePhoneDetail', title: '更换绑定手机号码', screen: changePhone },
  { path: '/pagesB/vpageD/phone/changePhoneDetail', title: '更换绑定手机号码', screen: changePhone },

  { path: '/pagesA/vpageD/password/changePassword', title: '修改登录密码', screen: changeEntry, settings: password },
  { path: '/pagesC/vpagesD/password/changePassword', title: '修改登录密码', screen: changeEntry, settings: password },
  { path: '/pagesB/vpageD/password/changePassword', title: '修改登录密码', screen: changeEntry, settings: password },
  { path: '/pagesA/vpageD/password/changePasswordDetail', title: '设置登录密码', screen: changePassword },
  { path: '/pagesC/vpagesD/password/changePasswordDetail', title: '设置登录密码', screen: changePassword },
  { path: '/pagesB/vpageD/password/changePasswordDetail', title: '设置登录密码', screen: changePassword },
  { path: '/pagesA/vpageD/password/forgetPassword', title: '忘记密码', screen: resetPassword },
  { path: '/pagesC/vpagesD/password/forgetPassword', title: '忘记密码', screen: resetPassword },
  { path: '/pagesB/vpageD/password/forgetPassword', title: '忘记密码', screen: resetPassword },

  { path: '/pagesA/vpageD/info/userInfo', title: '个人信息', screen: userInfo, settings: { hasName: false } },
  { path: '/pagesC/vpagesD/info/userInfo', title: '个人信息', screen: userInfo },
  { path: '/pagesB/vpageD/info/userInfo', title: '个人信息', screen: userInfo },

  { path: '/pagesA/vpageD/signature/personalSignature', title: '个性签名', button: { text: '完成', color: '#303133' }, screen: signature },
  { path: '/pagesC/vpagesD/signature/personalSignature', title: '个性签名', button: { text: '完成', color: '#303133' }, screen: signature },
  { path: '/pagesB/vpageD/signature/personalSignature', title: '个性签名', button: { text: '完成', color: '#303133' }, screen: signature },
]
