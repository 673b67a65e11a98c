// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import type { Envelope } from '../../contract/core/endpoint'
import { onSignal, signalLost } from '../platform/signal'
import { inPage, settled } from '../testing'
import { useAnswer } from './useAnswer'

test('when one that failed is asked again so are the others, as with the signal, and nothing else is', async () => {
  let isOnline = false
  const asks = ['a', 'b', 'c'].map(data =>
    vi.fn(async (): Promise<Envelope<string>> => {
      // What is thrown is an object with a `msg`, the shape in which a request without an answer
      // fails.
      if (!isOnline) throw { msg: '' }
      return { code: 0, msg: '', data }
    }),
  )
  const answers = await inPage(() => asks.map(ask => useAnswer(ask)))
  // Counts the calls that `work` causes for each of the three; earlier calls are cleared first, so
  // the loads at the opening of the page do not count.
  const askedBy = async (work: () => unknown) => {
    asks.forEach(ask => ask.mockClear())
    await work()
    await settled()
    return asks.map(ask => ask.mock.calls.length)
  }
  // All three failed when the page opened, so loading the first takes the other two along.
  expect(await askedBy(() => answers[0]!.load())).toEqual([1, 1, 1])

  // The way to the server stays closed when tried, which leaves the `online` event as what brings
  // the answers.
  signalLost(() => Promise.reject())
  isOnline = true
  expect(await askedBy(() => dispatchEvent(new Event('online')))).toEqual([1, 1, 1])
  expect(answers.map(({ data }) => data)).toEqual(['a', 'b', 'c'])

  // Only the third fails now. When it is loaded again, the other two already hold their answers
  // and are left alone.
  asks[2]!.mockRejectedValueOnce({ msg: '' })
  await answers[2]!.load()
  expect(await askedBy(() => answers[2]!.load())).toEqual([0, 0, 1])
  expect(await askedBy(() => answers[0]!.load())).toEqual([1, 0, 0])
})

test('what gets lost for a moment is asked for again soon, but not over and over', async () => {
  vi.useFakeTimers()
  // Puts a minute between this loss and the one in the test above.
  vi.advanceTimersByTime(60_000)
  const again = vi.fn()
  const stop = onSignal(again)
  const reach = vi.fn(() => Promise.resolve())
  signalLost(reach)
  await vi.advanceTimersByTimeAsync(3000)
  expect(again).toHaveBeenCalledTimes(1)
  signalLost(reach)
  // The first loss was tried again within 3 seconds. This one follows closely, so it has to wait
  // the full 15: nothing after 14, the call one second later.
  await vi.advanceTimersByTimeAsync(14_000)
  expect(again).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(again).toHaveBeenCalledTimes(2)
  // Nobody looks: the phone saves its power.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  signalLost(reach)
  signalLost(reach)
  reach.mockClear()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reach).not.toHaveBeenCalled()
  hidden.mockReturnValue(false)
  // The first try after the page is visible again fails, so `reach` is called but the listener is
  // not. The next try succeeds, and only then does the listener hear of it.
  reach.mockRejectedValueOnce(new Error('still lost'))
  await vi.advanceTimersByTimeAsync(15_000)
  expect([reach.mock.calls.length, again.mock.calls.length]).toEqual([1, 2])
  await vi.advanceTimersByTimeAsync(60_000)
  expect([reach.mock.calls.length, again.mock.calls.length]).toEqual([2, 3])
  stop()
  // After `stop` the listener stays at three calls, even though the signal is lost once more.
  signalLost(reach)
  await vi.advanceTimersByTimeAsync(15_000)
  expect(again).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
