// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { error } from '../../platform/feedback'
import DrawPanel from './DrawPanel.vue'

vi.mock('../../platform/feedback', () => ({ error: vi.fn(), toast: vi.fn() }))

// Stands in for drawing: each property of the context is a function that does nothing, and toBlob
// hands over five bytes at once.
Object.assign(HTMLCanvasElement.prototype, {
  getContext: () => new Proxy({}, { get: () => () => undefined, set: () => true }),
  toBlob: (done: (blob: Blob) => void) => done(new Blob(['drawn'], { type: 'image/png' })),
})

test('a stored signature is confirmed as it is; a new one has to be drawn first', async () => {
  const onConfirm = vi.fn()
  const root = document.createElement('div')
  // The doubled "on" is needed: Vue takes the first as the mark of a listener, and the event
  // itself is called onConfirm.
  createApp(() => h(DrawPanel, { signatureUrl: '/files/mine.png', onOnConfirm: onConfirm })).mount(root)
  const tap = async (text: string) => {
    ;[...root.querySelectorAll('footer button')]
      .find(button => button.textContent === text)!
      .dispatchEvent(new Event('click'))
    await nextTick()
  }
  // A plain Event has no touches, so the one the panel reads is added by hand.
  const draw = () =>
    root
      .querySelector('canvas')!
      .dispatchEvent(Object.assign(new Event('touchstart'), { targetTouches: [{ clientX: 9, clientY: 9 }] }))
  await tap('确定')
  // Untouched, the stored address is passed back with updateUrl false, and no file is made.
  expect(onConfirm).toHaveBeenLastCalledWith({ originSignatureUrl: '/files/mine.png', updateUrl: false })

  await tap('重写')
  await tap('确定')
  expect(error).toHaveBeenCalledWith('请先签名')
  expect(onConfirm).toHaveBeenCalledOnce()

  // Rewriting also wipes a new drawing, so confirming is refused again and the count stays at one.
  draw()
  await tap('重写')
  await tap('确定')
  expect(onConfirm).toHaveBeenCalledOnce()

  draw()
  await tap('确定')
  // Only the file is passed on now, without the old address. Its size of 5 is the length of
  // "drawn".
  expect(onConfirm.mock.lastCall).toEqual([
    { file: expect.objectContaining({ name: 'signature.png', type: 'image/png', size: 5 }) },
  ])
})

test('a stored signature that does not load cannot be confirmed: a new one is drawn', async () => {
  const root = document.createElement('div')
  createApp(() => h(DrawPanel, { signatureUrl: '/files/lost.png' })).mount(root)
  root.querySelector('img')!.dispatchEvent(new Event('error'))
  await nextTick()
  expect(error).toHaveBeenCalledWith('签名图片加载失败，请重新签名')
  expect(root.querySelector('canvas')).toBeTruthy()
})
