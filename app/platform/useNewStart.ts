import { ref } from 'vue'
import type { Entry } from './stack'
import { storage } from './storage'

/** What a page starts with is meant for a day, and for the team that its user belongs to. */
const present = () => ({ day: new Date().toDateString(), unit: storage.get('orgIDs') })

/**
 * A page on which nothing has been done yet opens anew when it is seen again on another day, or in another team. For
 * another team, one that only shows what a unit has does so in any case.
 */
export function useNewStart(entry: Entry) {
  const { listeners, page } = entry
  const opening = ref(0)
  const isTouched = ref(false)
  let start = present()
  function onShow(): void {
    const { day, unit } = present()
    const isMoved = unit !== start.unit
    if ((entry.isBegun ?? isTouched.value) ? isMoved && page.ofUnit : isMoved || day !== start.day) opening.value++
    start = { day, unit }
  }
  listeners.set('show', new Set([onShow]))
  return { opening, isTouched }
}
