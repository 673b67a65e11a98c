// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { inPage, settled } from '../testing'
import { mapped, useAnswer } from './useAnswer'

const done = <T>(data: T): Promise<Envelope<T>> => Promise.resolve({ code: 0, msg: '', data })
const refused = Promise.resolve({ code: 1, msg: '没有权限', data: undefined as unknown as string })

test('what was loaded stays through a failure, which is told and can be mended', async () => {
  const ask = vi.fn<() => Promise<Envelope<string>> | undefined>(() => undefined)
  const answer = await inPage(() => useAnswer(ask))
  expect(answer).toMatchObject({ status: 'ready', data: undefined })

  const after = async (reply: Promise<Envelope<string>>) => {
    ask.mockReturnValueOnce(reply)
    await answer.load()
    return [answer.status, answer.data]
  }
  expect(await after(refused)).toEqual(['failed', undefined])
  expect(await after(mapped(done(['a', 'b']), list => list.join()))).toEqual(['ready', 'a,b'])
  expect(await after(mapped(refused, text => text.trim()))).toEqual(['failed', 'a,b'])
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
  expect(answer.data).toBe(undefined)
  await settled()
  expect(answer.data).toBe('tuesday')
})
