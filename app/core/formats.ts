type Numeric = number | string | null | undefined

/** Nothing, an empty text or list, 0 or false. */
export const isEmpty = (value: unknown) => !value || (Array.isArray(value) && !value.length)

/** Nothing to read, unlike 0. */
export const isBlank = (value: unknown) => !String(value ?? '').trim()

/** A number behind what it counts, once it is known. */
export const counted = (number?: number) => (number === undefined ? '' : `(${number})`)

/** A positive number without leading or trailing zeros. */
export const sDigit = (text: string) => /^([1-9]\d*)(\.\d*[1-9])?$/.test(text)

/** What a description may consist of: Chinese, letters, digits and common marks, in one piece. */
export const described = (text: string) =>
  text.replace(/[^\u4E00-\u9FA5\da-zA-Z!$%&()*+,./:;<=>?[\]{|}，。；：（）《》？！…—]/g, '')

/** The addresses of a record's pictures, for the previewer. */
export const toShowImages = (files: readonly { filePath: string }[]) => files.map(file => file.filePath)

const units = [
  ['秒', 60],
  ['分钟', 60],
  ['小时', 24],
  ['天', Infinity],
] as const

/** A duration in words. A unit is carried above its limit, not at it: 60 minutes stay 60分钟. */
export function gradientMinuteFormat(minutes: Numeric): string {
  const given = Number(minutes ?? 0)
  if (given === 0) return '0秒'
  let rest = Math.trunc(given * 60)
  let text = ''
  for (const [unit, limit] of units) {
    const amount = rest > limit ? rest % limit : rest
    if (amount) text = amount + unit + text
    if (rest <= limit) break
    rest = Math.trunc(rest / limit)
  }
  return text
}

/**
 * Writes a number by a pattern such as '#,###.00': `#` is a digit if there is one, `0` a digit in any
 * case, a comma groups the digits before it by threes. Decimals beyond the pattern are cut, not rounded.
 */
export function fmt(value: Numeric, pattern: string): string {
  const number = value === null ? 0 : Number(value)
  if (!Number.isFinite(number)) return ''
  // Rounded to seven decimals first, halves up: 114.99999999999999 must not be cut to 114.99.
  const [whole = '', decimals = ''] = (Math.abs(number) + 1e-8).toFixed(7).split('.')
  const [wholePattern = '', decimalPattern = ''] = pattern.split('.')
  const fraction = fractionOf(decimals, decimalPattern)
  return (number < 0 ? '-' : '') + groupsOf(whole, wholePattern) + (fraction && `.${fraction}`)
}

export const toFmtMoney = (value: Numeric) => fmt(value, '#,###.00')

const place = (sign: string, digit: string | undefined) => digit ?? (sign === '0' ? '0' : '')

function fractionOf(decimals: string, pattern: string): string {
  const digits = [...decimals.replace(/0+$/, '')]
  return pattern.replace(/[^#0]/g, '').replace(/./g, sign => place(sign, digits.shift()))
}

function groupsOf(whole: string, pattern: string): string {
  const digits = [...whole]
  let text = ''
  for (const sign of [...pattern.replace(/[^#0,]/g, '')].reverse()) {
    text = (sign === ',' ? sign : place(sign, digits.pop())) + text
  }
  while (digits.length) {
    text = digits.pop() + text
    if (pattern.includes(',') && (whole.length - digits.length) % 3 === 0) text = `,${text}`
  }
  return text.replace(/^,+/, '')
}
