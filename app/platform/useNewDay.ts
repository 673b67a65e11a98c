import { ref } from 'vue'
import type { Entry } from './navigator'

const dayNow = () => new Date().toDateString()

/**
 * A page on which nothing has been done yet opens anew when it is seen again on another day: what it proposes was meant
 * for the day before.
 */
export function useNewDay({ listeners }: Entry) {
  const opening = ref(0)
  const isTouched = ref(false)
  let day = dayNow()
  function onShow(): void {
    if (day !== dayNow() && !isTouched.value) opening.value++
    day = dayNow()
  }
  listeners.set('show', new Set([onShow]))
  return { opening, isTouched }
}
