import { onScopeDispose } from 'vue'
import { late, recordUntilEnd } from '../../core/outbox'
import { useTimers } from '../../platform/page'

interface Studied {
  /** The course, or of a series the chapter that was open last. */
  knowledgeBaseId?: string
  subKnowledgeBaseId?: string
}

/**
 * Counts the seconds that the player is open, also beneath other pages, and saves them in one record when it
 * closes. All of them go to what is shown then.
 */
export function useCourseTime(distributionId: string | undefined, shown: () => Studied): void {
  let studyDuration = 0
  useTimers().every(1000, () => studyDuration++)

  onScopeDispose(
    recordUntilEnd(() => {
      const { knowledgeBaseId = '', subKnowledgeBaseId = '' } = shown()
      const visit = {
        studyDuration,
        distributionId,
        knowledgeBaseId,
        subKnowledgeBaseId,
        studiedTime: new Date().toISOString(),
      }
      return subKnowledgeBaseId ? late('/ReUserLearning/subLearning', visit) : late('/ReUserLearning/add', visit)
    }),
  )
}
