const HOUR = 3_600_000
const moment = (time: string) => Date.parse(`${time.slice(0, 16).replace(' ', 'T')}Z`)

/** The hours between two times of the form yyyy-MM-dd HH:mm, to two decimals. */
export const overtimeHours = (begin: string, end: string): number =>
  Math.round(((moment(end) - moment(begin)) / HOUR) * 100) / 100

/** Why nobody can apply for so many hours. */
export const refusedHours = (hours: number): string | undefined =>
  hours < 1 ? '加班时长需大于等于 1 小时' : hours > 8 ? '加班时长不能超过 8 小时' : undefined
