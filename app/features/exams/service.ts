import { readDate } from '../../core/dates'
import { fdatetime } from '../../core/filters'

/** When an exam at a fixed time begins, as long as that lies ahead. */
export function beginOf({ fixedTimeStart }: { fixedTimeStart?: string | null }): string | undefined {
  const begin = readDate(fixedTimeStart)
  return begin && begin.getTime() >= Date.now() ? fdatetime(begin) : undefined
}
