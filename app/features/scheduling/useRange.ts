import { computed, ref, watch } from 'vue'
import type { DayStatus } from '../../../contract/scheduling/endpoints'
import { dayFromNow } from '../../core/dates'
import { useAnswer } from '../../core/useAnswer'
import { useToday } from '../../core/useToday'
import { error, masked } from '../../platform/feedback'
import { rangeBetween, windowAround, type Window } from './dayRange'
import type { Kind } from './kinds'

interface Rule {
  /** The text under a day that cannot be chosen. */
  mark: (day: DayStatus) => string | undefined | false
  refusal: string
  accept?: () => void
}

/** The calendar in which a range of days is chosen by two taps. Marked days cannot be part of it. */
export function useRange(kind: Kind, { mark, refusal, accept }: Rule) {
  const today = useToday()
  const window = ref<Window>({ start: today.value })
  watch(today, day => (window.value.start = day > window.value.start ? day : window.value.start))
  const statuses = useAnswer(
    () => masked('查询中...', () => kind.statuses(window.value.start, window.value.end ?? dayFromNow(31))),
    { reloadOnShow: true },
  )
  const marks = computed<Record<string, string>>(() =>
    Object.fromEntries(
      (statuses.data ?? []).flatMap(day => {
        const text = mark(day)
        return text ? [[day.date, text]] : []
      }),
    ),
  )
  const range = ref<[first: string, last: string]>()
  const chosen = computed(() => (window.value.first ? [window.value.first] : (range.value ?? [])))

  // Somebody else may have been faster.
  watch(marks, () => {
    if (range.value && !rangeBetween(...range.value, marks.value)) range.value = undefined
  })

  function tap(date: string): void {
    const { first } = window.value
    if (!first) {
      window.value = windowAround(window.value, date, today.value)
      return void statuses.load()
    }
    window.value = { ...window.value, first: undefined }
    range.value = rangeBetween(first, date, marks.value)
    if (range.value) accept?.()
    else error(refusal)
  }

  return {
    range,
    tap,
    calendar: computed(() => ({
      chosen: chosen.value,
      marks: marks.value,
      source: statuses,
      // What is not known to be free cannot be chosen.
      first: statuses.status === 'failed' ? '9999' : window.value.start,
      last: window.value.end,
    })),
  }
}
