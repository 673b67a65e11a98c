import type { Entry } from '../../../contract/exams/questions'
import { getUserId } from '../../core/session'
import { storage } from '../../platform/storage'

/** What has been answered and not handed in yet, so that it outlives the app. */
export interface ExamDraft {
  /** When the time runs out. */
  end: number
  answers: Record<string, Entry[]>
}

const read = (): Record<string, ExamDraft> => storage.get('examDrafts') || {}

/** The draft of the user for one paper. */
export function draftOf(paperId: string) {
  const name = `${getUserId()} ${paperId}`
  return {
    read: (): ExamDraft | undefined => read()[name],
    write: (draft: ExamDraft) => storage.set('examDrafts', { ...read(), [name]: draft }),
    remove() {
      const { [name]: _, ...others } = read()
      storage.set('examDrafts', others)
    },
  }
}
