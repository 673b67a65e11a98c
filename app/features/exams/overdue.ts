import { readDate } from '../../core/dates'
import { fdate } from '../../core/filters'

/** The last day counts to its end. */
export const isOverdue = ({ validityTimeEnd }: { validityTimeEnd: string }) =>
  !((readDate(`${fdate(validityTimeEnd)} 23:59:59`)?.getTime() ?? 0) > Date.now())
