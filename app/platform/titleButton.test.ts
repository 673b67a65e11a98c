// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { pageWith, settled, soon, startApp } from '../testing'
import { push } from './navigator'
import { onTitleButton } from './page'

test('a tap on the button of the title bar counts although the page is still loading, and once', async () => {
  let arrive!: () => void
  const signal = new Promise<void>(resolve => (arrive = resolve))
  let taps = 0
  const slow = pageWith(
    '/slow',
    defineComponent(() => (onTitleButton(() => taps++), () => null)),
  )
  // The loader of the screen waits for `signal`, so the page lies on the stack with its title
  // button drawn while no component has registered a listener yet.
  const root = startApp([
    pageWith('/start'),
    { ...slow, button: { text: '···' }, screen: () => signal.then(slow.screen) },
  ])
  const tap = () => root.querySelector<HTMLElement>('.bar-button')!.click()
  push('/slow')
  await settled()
  tap()
  // Early taps are remembered as a flag, not counted: these two make one call once the screen
  // arrives. The later tap reaches the listener directly and makes it 2.
  tap()
  expect(taps).toBe(0)
  arrive()
  await soon(() => expect(taps).toBe(1))
  tap()
  expect(taps).toBe(2)
})
