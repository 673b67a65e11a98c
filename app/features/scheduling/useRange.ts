import { computed, ref, watch } from 'vue'
import type { DayStatus } from '../../../contract/scheduling/endpoints'
import type { DateRange } from '../../components/dates/dateRanges'
import { dayFromNow } from '../../core/dates'
import { useAnswer } from '../../core/useAnswer'
import { useToday } from '../../core/useToday'
import { error, masked } from '../../platform/feedback'
import { firstFree, rangeBetween, windowAround, type Window } from './dayRange'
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
  const range = ref<DateRange>()
  const chosen = computed(() => (window.value.first ? [window.value.first] : (range.value ?? [])))

  const free = computed(() => firstFree(statuses.data ?? [], marks.value, window.value.first))

  // Somebody else may have been faster, and of a later month the marks come after the tap.
  watch(marks, () => {
    if (range.value && !rangeBetween(...range.value, marks.value)) range.value = undefined
    if (window.value.first && marks.value[window.value.first]) refuse()
  })

  function choose(wanted: DateRange | undefined): void {
    window.value = { ...window.value, first: undefined }
    range.value = wanted
  }

  /** The range that was chosen before stays until another one is complete. */
  function refuse(): void {
    choose(range.value)
    error(refusal)
  }

  function tap(date: string): void {
    const { first } = window.value
    if (!first) {
      if (marks.value[date]) return refuse()
      window.value = windowAround(window.value, date, today.value)
      return void statuses.load()
    }
    choose(rangeBetween(first, date, marks.value))
    if (range.value) accept?.()
    else refuse()
  }

  return {
    range,
    /** The days that the calendar shows as chosen, or what is likely to be. */
    likely: computed(() => (window.value.first ? undefined : range.value) ?? free.value),
    choose,
    tap,
    calendar: computed(() => ({
      chosen: chosen.value,
      marks: marks.value,
      source: statuses,
      likely: free.value?.[0],
      // What is not known to be free cannot be chosen.
      first: statuses.status === 'failed' ? '9999' : window.value.start,
      last: window.value.end,
    })),
  }
}
