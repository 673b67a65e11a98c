// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { fire, type Entry } from './stack'
import { useLandscape } from './orientation'
import { ENTRY } from './page'

const aMoment = () => new Promise(resolve => setTimeout(resolve, 10))

test('where the screen stays upright the page turns, but only while it is shown', async () => {
  const refusals: (() => void)[] = []
  const asked: string[] = []
  // Each promise stays pending until the test calls its stored refusal, so the test decides when
  // the screen says no.
  const lock = (orientation: string) => (
    asked.push(orientation),
    new Promise((_resolve, refuse) => refusals.push(() => refuse(new Error('not here'))))
  )
  Object.defineProperty(screen, 'orientation', { value: { lock } })
  const entry = { look: { turned: false }, listeners: new Map() } as unknown as Entry
  const page = createApp({ setup: () => (useLandscape(), () => null) }).provide(ENTRY, entry)
  page.mount(document.createElement('div'))

  fire(entry, 'show')
  // Even with no delay the lock is asked for from a timer, so `refusals[0]` exists only after this
  // wait.
  await aMoment()
  refusals[0]!()
  await aMoment()
  expect(entry.look.turned).toBe(true)
  fire(entry, 'hide')
  // No wait is needed: leaving turns the page back at once, before the portrait lock is answered.
  expect(entry.look.turned).toBe(false)
  expect(asked).toEqual(['landscape-primary', 'portrait-primary'])

  // Left before the refusal is there.
  fire(entry, 'show')
  await aMoment()
  page.unmount()
  // Refusing the earlier, settled promises again does nothing; the pending landscape one now meets
  // `isLeft` and must not turn the page.
  refusals.forEach(refuse => refuse())
  await aMoment()
  expect(entry.look.turned).toBe(false)
})
