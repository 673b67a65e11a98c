/** Who fitted the parts: somebody of the own unit, or people from outside, who have no account. */
export const personTypes = ['本单位人员', '外单位人员'] as const
export const [OWN_PERSON, OUTSIDER] = personTypes

/** Not 0, no sign, at most two decimals: what may be typed as a quantity or a price. */
const isDecimal = (text: string) => /^(0\.\d?[1-9]0*|[1-9]\d{0,9}|[1-9]\d{0,7}\.\d{1,2})$/.test(text)

/** What is wrong with a price as it was typed. Nothing, or any kind of zero, is no price and in order. */
export const faultOfPrice = (price: string) =>
  Number(price) === 0 || (isDecimal(price) && Number(price) <= 99_999_999.99) ? undefined : '单价是8位整数2位小数'

export function faultOfQuantity(quantity: string): string | undefined {
  if (!quantity) return '换件数量不能为空'
  if (Number(quantity) === 0) return '换件数量不能为0'
  return isDecimal(quantity) ? undefined : '换件数量是8位整数2位小数'
}
