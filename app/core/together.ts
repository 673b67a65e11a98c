import { MOST_TOGETHER, type Envelope } from '../../contract/core/endpoint'

type Ask = (path: string, init: RequestInit) => Promise<Envelope<unknown>>

/** A browser asks a server six things at a time, and whatever is beyond waits for a whole turn: seconds underground. */
const LINES = 4

/** Questions of the same moment go in one request when there are more of them than lines. All of them only read. */
export function together(ask: Ask): Ask {
  let waiting: { path: string; init: RequestInit; answer: (envelope: Promise<Envelope<unknown>>) => void }[] = []

  function askAll(): void {
    const questions = waiting
    waiting = []
    if (questions.length <= LINES) return questions.forEach(({ path, init, answer }) => answer(ask(path, init)))
    for (let start = 0; start < questions.length; start += MOST_TOGETHER) {
      const some = questions.slice(start, start + MOST_TOGETHER)
      const headers = { ...some[0]!.init.headers, 'Content-Type': 'application/json' }
      const all = ask('/together', { method: 'POST', headers, body: JSON.stringify(some.map(({ path }) => path)) })
      some.forEach(({ answer }, place) =>
        answer(all.then(envelope => (envelope.code === 0 ? (envelope.data as Envelope<unknown>[])[place]! : envelope))),
      )
    }
  }

  return (path, init) =>
    new Promise(answer => {
      if (!waiting.length) queueMicrotask(askAll)
      waiting.push({ path, init, answer })
    })
}
