// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { settled, startApp } from '../testing'

test('the gallery draws its samples without an error', async () => {
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 0, msg: '', data: [] })))
  const faults = [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')]
  const root = startApp([{ path: '/gallery', title: '', screen: () => import('./Gallery.vue') }])
  const samples = Object.keys(import.meta.glob('./samples/*.vue'))
  await vi.waitFor(
    () => expect(root.querySelectorAll('section > article > .about + *')).toHaveLength(samples.length),
    50_000,
  )
  await settled()
  expect(faults.flatMap(fault => fault.mock.calls)).toEqual([])
}, 60_000)
