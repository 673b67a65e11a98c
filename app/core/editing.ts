import { OVERTAKEN, type Envelope, type Known } from '../../contract/core/endpoint'

const copyOf = <T>(value: T): T => JSON.parse(JSON.stringify(value)) as T

/**
 * Sends what becomes of a record together with what it was, so that only what the user has touched is written, and
 * nothing over what somebody else has changed since. `shown` is what the form would send if nobody touched it. Where
 * that is a proposal, `stored` is what it would take the place of.
 */
export function editing<Body extends object>(shown: Body, ...stored: Partial<Body>[]) {
  let first: Partial<Body> = copyOf(shown)
  const others = copyOf(stored)
  return async <Answer>(
    body: Body,
    send: (body: Body & Known<Body>) => Promise<Envelope<Answer>>,
  ): Promise<Envelope<Answer>> => {
    const tried = copyOf(body)
    try {
      const reply = await send({ ...body, loaded: [first, ...others] })
      if (reply.code === 0) first = tried
      // He has read what it is now: whatever he sends next is meant to replace that.
      if (reply.code === OVERTAKEN) first = { ...first, ...(reply.data as Partial<Body>) }
      return reply
    } catch (reason) {
      // It may have been stored.
      if (!others.some(known => JSON.stringify(known) === JSON.stringify(tried))) others.push(tried)
      throw reason
    }
  }
}
