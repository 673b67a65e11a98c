export const PHONE = /^1[3-9]\d{9}$/
export const PASSWORD = /^(?=.*\d)(?=.*[a-z])(?=.*[A-Z]).{8,15}$/
export const PASSWORD_RULE = '密码必须包含大小写字母和数字的组合且长度在8到15位'

/** How the push address of a phone without a push service begins. */
export const BROWSER = 'web-'
