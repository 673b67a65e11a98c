// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { pageWith, settled, startApp } from '../testing'
import { back, push } from './navigator'
import { storage } from './storage'

test('a page of the unit that its user has left opens anew, and one on which he writes stays', async () => {
  const opened: string[] = []
  const counted = (path: string) =>
    pageWith(
      path,
      defineComponent(() => (opened.push(path), () => null)),
    )
  storage.set('orgIDs', 'team-1')
  startApp([pageWith('/start'), { ...counted('/devices'), ofUnit: true }, counted('/form')])
  for (const path of ['/devices', '/form']) {
    push(path)
    await settled()
    document.querySelector<HTMLElement>(`[data-path="${path}"]`)!.click()
  }
  storage.set('orgIDs', 'team-2')
  document.dispatchEvent(new Event('visibilitychange'))
  await settled()
  expect(opened).toEqual(['/devices', '/form'])
  back()
  await settled()
  expect(opened).toEqual(['/devices', '/form', '/devices'])
})
