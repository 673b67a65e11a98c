import { readonly, ref, watch, type Ref } from 'vue'
import { writeHistory } from '../platform/history'
import { onShow, usePage } from '../platform/page'
import { today } from './dates'

/**
 * Today, for a page that stays open: asked again each time the page shows. Whoever is at work on it at midnight stays
 * on his day until he leaves it.
 */
export function useToday(): Readonly<Ref<string>> {
  const day = ref(today())
  onShow(() => void (day.value = today()))
  return readonly(day)
}

/**
 * The day, month or year that a page is about. It starts with the one that `from` finds for today, and so it does again
 * on coming back when that is another one, unless something on the page still waits to be sent.
 */
export function useCurrent(from = (today: string) => today, isBusy = () => false): Ref<string> {
  const day = useToday()
  const current = ref(from(day.value))
  // At once: what the page loads on coming back is about it.
  watch(
    () => from(day.value),
    fresh => {
      if (!isBusy()) current.value = fresh
    },
    { flush: 'sync' },
  )
  return current
}

/**
 * The day that somebody has chosen for a page, by its name in the address. Today is none: such a page is about the
 * current day, also when it opens anew on the next, or is loaded again then.
 */
export function useChosenDay(name: string): string | undefined {
  const { query } = usePage()
  if (query[name] === today()) {
    delete query[name]
    writeHistory()
  }
  return query[name]
}

/** The current month and year, for `useCurrent`. */
export const monthOf = (day: string) => day.slice(0, 7)
export const yearOf = (day: string) => day.slice(0, 4)
