import type { MonthlyAssess } from '../../../contract/assessment/endpoints'

/** What the page with a month of somebody is told: the month (yyyy-MM) in two parts, and its figures. */
export const monthQuery = (
  { membersName, code, sumScore, averageScore, actualScore, description }: MonthlyAssess,
  month: string,
) => ({
  ...{ name: membersName, code, year: month.slice(0, 4), date: Number(month.slice(5)) },
  ...{ sumScore, averageScore, actualScore, description },
})
