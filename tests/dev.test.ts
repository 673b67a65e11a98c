/*
 * Runs the app from its sources through a Vite server that stands in front of the one from
 * tests/browser.ts. Port 0 lets the system choose a free port, so `from` can be put together only
 * after the start, and both tests open their pages there. The cache lies in a temporary directory
 * of its own, which goes once the server is closed.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ViteDevServer } from 'vite'
import { serveSources } from '../scripts/sources'
import { address, logIn, phone, top } from './browser'

const cache = mkdtempSync(join(tmpdir(), 'vite-'))
let sources: ViteDevServer
let from: string
beforeAll(async () => {
  process.env.VITE_CACHE = cache
  sources = await serveSources(address, 0)
  from = `http://127.0.0.1:${(sources.httpServer!.address() as AddressInfo).port}`
})
afterAll(async () => {
  await sources.close()
  rmSync(cache, { recursive: true })
})

test('pages, pictures and documents are served from their sources, and the rest by the server', async () => {
  const { page, faults } = await logIn('A1001', undefined, from)
  await top(page)
    .getByText(/^我的待办/)
    .waitFor()
  // A picture that has finished loading without a width is one that failed; those still on their
  // way are not counted.
  const broken = await page.evaluate(() =>
    [...document.images].filter(({ complete, naturalWidth }) => complete && !naturalWidth).map(({ src }) => src),
  )
  expect([broken, faults]).toEqual([[], []])
  // Also under a first word that is new since the start.
  expect(await (await fetch(`${from}/Brand/new`)).json()).toMatchObject({ code: 404 })
  await page.goto(`${from}/?_xdoc=${encodeURIComponent(`${from}/files/none.docx`)}`)
  await page.getByRole('button', { name: '重试' }).waitFor()
})

test('the gallery needs no login, and tells what each component is for', async () => {
  const { page } = await phone()
  await page.goto(`${from}/#/pages/gallery`)
  await page.getByText('The pictures of a record. A tap shows them large.').waitFor()
  await page.getByRole('heading', { name: 'unused' }).waitFor()
  await page.waitForLoadState('networkidle')
  expect(page.url()).toContain('/gallery')
})
