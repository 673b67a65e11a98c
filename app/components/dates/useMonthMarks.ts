import { reactive, ref, watch, type Ref } from 'vue'
import type { Envelope } from '../../../contract/core/endpoint'
import { useAnswer } from '../../core/useAnswer'

/** The texts under the days of a `MonthCalendar`. Months that were seen before keep theirs. */
export function useMonthMarks(month: Ref<string>, ask: () => Promise<Envelope<Record<string, string>>>) {
  const source = useAnswer(ask, { about: month, reloadOnShow: true })
  const marks = ref<Record<string, string>>({})
  watch(
    () => source.data,
    found => {
      if (!found) return
      const others = Object.entries(marks.value).filter(([day]) => !day.startsWith(month.value))
      marks.value = { ...Object.fromEntries(others), ...found }
    },
  )
  return reactive({ marks, source })
}
