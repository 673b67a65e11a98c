// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { settled, startApp } from '../testing'
import { mapped, useAnswer } from './useAnswer'

const done = <T>(data: T): Promise<Envelope<T>> => Promise.resolve({ code: 0, msg: '', data })
const refused = Promise.resolve({ code: 1, msg: '没有权限', data: undefined as unknown as string })

test('what was loaded stays through a failure, which is told and can be mended', async () => {
  const ask = vi.fn<() => Promise<Envelope<string>> | undefined>(() => undefined)
  let answer!: ReturnType<typeof useAnswer<string>>
  const Page = defineComponent(() => {
    answer = useAnswer(ask)
    return () => answer.status
  })
  startApp([{ path: '/page', title: '', screen: async () => ({ __esModule: true, default: Page }) }])
  await settled()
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
