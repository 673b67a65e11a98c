// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { showAgain, showWhatHolds } from '../platform/shown'
import { usePage } from '../platform/page'
import { inPage, settled, soon } from '../testing'
import { mapped, useAnswer } from './useAnswer'

const done = <T>(data: T): Promise<Envelope<T>> => Promise.resolve({ code: 0, msg: '', data })
/**
 * Already resolved, so it can be handed out repeatedly. Its data is undefined, as after a real
 * refusal.
 */
const refused = Promise.resolve({ code: 1, msg: '没有权限', data: undefined as unknown as string })

test('what was loaded once is read anew after a refusal and a pull, and waited for where it is going to be changed', async () => {
  let page!: ReturnType<typeof usePage>
  const ask = vi.fn(() => done('a'))
  const answer = await inPage(() => ((page = usePage()), useAnswer(ask)))
  // Counts the questions of one piece of work: the mock is cleared first, and late loads are
  // waited for.
  const times = async (work: () => unknown) => {
    ask.mockClear()
    await work()
    await settled()
    return ask.mock.calls.length
  }
  // Without `reloadOnShow` no load is tied to showing the page again, only to a refusal and a
  // pull.
  expect(await times(showAgain)).toBe(0)
  expect(await times(showWhatHolds)).toBe(1)
  expect(await times(() => page.reload())).toBe(1)
  // The status is ready, so `current` hands out what is there and asks nothing.
  expect(await times(async () => expect(await answer.current()).toBe('a'))).toBe(0)

  // A failed load, so that `current` below has to load instead of answering at once.
  ask.mockReturnValueOnce(Promise.reject({ msg: '' }))
  await answer.load()
  const replies: ((data: string) => void)[] = []
  ask.mockImplementation(() => new Promise(resolve => replies.push(data => resolve({ code: 0, msg: '', data }))))
  const current = answer.current()
  // Another load takes its place.
  void answer.load()
  // Reply 0 belongs to the load inside `current`, which reply 1 has overtaken. It is dropped with
  // the status still at loading, so `current` goes round again and asks for reply 2, which exists
  // only then.
  replies[0]!('old')
  await soon(() => replies[2]!('new'))
  expect(await current).toBe('new')
})

test('what was loaded stays through a failure, which is told and can be mended', async () => {
  const ask = vi.fn<() => Promise<Envelope<string>> | undefined>(() => undefined)
  const answer = await inPage(() => useAnswer(ask))
  expect(answer).toMatchObject({ status: 'ready', data: undefined })

  // The reply counts for one load; after it `ask` answers undefined again.
  const after = async (reply: Promise<Envelope<string>>) => {
    ask.mockReturnValueOnce(reply)
    await answer.load()
    return [answer.status, answer.data]
  }
  expect(await after(refused)).toEqual(['failed', undefined])
  expect(await after(mapped(done(['a', 'b']), list => list.join()))).toEqual(['ready', 'a,b'])
  // Data stays from the load before. `mapped` must not call `trim` on the undefined data of a
  // refusal: the TypeError would hide the reason checked next.
  expect(await after(mapped(refused, text => text.trim()))).toEqual(['failed', 'a,b'])
  expect(answer).toMatchObject({ reason: '没有权限', isFinal: true })
  expect(await after(Promise.reject({ msg: '网络连接失败' }))).toEqual(['failed', 'a,b'])
  expect(await after(done('c'))).toEqual(['ready', 'c'])
  await settled()
})

test('what answered another question is gone before the answer to this one has come', async () => {
  const day = ref('monday')
  const answer = await inPage(() =>
    useAnswer(
      () => new Promise<Envelope<string>>(resolve => setTimeout(() => resolve({ code: 0, msg: '', data: day.value }))),
      { about: day },
    ),
  )
  expect(answer.data).toBe('monday')
  day.value = 'tuesday'
  await nextTick()
  // One tick is enough for the watcher to clear the data, while the new answer still waits for its
  // timeout.
  expect(answer.data).toBe(undefined)
  await settled()
  expect(answer.data).toBe('tuesday')
})
