import { expect, test, vi } from 'vitest'
import type { Envelope } from '../../contract/core/endpoint'
import { together } from './together'

test('what fits on the lines of a browser goes alone, more goes in one request', async () => {
  const answerTo = (path: string) => ({ code: 0, msg: '', data: path })
  const ask = vi.fn(async (path: string, { body }: RequestInit): Promise<Envelope<unknown>> =>
    path === '/together' ? { ...answerTo(''), data: JSON.parse(String(body)).map(answerTo) } : answerTo(path),
  )
  const askBoth = together(ask)
  const paths = Array.from({ length: 23 }, (_, place) => `/${place}`)
  // Up to four go alone, five share one request, and 23 exceed what one may carry and need two.
  for (const [questions, requests] of [
    [4, 4],
    [5, 1],
    [23, 2],
  ] as const) {
    ask.mockClear()
    const some = paths.slice(0, questions)
    expect(await Promise.all(some.map(path => askBoth(path, {})))).toEqual(some.map(answerTo))
    expect(ask).toHaveBeenCalledTimes(requests)
  }
  // A refused bundle holds no single answers, so each caller gets the refusal itself.
  ask.mockResolvedValue({ code: 401, msg: 'ended', data: null })
  expect(await Promise.all(paths.slice(0, 5).map(path => askBoth(path, {})))).toEqual(
    Array(5).fill({ code: 401, msg: 'ended', data: null }),
  )
})
