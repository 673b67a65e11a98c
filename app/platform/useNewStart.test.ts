// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { pageWith, settled, startApp, top } from '../testing'
import { push } from './navigator'
import { useBegin } from './page'
import { storage } from './storage'

test('a page opens anew in another team or on another day, unless the user has something there to lose', async () => {
  // Only `Date` is faked. The timers stay real, since showing a page and waiting for it both
  // depend on them.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-21T08:00:00') })
  storage.set('orgIDs', 'team-1')
  let opened = 0
  const counted = (path: string) =>
    pageWith(
      path,
      defineComponent(() => (opened++, () => null)),
    )
  const Check = defineComponent(() => {
    const begin = useBegin()
    opened++
    return () => h('button', { onClick: begin })
  })
  startApp([
    pageWith('/start'),
    counted('/untouched'),
    counted('/form'),
    pageWith('/check', Check),
    { ...counted('/devices'), ofUnit: true },
  ])

  // The steps without a change prove that merely showing a page again opens nothing, and that a
  // change already seen does not count twice. The second step makes 'team-1' into 'team-10', the
  // last one moves the clock by a day.
  const changes = [
    () => undefined,
    () => storage.set('orgIDs', `${storage.get('orgIDs')}0`),
    () => undefined,
    () => vi.setSystemTime(Date.now() + 86_400_000),
  ]
  const openingsOf = async (path: string, isBegun = false) => {
    push(path)
    await settled()
    // This click touches the page. On '/check' it is not enough, because a page with `useBegin`
    // counts as begun only when `begin` is called.
    if (path !== '/untouched') top().click()
    // What is tapped in the moment in which it was drawn does nothing.
    vi.setSystemTime(Date.now() + 1000)
    if (isBegun) top().querySelector<HTMLElement>('main button')!.click()
    const openings: number[] = []
    for (const change of changes) {
      opened = 0
      change()
      // The document is not hidden, so this event shows the top page again, and its listener
      // compares day and team with those of the last time.
      document.dispatchEvent(new Event('visibilitychange'))
      await settled()
      openings.push(opened)
    }
    return openings
  }
  expect(await openingsOf('/untouched')).toEqual([0, 1, 0, 1])
  expect(await openingsOf('/form')).toEqual([0, 0, 0, 0])
  // A touched page with `ofUnit` still opens anew for another team, but not for another day.
  expect(await openingsOf('/devices')).toEqual([0, 1, 0, 0])
  expect(await openingsOf('/check')).toEqual([0, 1, 0, 1])
  expect(await openingsOf('/check', true)).toEqual([0, 0, 0, 0])
  vi.useRealTimers()
})
