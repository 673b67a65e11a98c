/*
 * Keeps a place in a list of questions and a flag for the open analysis. Every move goes through
 * `show`, which answers a place outside the list with a message and leaves the place as it was.
 */
import { computed, ref } from 'vue'
import { error } from '../../platform/feedback'

/** Walks through questions one at a time. Each step closes the analysis, unless `keepsAnalysis`. */
export function useSteps<Question>(questions: () => readonly Question[], { keepsAnalysis = false } = {}) {
  const place = ref(0)
  const isAnalysed = ref(keepsAnalysis)

  function show(next: number): void {
    if (next < 0) return error('已经是第一道题了')
    // The list is read afresh at each step, so while it is empty even place 0 is refused here.
    if (next >= questions().length) return error('已经是最后一道题了')
    place.value = next
    if (!keepsAnalysis) isAnalysed.value = false
  }

  return {
    place,
    isAnalysed,
    question: computed(() => questions()[place.value]),
    isLast: computed(() => place.value === questions().length - 1),
    step: (by: number) => show(place.value + by),
    jump(to: number) {
      show(to)
      isAnalysed.value = false
    },
  }
}
