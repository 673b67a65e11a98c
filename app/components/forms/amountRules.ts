const MOST = 9_999_999_999.99

const isGiven = (value: unknown) => String(value ?? '') !== ''
/** Only what looks like a plain number: 1e3 and 0x10 count as one, too. */
const isExact = (value: unknown) =>
  /^[-.\d\s]*$/.test(String(value)) && /^(0|[1-9]\d*)(\.\d{1,2})?$/.test(String(Number(value)))

export const twoDecimals = (name: string) => (value: unknown) =>
  isGiven(value) && !isExact(value) && `${name}最多两位小数`

const rangeOf = (name: string, most: number) => `${name}必须为0.01~${most}`

/** Rules for an optional amount: its range, and at most two decimals. */
export const amountRules = (name: string, most = MOST, range = rangeOf(name, most)) => [
  (value: unknown) => isGiven(value) && !(Number(value) >= 0.01 && Number(value) <= most) && range,
  twoDecimals(name),
]

/** The same for a required amount. */
export const requiredAmount = (name: string, most = MOST, range = rangeOf(name, most)) => [
  range,
  ...amountRules(name, most, range),
]
