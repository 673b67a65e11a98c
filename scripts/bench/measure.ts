import { get } from '../client'

/** One figure and what it must stay below (or above, for a rate). */
export interface Figure {
  name: string
  value: number
  unit: string
  most?: number
  least?: number
}

/** Figures, each as soon as it is there: one that cannot be measured costs none of those before. */
export type Figures = AsyncGenerator<Figure, void, undefined>

export const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!

/** How long an answer takes, in milliseconds. */
export async function timeOf(url: string, token: string, body?: object): Promise<number> {
  const start = performance.now()
  await get(url, token, body)
  return performance.now() - start
}

export const holds = ({ value, most = Infinity, least = -Infinity }: Figure) => value <= most && value >= least
