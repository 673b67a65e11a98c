/*
 * Starts the server on a small app folder made for the purpose and checks the headers that decide
 * what a browser may run, keep and share with other origins. Nearly all tests send their requests
 * through `ask`; the last one changes the settings in memory and asks a function directly. The
 * folder is removed at the end.
 */
import { createHash } from 'node:crypto'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { start } from './start'
import { isOpenToPhones } from './core/origins'
import { dataFolder, settings } from './core/settings'

const app = mkdtempSync(join(tmpdir(), 'app-'))
afterAll(() => rmSync(app, { recursive: true }))
/**
 * Used both in the page and for the expected hash. A policy hash covers the exact text between the
 * tags, so one added space would already give a different one.
 */
const script = 'document.title = 1'
for (const folder of ['assets', 'static']) mkdirSync(join(app, folder))
writeFileSync(join(app, 'index.html'), `<script>${script}</script><script src="assets/a.js"></script>`)
writeFileSync(join(app, 'assets/a.js'), '')
writeFileSync(join(app, 'static/a.svg'), '<svg/>')
const server = await start(app)
writeFileSync(join(dataFolder, 'files/a.png'), 'a')
/**
 * `inject` hands the request to the server within the process, so no port is opened.
 */
const ask = (url: string, headers = {}, method: 'GET' | 'OPTIONS' = 'GET') => server.inject({ url, headers, method })

test("the app's page runs its own code only, and a document that it shows brings nothing from elsewhere", async () => {
  const policyOf = async (url: string) => String((await ask(url)).headers['content-security-policy'])
  const page = await policyOf('/')
  const hash = createHash('sha256').update(script).digest('base64')
  expect(page).toContain(`script-src 'self' 'wasm-unsafe-eval' 'sha256-${hash}';`)
  expect(page).toContain("frame-ancestors 'self' https://localhost capacitor://localhost")
  expect(page).not.toContain('default-src')
  // With this parameter the page gets a `default-src`, which the plain page must not have.
  expect(await policyOf('/?_xdoc=a.docx')).toContain("default-src 'self' blob: data:")
})

test.each([
  ['/', /no-cache/],
  ['/assets/a.js', /max-age=31536000, immutable/],
  ['/static/a.svg', /max-age=86400, stale-while-revalidate/],
  ['/files/a.png', /max-age=31536000, immutable/],
  ['/Banner/query', /no-store/],
])('%s is kept as long as it holds', async (url, lifetime) => {
  const { headers } = await ask(url)
  expect(headers['cache-control']).toMatch(lifetime)
  // No browser guesses that an uploaded file is a page.
  if (url.startsWith('/files')) expect(headers['x-content-type-options']).toBe('nosniff')
})

test('the packaged app may ask and show pictures, pages from elsewhere may not', async () => {
  // What a browser sends ahead of a cross-origin `PUT` with a `token` header. Only if the answer
  // allows both does the real request follow.
  const preflight = { 'access-control-request-method': 'PUT', 'access-control-request-headers': 'token' }
  for (const origin of ['https://localhost', 'capacitor://localhost']) {
    const { statusCode, headers } = await ask('/User/modifyAvatar', { origin, ...preflight }, 'OPTIONS')
    expect([statusCode, headers['access-control-allow-origin']]).toEqual([204, origin])
    expect(headers['access-control-allow-methods']).toContain('PUT')
    expect(headers['access-control-allow-headers']).toBe('token')
    expect((await ask('/getLoginUser', { origin })).headers['access-control-allow-origin']).toBe(origin)
  }
  // Without the allowing header a browser does not send the real request.
  const others = await ask('/User/modifyAvatar', { origin: 'https://elsewhere.example', ...preflight }, 'OPTIONS')
  expect([others.statusCode, others.headers['access-control-allow-origin']]).toEqual([404, undefined])
  // The answer for an uploaded file depends on who asks, and `Vary` makes caches keep such answers
  // apart. That for an asset does not.
  const varying = await Promise.all(['/files/a.png', '/assets/a.js'].map(async url => (await ask(url)).headers.vary))
  expect(varying.map(vary => String(vary).includes('Origin'))).toEqual([true, false])
})

test('whatever is not there is told to a person in words, and to the app as an answer', async () => {
  expect((await ask('/files/none.pdf', { accept: 'text/html' })).payload).toBe('文件不存在')
  expect((await ask('/none')).json()).toEqual({ code: 404, msg: '请求的地址不存在' })
})

test('phones open files where the server is known by a safe address', () => {
  // A copy, because `settings` is one shared object that is changed in place below and gets its
  // values back at the end.
  const known = { ...settings }
  // Both values are set on each call, so none carries over from the call before.
  const isOpen = (publicUrl?: string, trustedProxy = '') => {
    Object.assign(settings, { publicUrl, trustedProxy })
    return isOpenToPhones()
  }
  // A public address decides by its scheme: `https` is enough, and `http` is refused even with a
  // proxy. Only without an address does the proxy count.
  expect([isOpen(), isOpen('https://a'), isOpen('http://a', '::1'), isOpen(undefined, '::1')]).toEqual([
    false,
    true,
    false,
    true,
  ])
  Object.assign(settings, known)
})
