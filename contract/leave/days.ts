const DAY = 86_400_000

/** The days of a leave, the first and the last one counted. 0 when it ends before it begins. */
export const leaveDays = (first: string, last: string): number =>
  Math.max(0, Math.round((Date.parse(last) - Date.parse(first)) / DAY) + 1)
