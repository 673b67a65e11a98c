/** One figure and what it must stay below (or above, for a rate). */
export interface Figure {
  name: string
  value: number
  unit: string
  most?: number
  least?: number
}

export const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!

export const holds = ({ value, most = Infinity, least = -Infinity }: Figure) => value <= most && value >= least
