import { addDays, monthOf, today } from '../../core/dates'
import { progressByDay } from './days'
import { progressByMonth } from './months'

/** How many days back a day can be assessed. */
const DAYS = 34

/**
 * Assessments are not stored. There is one for each day on which the team had tasks, as long as it can be assessed, and
 * one for each month with scores: it waits until it has been confirmed.
 */
export function assessmentsOf(orgId: string) {
  const days = [...progressByDay([orgId], addDays(today(), 1 - DAYS), today())].map(([assessDate, progress]) => ({
    ...progress,
    title: '每日考核',
    taskType: 0,
    assessDate,
    createdTime: `${assessDate} 00:00:00`,
  }))
  const months = [...progressByMonth([orgId])].map(([month, progress]) => {
    const { first, last } = monthOf(month)
    return {
      ...progress,
      title: '每月考核',
      taskType: 1,
      assessDate: first,
      createdTime: `${addDays(last, 1)} 00:00:00`,
    }
  })
  return [...days, ...months]
    .filter(({ assessed, open }) => assessed || open)
    .map(({ assessed, open, ...rest }) => ({
      ...rest,
      id: `assess-${orgId}-${rest.taskType}-${rest.assessDate}`,
      status: Number(open === 0),
      assessNum: assessed,
      unAssessNum: open,
    }))
    .sort((a, b) => b.createdTime.localeCompare(a.createdTime))
}
