import { computed, ref, watch } from 'vue'
import type { DayStatus } from '../../../contract/scheduling/endpoints'
import { dayFromNow } from '../../core/dates'
import { useToday } from '../../core/useToday'
import { error, masked } from '../../platform/feedback'
import { onShow } from '../../platform/page'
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
  const marks = ref<Record<string, string>>({})
  const range = ref<[first: string, last: string]>()
  const chosen = computed(() => (window.value.first ? [window.value.first] : (range.value ?? [])))

  async function load(): Promise<void> {
    const { start, end = dayFromNow(31) } = window.value
    const reply = await masked('查询中...', () => kind.statuses(start, end)).catch(error)
    if (reply?.code !== 0) return
    marks.value = Object.fromEntries(
      reply.data.flatMap(day => {
        const text = mark(day)
        return text ? [[day.date, text]] : []
      }),
    )
  }
  onShow(load)

  function tap(date: string): void {
    const { first } = window.value
    if (!first) {
      window.value = windowAround(window.value, date, today.value)
      return void load()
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
      first: window.value.start,
      last: window.value.end,
    })),
  }
}
