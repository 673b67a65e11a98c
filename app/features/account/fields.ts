import { PHONE } from '../../../contract/account/rules'

/** White space is dropped as it is typed. */
export const withoutSpaces = (text: string) => text.replace(/\s/g, '')

/**
 * A number that comes in groups or with the code of the country fits, too. One more digit does not push the last one
 * out of a full number.
 */
export const asPhone = (before: string) => (typed: string) => {
  const digits = typed.replace(/[^\w+]/g, '').replace(/^(\+|00)86|^86(?=1\d{10})/, '')
  return before.length === 11 && digits.length === 12 ? before : digits.slice(0, 11)
}

/** A phone number or a job number, which is left as it is but for blanks. */
export const asAccount = (before: string) => (typed: string) => {
  const phone = asPhone(before)(typed)
  return PHONE.test(phone) ? phone : withoutSpaces(typed).slice(0, typed.startsWith('+') ? 14 : 11)
}

/** A code is pasted with blanks, too, and cut only without them. */
export const asCode = (typed: string) => withoutSpaces(typed).slice(0, 6)
