const MOST = 9_999_999_999.99

const isGiven = (value: unknown) => String(value ?? '') !== ''
const isExact = (value: unknown) => /^(0|[1-9]\d*)(\.\d{1,2})?$/.test(String(Number(value)))

/** What is asked of a figure that has hundredths: its range, and no finer parts. */
export const amountRules = (name: string, most = MOST) => [
  (value: unknown) => isGiven(value) && !(Number(value) >= 0.01 && Number(value) <= most) && `${name}必须为0.01~${most}`,
  (value: unknown) => isGiven(value) && !isExact(value) && `${name}最多两位小数`,
]

/** The same for a figure that has to be there. */
export const requiredAmount = (name: string, most = MOST) => [`${name}必须为0.01~${most}`, ...amountRules(name, most)]
