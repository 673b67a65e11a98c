import type { Envelope } from '../../../contract/core/endpoint'
import { once } from '../../core/guards'
import { error, saved } from '../../platform/feedback'
import { back } from '../../platform/navigator'
import { useTimers } from '../../platform/page'

/** Sends a change unless `send` finds a fault first, says that it is done, and leaves the pages of the change. */
export function useChange(levels: number, done: string, send: () => Promise<Envelope<unknown>> | void) {
  const { pause } = useTimers()
  return once(async () => {
    const reply = await send()?.catch(error)
    if (reply?.code !== 0) return
    saved(done)
    await pause(2000)
    back(levels)
  })
}
