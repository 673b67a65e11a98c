import type { Envelope } from '../../contract/core/endpoint'
import { ask, masked } from '../platform/feedback'
import { showWhatHolds } from '../platform/shown'
import { freshName } from './names'

/** Tries again for as long as no answer comes and the user does not give up: what he has chosen or drawn is kept. */
export async function insist<T>(work: () => Promise<T>, question: () => string): Promise<T | undefined> {
  for (;;) {
    try {
      return await work()
    } catch {
      if (!(await ask(question(), { confirm: '重试' }))) return undefined
    }
  }
}

/**
 * The same for one change, which is made once. Answers whether it was. Whoever gives up sees what has become of it: it
 * may have been made although no answer came.
 */
export async function insistOn(
  send: (options: { header: { 'Request-Name': string } }) => Promise<Envelope<unknown>>,
  question: string,
): Promise<boolean> {
  const header = { 'Request-Name': freshName() }
  const reply = await insist(
    () => masked('提交中...', () => send({ header })),
    () => question,
  )
  if (!reply) showWhatHolds()
  return reply?.code === 0
}
