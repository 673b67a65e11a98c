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

/** The same for what was put right: not before it was found either. A phone may be a day behind, and means that day. */
export function dayOfRepair(day: string | number, found: string, messages: { early: string; late: string }): string {
  const past = pastDay(day, messages.late)
  const first = found.slice(0, 10)
  if (past.slice(0, 10) >= first) return past
  return past.slice(0, 10) === addDays(first, -1) ? found.slice(0, past.length) : refuse(messages.early)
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
