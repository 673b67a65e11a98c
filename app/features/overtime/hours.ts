import { readDate } from '../../core/dates'

/** From one time to the other, with two decimals; none when they stand the wrong way round. */
export function hoursOf(begin: string, end: string): number {
  const [from, to] = [readDate(begin), readDate(end)]
  return from && to ? Math.max(0, Math.round((to.getTime() - from.getTime()) / 36_000) / 100) : 0
}

export function faultOf(begin: string, end: string): string | undefined {
  if (!begin || !end) return
  if (end <= begin) return '结束时间不能小于等于开始时间'
  const hours = hoursOf(begin, end)
  if (hours < 1) return '加班时长需大于等于 1 小时'
  if (hours > 8) return '加班时长不能超过 8 小时'
}
