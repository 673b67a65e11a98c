import { Type } from '@sinclair/typebox'

const [first, last] = [1900, 2199]

/** The years that a date can have. Any other is a slip of the finger. */
export const Year = Type.Integer({ minimum: first, maximum: last })
export const isYear = (year: number) => year >= first && year <= last
