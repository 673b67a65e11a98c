import { onScopeDispose } from 'vue'
import { late, recordUntilEnd } from '../../core/outbox'
import { useTimers } from '../../platform/page'

interface Visit {
  distributionId?: string
  distributionResourceId?: string
  fileId: string
  resourceType: number
}

let saving: Promise<unknown> | undefined

/** Lists that show what is learned wait for the record of the page that has just closed, but not for long. */
export const visitSaved = () => Promise.race([saving, new Promise(resolve => setTimeout(resolve, 1000))])

/** Counts the seconds from `start` on, and saves them in one record: with `save`, or when the page or row goes away. */
export function useStudyTime(visit: () => Visit) {
  const { every } = useTimers()
  let studyDuration = 0
  let end: (() => void) | undefined

  function save(): void {
    end?.()
    end = undefined
  }
  function start(): void {
    save()
    studyDuration = 0
    const stop = every(1000, () => studyDuration++)
    const send = recordUntilEnd(() =>
      late('/ReUserLearning/add', { studyDuration, ...visit(), studiedTime: new Date().toISOString() }),
    )
    end = () => {
      stop()
      saving = send()
    }
  }
  onScopeDispose(save)
  return { start, save }
}
