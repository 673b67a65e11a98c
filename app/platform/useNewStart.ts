import { ref } from 'vue'
import type { Entry } from './navigator'
import { storage } from './storage'

/** What a page starts with is meant for a day, and for the team that its user belongs to. */
const present = () => `${new Date().toDateString()} ${storage.get('orgIDs')}`

/** A page on which nothing has been done yet opens anew when it is seen again on another day, or in another team. */
export function useNewStart({ listeners }: Entry) {
  const opening = ref(0)
  const isTouched = ref(false)
  let start = present()
  function onShow(): void {
    if (start !== present() && !isTouched.value) opening.value++
    start = present()
  }
  listeners.set('show', new Set([onShow]))
  return { opening, isTouched }
}
