// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defineComponent, nextTick, ref } from 'vue'
import { push } from '../platform/navigator'
import { showWhatHolds } from '../platform/shown'
import { stack } from '../platform/stack'
import { usePage } from '../platform/page'
import { answerDialog, inPage, pageWith, settled, soon, startApp } from '../testing'
import { insist } from './insist'
import { drawn } from './pictures'
import { useFinish } from './useFinish'
import { useSettled } from './useSettled'
import { useStart } from './useStart'

const answer = (code: number) => Promise.resolve({ code, msg: code ? '库存不足' : '', data: null })
const message = () => document.querySelector('.van-toast')?.textContent

test('a page closes once its work is done, and stays when it was refused', async () => {
  let finish!: ReturnType<typeof useFinish>
  // The setup hands `finish` out to the test, so it works on the very page that is opened below.
  const form = defineComponent(() => ((finish = useFinish()), () => null))
  startApp([pageWith('/list'), pageWith('/form', form)])
  push('/form')
  await settled()
  const path = () => stack.at(-1)!.page.path
  // Neither a refusal nor a lost connection may close the form, as the user would lose what he has
  // entered. The rejection is caught inside, so awaiting it does not throw.
  await finish(answer(1), '提交成功')
  await finish(Promise.reject({ msg: '网络连接失败' }), '提交成功')
  await soon(() => expect(message()).toBe('网络连接失败'))
  expect(path()).toBe('/form')
  await finish(answer(0), '提交成功')
  await soon(() => expect([path(), message()]).toEqual(['/list', '提交成功']))
})

test('a form is filled once, and again only where that has failed', async () => {
  const fill = vi.fn().mockRejectedValue({ msg: '' })
  let page!: ReturnType<typeof usePage>
  const start = await inPage(() => ((page = usePage()), useStart(fill)))
  expect(start.status).toBe('failed')
  // The reset also clears the calls counted so far, so `times` below holds only those made since
  // the form could be filled.
  fill.mockReset().mockResolvedValue(undefined)
  await start.load()
  expect([start.status, start.data]).toEqual(['ready', true])
  const times = fill.mock.calls.length
  // Both ways of reading a page anew are tried. Filling the form again would overwrite what the
  // user has typed since.
  showWhatHolds()
  await page.reload()
  expect(fill).toHaveBeenCalledTimes(times)
})

test('what is still being typed is not looked for', async () => {
  const typed = ref('')
  const settledText = await inPage(() => useSettled(() => typed.value))
  vi.useFakeTimers()
  // Each text comes 200 ms after the one before and starts the wait again, so nothing settles
  // although 600 ms pass in all.
  for (const text of ['锚', '锚杆', '锚杆机']) {
    typed.value = text
    await nextTick()
    await vi.advanceTimersByTimeAsync(200)
    expect(settledText.value).toBe('')
  }
  // With these 100 ms the last text has stood for 300, which is the whole wait.
  await vi.advanceTimersByTimeAsync(100)
  expect(settledText.value).toBe('锚杆机')
  vi.useRealTimers()
})

test('what got no answer is tried for as long as the user wants', async () => {
  const work = vi.fn().mockRejectedValue(new Error('lost'))
  const tried = insist(work, () => '签名未保存')
  await answerDialog('confirm')
  // Confirming makes the second attempt, which fails too and asks again. Cancelling then ends it
  // with `undefined` and no third attempt.
  await soon(() => expect(work).toHaveBeenCalledTimes(2))
  await settled()
  await answerDialog('cancel')
  expect([await tried, work.mock.calls.length]).toEqual([undefined, 2])
})

test("the app's own pictures come with it, others from their address", () => {
  expect(drawn('/files/a.png')).toBe('/files/a.png')
  // An address in the right folder without a file behind it is handed back unchanged.
  expect(drawn('/static/none.svg')).toBe('/static/none.svg')
  // Takes any picture that exists, so the test names no file. The prefix is cut off because
  // `drawn` puts it back in front of the address.
  const known = Object.keys(import.meta.glob('../public/static/**/*.svg'))[0]!.replace('../public', '')
  expect(drawn(known)).toMatch(/^data:image\/svg\+xml,%3Csvg/)
})
