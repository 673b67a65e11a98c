// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { settled, soon, startApp } from '../testing'

test('the gallery draws its samples without an error', async () => {
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 0, msg: '', data: [] })))
  // Both spies are in place before the app starts, so what is logged while the samples mount
  // counts too.
  const faults = [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')]
  const root = startApp([{ path: '/gallery', title: '', screen: () => import('./Gallery.vue') }])
  const samples = Object.keys(import.meta.glob('./samples/*.vue'))
  await soon(() => expect(root.querySelectorAll('section > article > .about + *')).toHaveLength(samples.length))
  await settled()
  // Comparing the collected calls with an empty list makes a failure print the logged arguments.
  expect(faults.flatMap(fault => fault.mock.calls)).toEqual([])
})
