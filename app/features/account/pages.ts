import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pages/info/msglogin', title: '手机号登录', ownBar: true },
  { path: '/pages/info/findpass', title: '找回密码', ownBar: true },
  { path: '/pages/info/loginform', title: '登录', ownBar: true },
  { path: '/pages/info/setpass', title: '设置新密码', ownBar: true },
  { path: '/pages/info/settings', title: '设置' },

  { path: '/pagesA/vpageD/phone/changePhone', title: '更换绑定手机号码' },
  { path: '/pagesC/vpagesD/phone/changePhone', title: '更换绑定手机号码' },
  { path: '/pagesB/vpageD/phone/changePhone', title: '更换绑定手机号码' },
  { path: '/pagesA/vpageD/phone/changePhoneDetail', title: '更换绑定手机号码' },
  { path: '/pagesC/vpagesD/phone/changePhoneDetail', title: '更换绑定手机号码' },
  { path: '/pagesB/vpageD/phone/changePhoneDetail', title: '更换绑定手机号码' },

  { path: '/pagesA/vpageD/password/changePassword', title: '修改登录密码' },
  { path: '/pagesC/vpagesD/password/changePassword', title: '修改登录密码' },
  { path: '/pagesB/vpageD/password/changePassword', title: '修改登录密码' },
  { path: '/pagesA/vpageD/password/changePasswordDetail', title: '设置登录密码' },
  { path: '/pagesC/vpagesD/password/changePasswordDetail', title: '设置登录密码' },
  { path: '/pagesB/vpageD/password/changePasswordDetail', title: '设置登录密码' },
  { path: '/pagesA/vpageD/password/forgetPassword', title: '忘记密码' },
  { path: '/pagesC/vpagesD/password/forgetPassword', title: '忘记密码' },
  { path: '/pagesB/vpageD/password/forgetPassword', title: '忘记密码' },

  { path: '/pagesA/vpageD/info/userInfo', title: '个人信息' },
  { path: '/pagesC/vpagesD/info/userInfo', title: '个人信息' },
  { path: '/pagesB/vpageD/info/userInfo', title: '个人信息' },

  { path: '/pagesA/vpageD/signature/personalSignature', title: '个性签名', button: { text: '完成', color: '#303133' } },
  { path: '/pagesC/vpagesD/signature/personalSignature', title: '个性签名', button: { text: '完成', color: '#303133' } },
  { path: '/pagesB/vpageD/signature/personalSignature', title: '个性签名', button: { text: '完成', color: '#303133' } },
]
