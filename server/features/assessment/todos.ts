import { addDays, monthOf, today } from '../../core/dates'
import { firstAssessedDay, progressByDay } from './days'
import { monthOfDay, progressByMonth } from './months'

/** When a month can be confirmed. */
const endOf = (month: string) => `${addDays(monthOf(month).last, 1)} 00:00:00`

/**
 * Assessments are not stored. There is one for each day on which the team had tasks, as long as it can be assessed, and
 * one for each month with scores: it waits until it has been confirmed. That locks its days, so those that are still open
 * come up again with it, and before it: lists that sort by time leave what has the same time in this order.
 */
export function assessmentsOf(orgId: string) {
  const thisMonth = monthOfDay(today())
  const days = [...progressByDay([orgId], firstAssessedDay(), today())].map(([assessDate, progress]) => ({
    ...progress,
    title: '每日考核',
    taskType: 0,
    assessDate,
    createdTime: progress.open && assessDate < thisMonth ? endOf(monthOfDay(assessDate)) : `${assessDate} 00:00:00`,
  }))
  const months = [...progressByMonth([orgId])].map(([month, progress]) => ({
    ...progress,
    title: '每月考核',
    taskType: 1,
    assessDate: monthOf(month).first,
    createdTime: endOf(month),
  }))
  return [...days, ...months]
    .filter(({ assessed, open }) => assessed || open)
    .map(({ assessed, open, ...rest }) => ({
      ...rest,
      id: `assess-${orgId}-${rest.taskType}-${rest.assessDate}`,
      status: Number(open === 0),
      assessNum: assessed,
      unAssessNum: open,
    }))
    .sort(
      (a, b) =>
        b.createdTime.localeCompare(a.createdTime) ||
        a.taskType - b.taskType ||
        b.assessDate.localeCompare(a.assessDate),
    )
}
