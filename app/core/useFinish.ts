import type { Envelope } from '../../contract/core/endpoint'
import { success } from '../platform/feedback'
import { usePage } from '../platform/page'
import { isDone } from './api'

/** Closes the page once the server has done what was asked, and says so. */
export function useFinish() {
  const { close } = usePage()
  return async (request: Promise<Envelope<unknown>>, done: string): Promise<void> => {
    if (!(await isDone(request))) return
    close()
    success(done)
  }
}
