const digits = '零一二三四五六七八九'

/** A whole number from 1 to 99 as it is written in headings: 十, 十二, 二十. */
export function convertNumberToChinese(value: number): string {
  const [tens, ones] = [Math.floor(value / 10), value % 10]
  const end = ones ? digits.charAt(ones) : ''
  return tens ? `${tens > 1 ? digits.charAt(tens) : ''}十${end}` : end
}
