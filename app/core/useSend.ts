import type { Envelope } from '../../contract/core/endpoint'
import { error, success } from '../platform/feedback'
import { useStill } from '../platform/page'
import { once } from './guards'

interface Way<Args extends unknown[]> {
  /** A question first, for what cannot be undone. */
  ask?: (...args: Args) => Promise<boolean>
  /** What the user reads once it is done. */
  done?: string
  then?: (...args: Args) => unknown
  /** After a refusal or a lost answer. */
  otherwise?: () => unknown
}

/**
 * What a button sends: one at a time, with the page held still until the answer is there. Refusals have been shown
 * by then. Forms have their own way (`useForm`).
 */
export function useSend() {
  const still = useStill()
  return <Args extends unknown[]>(request: (...args: Args) => Promise<Envelope<unknown>>, way: Way<Args>) =>
    once(async (...args: Args) => {
      if (way.ask && !(await way.ask(...args))) return
      const reply = await still(() => request(...args).catch(error))
      if (reply?.code !== 0) return void way.otherwise?.()
      way.then?.(...args)
      if (way.done) success(way.done)
    })
}
