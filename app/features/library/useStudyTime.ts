import { onScopeDispose } from 'vue'
import { $api } from '../../core/api'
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
  let stop: (() => void) | undefined

  function save(): void {
    if (!stop) return
    stop()
    stop = undefined
    saving = $api.payload('/ReUserLearning/add', { studyDuration, ...visit() }).catch(() => undefined)
  }
  function start(): void {
    save()
    studyDuration = 0
    stop = every(1000, () => studyDuration++)
  }
  onScopeDispose(save)
  return { start, save }
}
