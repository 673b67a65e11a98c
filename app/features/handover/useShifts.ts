/*
 * Asks who works which shift in one team on one day, and derives from that single answer both the
 * shifts on offer and the people on one of them.
 */
import { computed } from 'vue'
import { isShift } from '../../../contract/scheduling/shifts'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'

/** The shifts of a team on a day, and who is on them. */
export function useShifts(of: () => { orgId: string; date: string }) {
  const answer = useAnswer(
    () => {
      // Nothing is asked until both the team and the day are known.
      const { orgId, date } = of()
      return orgId && date ? $api.get('/TaskHandover/findClassByOrgIdAndDate', { orgId, date }) : undefined
    },
    { about: () => JSON.stringify(of()) },
  )
  // Without data `choices` is undefined, while a day without shifts gives an empty list, so a page
  // can tell the two apart.
  return {
    answer,
    choices: computed(
      () =>
        answer.data &&
        [...new Set(answer.data.map(({ shiftType }) => shiftType))]
          .filter(isShift)
          .map(name => ({ value: name, label: name })),
    ),
    // An empty `shift` matches nobody, and missing data gives an empty list too.
    peopleOn: (shift: string) =>
      answer.data?.filter(({ shiftType }) => shift && shiftType === shift).map(({ userId }) => userId) ?? [],
  }
}
