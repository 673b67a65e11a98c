// @vitest-environment happy-dom
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { answerRefusal, ask, endMask, error, masked, mention, refuseTap, saved, success, tell, toast } from './feedback'
import { closePopup } from './popups'

const isSeen = (element: Element | null) => !!element && !element.closest('[style*="display: none"]')
// happy-dom lays nothing out, so boxes are made up from the inline style: one for what is seen,
// none for what hangs under `display: none`.
vi.spyOn(HTMLElement.prototype, 'getClientRects').mockImplementation(function (this: HTMLElement) {
  return (isSeen(this) ? [1] : []) as never
})

// One clock for all: it never goes back.
beforeAll(() => void vi.useFakeTimers())
// The counters in `feedback` live through all tests. Ten seconds let toasts and postponed mentions
// run out, so that the next test does not start while somebody is still reading.
afterEach(() => pass(10_000))
afterAll(() => void vi.useRealTimers())
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
/**
 * The kit keeps its toast in the document when it is over and only hides it, so a hidden one
 * counts as no message.
 */
const message = () => {
  const found = document.querySelector('.van-toast')
  return isSeen(found) ? found!.textContent : undefined
}
const place = () => /van-toast--(top|middle)/.exec(document.querySelector('.van-toast')!.className)![1]
const question = () => [...document.querySelectorAll<HTMLElement>('.van-dialog')].find(isSeen)
const answer = (kind: 'confirm' | 'cancel') => question()!.querySelector<HTMLElement>(`.van-dialog__${kind}`)!.click()

test('a message can be read for two seconds, also when it is said again', async () => {
  toast('已保存')
  await pass(1500)
  expect([message(), place()]).toEqual(['已保存', 'middle'])
  // Said again at 1500, it has to last until 3500. It is looked for at 3000, when the first one's
  // time is over, and at 4000.
  toast('已保存')
  await pass(1500)
  expect(message()).toBe('已保存')
  await pass(1000)
  expect(message()).toBe(undefined)
  // `textOf` reads `msg`, not the `message` of an `Error`, so a slip in the code gives undefined
  // and `toast` shows nothing.
  for (const nothing of ['', undefined, { msg: '' }, new Error('a slip')]) error(nothing)
  await pass(10)
  expect(message()).toBe(undefined)
  error({ msg: '库存不足' })
  await pass(10)
  expect(message()).toBe('库存不足')
})

test('what could not be loaded is told once the rest has been read, unless the page says it', async () => {
  toast('提交成功')
  // Nothing has been read yet, so the timer is set to the full 2000 ms: at 1900 the first message
  // still stands, at 2100 the second has come.
  mention('网络连接失败')
  await pass(1900)
  expect(message()).toBe('提交成功')
  await pass(200)
  expect(message()).toBe('网络连接失败')

  await pass(3000)
  const done = masked('提交中...', () => new Promise(resolve => setTimeout(resolve, 5000)))
  // Under a mask `busyFor` gives 300, so the mention sets its timer anew every 300 ms. The mask
  // ends at 5000 and the next look is at 5100.
  mention({ msg: '没有权限' })
  await pass(4900)
  expect(message()).toBe('提交中...')
  await pass(500)
  await done
  expect(message()).toBe('没有权限')

  await pass(3000)
  document.body.insertAdjacentHTML('beforeend', '<div class="page"><p role="alert">加载失败：没有权限</p></div>')
  mention('没有权限')
  await pass(100)
  expect(message()).toBe(undefined)
  // Only an alert on a page that is not covered counts as read, so the same words now need a
  // toast.
  document.querySelector('.page')!.classList.add('covered')
  mention('没有权限')
  await pass(100)
  expect(message()).toBe('没有权限')
})

test('a refused second tap is answered once the first one has worked', async () => {
  refuseTap()
  await pass(10)
  expect(message()).toBe('请勿重复点击')
  answerRefusal()
  await pass(100)
  expect(message()).toBe('已提交')

  await pass(3000)
  // The word of success has raised `told` above `refused`, so a second answer has nothing to reply
  // to.
  answerRefusal()
  await pass(100)
  expect(message()).toBe(undefined)
  toast('库存不足')
  // The other message is still being read: the refusal is neither shown nor noted, and the answer
  // after it stays silent too.
  refuseTap()
  await pass(10)
  expect(message()).toBe('库存不足')
  answerRefusal()
  await pass(100)
  expect(message()).toBe('库存不足')
})

test('a mask goes with its work, however that ends, and when the user leaves the page', async () => {
  await expect(masked('加载中...', () => Promise.reject(new Error('lost')))).rejects.toThrow('lost')
  await pass(500)
  expect(message()).toBe(undefined)

  let finish = (_?: unknown) => {}
  const work = masked('加载中...', () => new Promise(resolve => (finish = resolve)))
  // A mask has duration 0, so no time ends it; only its work or `endMask` does.
  await pass(60_000)
  expect(message()).toBe('加载中...')
  endMask()
  await pass(500)
  expect(message()).toBe(undefined)
  toast('已返回')
  await pass(10)
  // The work ends after its mask was taken away. By then `told` has moved on, so `end` leaves the
  // kit's one toast alone.
  finish()
  await work
  await pass(10)
  // What was said meanwhile is not the mask.
  expect(message()).toBe('已返回')
})

test('what has to be read keeps words of success away, and leaves room for others', async () => {
  const read = tell('数量已改为5，请核对')
  await pass(10)
  success('提交成功')
  saved('已保存')
  await pass(10)
  expect(message()).toBe(undefined)
  // Only `success` and `saved` look at `isTelling`. A plain toast still comes, at the top, because
  // a dialog is open.
  toast('网络连接失败')
  await pass(10)
  expect([message(), place()]).toEqual(['网络连接失败', 'top'])
  answer('confirm')
  await read
  await pass(500)
  saved('已保存')
  await pass(10)
  expect([message(), place()]).toEqual(['已保存', 'middle'])
})

// The kit's promise rejects for everything but the confirming button, and `ask` turns that into
// false, so no caller has to catch.
test.each([
  ['the button that confirms', () => answer('confirm'), true],
  ['the other one', () => answer('cancel'), false],
  ['the back key', () => closePopup(), false],
])('a question is answered by %s', async (_, act, expected) => {
  const answered = ask('确定删除吗？', { title: '删除', confirm: '是的', cancel: '再想想' })
  await pass(400)
  expect(question()!.textContent).toBe('删除确定删除吗？再想想是的')
  act()
  expect(await answered).toBe(expected)
})

test('the back key pressed twice closes one thing, and without one it goes on', async () => {
  const open = () => {
    const overlay = document.body.appendChild(document.createElement('div'))
    overlay.className = 'van-overlay'
    overlay.setAttribute('role', 'button')
    overlay.addEventListener('click', () => overlay.remove())
    return overlay
  }
  const [first, second] = [open(), open()]
  expect(closePopup()).toBe(true)
  expect([first.isConnected, second.isConnected]).toEqual([true, false])
  // An overlay that is already fading takes the key press, but is not clicked again. After 300 ms
  // it no longer counts, though the class is still on it.
  first.classList.add('van-fade-leave-active')
  expect(closePopup()).toBe(true)
  expect(first.isConnected).toBe(true)
  await pass(300)
  expect(closePopup()).toBe(false)
  first.remove()
})
