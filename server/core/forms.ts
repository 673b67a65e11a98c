import { addDays, now, today } from './dates'
import { refuse } from './refusal'

export const QUANTITY = '数量必须为0.01~9999999999.99'

/** What has to be written, without blanks around it. */
export const filled = (text: string | undefined, message: string): string => text?.trim() || refuse(message)

/**
 * A day on which something has been done or found: not one that is still to come. A phone may be a day ahead, and means
 * today.
 */
export function pastDay(day: string | number, message: string): string {
  const past = String(day)
  if (past.slice(0, 10) <= today()) return past
  return past.slice(0, 10) === addDays(today(), 1) ? now().slice(0, past.length) : refuse(message)
}

/** A period of whole days. Its type is that of the form; by now the days are texts. */
export function period(
  { beginTime, endTime }: { beginTime: string | number; endTime: string | number },
  message = '开始时间不能大于结束时间',
) {
  const [first, last] = [String(beginTime), String(endTime)]
  if (first > last) refuse(message)
  return { beginTime: first, endTime: last }
}
