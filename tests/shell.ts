import { execFileSync } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect } from 'vitest'
import { fireHere, isHeard, playBridge } from './bridge'
import { address, phone } from './browser'
import { pluginsOf, servicesOf, type Answers } from './plugins'

/** Where the shell's own pages lie on an Android phone. */
export const SHELL = 'https://localhost'
const OWN_FILES = '/_capacitor_file_'
export const onPhone = (path: string) => SHELL + OWN_FILES + path

const folder = mkdtempSync(join(tmpdir(), 'shell-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--mode', 'phone', '--outDir', folder], {
  env: { ...process.env, NODE_ENV: 'production', VITE_SERVER: `${address}/` },
  stdio: 'pipe',
})

const browsers = {
  android: 'Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36 Chrome/120.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148',
}

/** An iPhone hands over videos and sound without a status. */
function dropStatus(): void {
  const ask = window.fetch
  window.fetch = async (...request) => {
    const reply = await ask(...request)
    const isMedia = reply.url.includes('/_capacitor_file_') && /\.(m4v|mov|mp4|m4a|mp3|wav)$/.test(reply.url)
    return isMedia && reply.ok ? Object.defineProperties(reply, { status: { value: 0 }, ok: { value: false } }) : reply
  }
}

/** An Android shell ends full screen as soon as it begins, unless the activity shows it itself. */
const activity = readFileSync('android/app/src/main/java/com/korvane/teams/MainActivity.java', 'utf8')
const endFullScreen = () =>
  document.addEventListener('fullscreenchange', () => document.fullscreenElement && document.exitFullscreen())

/** The packaged app on a phone of this kind. `answers` are those of its services that the test gives itself. */
export async function shell(answers: Answers = {}, kind: Partial<Parameters<typeof servicesOf>[0]> = {}) {
  const services = servicesOf({ system: 'android', ...kind })
  const opened = await phone({ userAgent: browsers[services.system] })
  const { page, context } = opened
  const fire = (event: string, data: object) => page.evaluate(fireHere, [event, data] as const)
  const plugins = { ...pluginsOf(services, fire), ...answers }
  const calls: [string, unknown][] = []
  // The server of the tests runs on this machine, which the browser would ask about.
  await context.grantPermissions(['local-network-access'], { origin: SHELL })
  await context.route(`${SHELL}/**`, route => {
    const path = decodeURIComponent(new URL(route.request().url()).pathname)
    // What lies on the phone itself.
    if (path.startsWith(OWN_FILES)) {
      const file = path.slice(OWN_FILES.length)
      return route.fulfill(existsSync(file) ? { path: file } : { status: 404 })
    }
    return route.fulfill({
      path: join(folder, path === '/' ? 'index.html' : path),
      // An iPhone knows no such ending, and runs nothing of an unknown type.
      contentType: path.endsWith('.mjs') ? 'application/octet-stream' : undefined,
    })
  })
  await page.exposeFunction('phoneDoes', (name: string, options: never) => {
    calls.push([name, options])
    return plugins[name]?.(options)
  })
  await page.addInitScript(playBridge, [services.system, Object.keys(plugins), services.link] as const)
  if (services.system === 'ios') await page.addInitScript(dropStatus)
  else if (!/setWebChromeClient\(new FullScreenClient/.test(activity)) await page.addInitScript(endFullScreen)
  return {
    ...opened,
    calls,
    services,
    /** A phone keeps what happens until somebody listens. */
    async fire(event: string, data: object): Promise<void> {
      await expect.poll(() => page.evaluate(isHeard, event)).toBe(true)
      await fire(event, data)
    },
    /** Starts the app anew, as after it was closed. */
    async start(): Promise<void> {
      await page.goto('about:blank')
      services.isRegistered = false
      await page.goto(SHELL)
    },
  }
}
