/**
 * Quantities, weights, prices and hours have two decimals. They are kept as whole hundredths
 * wherever they are added or compared, so that 0.1 + 0.2 is 0.3.
 */
export function hundredths(value: number | string | null | undefined): number {
  const number = Number(value ?? 0)
  return Number.isFinite(number) ? Math.round(number * 100) : 0
}

export const fromHundredths = (value: number) => value / 100

export const sum = (values: Iterable<number | string | null | undefined>) => {
  let total = 0
  for (const value of values) total += hundredths(value)
  return fromHundredths(total)
}

export const minus = (from: number | string, ...values: (number | string | null | undefined)[]) =>
  fromHundredths(hundredths(from) - hundredths(sum(values)))

/** Whether so much can be done or used, however it was typed: at least 0.01 and at most ten whole digits. */
export const isQuantity = (value: number | string | null | undefined) =>
  hundredths(value) >= 1 && hundredths(value) <= 999_999_999_999

/** What a quantity costs, to the cent. */
export const costOf = (price: number | string, quantity: number | string) =>
  fromHundredths(Math.round((hundredths(price) * hundredths(quantity)) / 100))
