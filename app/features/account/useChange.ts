import type { Envelope } from '../../../contract/core/endpoint'
import { isDone } from '../../core/api'
import { once } from '../../core/guards'
import { saved } from '../../platform/feedback'
import { usePage, useStill, useTimers } from '../../platform/page'

/** Sends a change unless `send` finds a fault first, says that it is done, and leaves the pages of the change. */
export function useChange(levels: number, done: string, send: () => Promise<Envelope<unknown>> | void) {
  const { close, end } = usePage()
  const { pause } = useTimers()
  const still = useStill()
  return once(async () => {
    const answer = send()
    if (answer)
      await still(async () => {
        if (!(await isDone(answer))) return
        saved(done)
        end(levels)
        await pause(2000)
        close(levels)
      })
  })
}
