import { PHONE } from '../../../contract/account/rules'
import { error } from '../../platform/feedback'

/** White space is dropped as it is typed. */
export const withoutSpaces = (text: string) => text.replace(/\s/g, '')

/** Warns when the field is left, and blocks nothing. */
export const warnOfPhone = (phone: string) => PHONE.test(phone) || error('请输入正确的手机号')
