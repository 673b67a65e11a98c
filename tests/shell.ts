import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll } from 'vitest'
import { address, phone } from './browser'

/** Where the shell's own pages lie on an Android phone. */
export const SHELL = 'https://localhost'
const OWN_FILES = '/_capacitor_file_'
export const onPhone = (path: string) => SHELL + OWN_FILES + path

const folder = mkdtempSync(join(tmpdir(), 'shell-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--mode', 'phone', '--outDir', folder], {
  env: { ...process.env, NODE_ENV: 'production', VITE_SERVER: address },
  stdio: 'pipe',
})

type Answers = Record<string, (options: never) => unknown>

/** The packaged app in a phone whose services the test plays: each answers under its plugin and method, such as `App.exitApp`. */
export async function shell(answers: Answers) {
  const opened = await phone()
  const { page, context } = opened
  const calls: [string, unknown][] = []
  // The server of the tests runs on this machine, which the browser would ask about.
  await context.grantPermissions(['local-network-access'], { origin: SHELL })
  await context.route(`${SHELL}/**`, route => {
    const path = decodeURIComponent(new URL(route.request().url()).pathname)
    // What lies on the phone itself.
    if (path.startsWith(OWN_FILES)) return route.fulfill({ path: path.slice(OWN_FILES.length) })
    return route.fulfill({ path: join(folder, path === '/' ? 'index.html' : path) })
  })
  await page.exposeFunction('phoneDoes', (name: string, options: never) => {
    calls.push([name, options])
    return answers[name]?.(options)
  })
  await page.addInitScript(playBridge, Object.keys(answers))
  await page.addInitScript(() => {
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('privacyAccepted', 'true')
  })
  return { ...opened, calls, fire: (event: string, data: object) => fire(page, event, data) }
}

const fire = (page: Page, event: string, data: object) =>
  page.evaluate(([event, data]) => (window as never as Played).listeners[event]?.(data), [event, data] as const)

interface Played {
  listeners: Record<string, (data: object) => void>
  phoneDoes: (name: string, options: unknown) => Promise<unknown>
}

/** Runs in the page before the app does, as the shell's own script would. */
function playBridge(names: string[]): void {
  const played = window as never as Played
  played.listeners = {}
  const plugins = [...new Set(names.map(name => name.split('.')[0]!))]
  Object.assign(window, {
    androidBridge: {},
    Capacitor: {
      getPlatform: () => 'android',
      PluginHeaders: plugins.map(name => ({
        name,
        methods: [
          ...names
            .filter(known => known.startsWith(`${name}.`))
            .map(known => ({ name: known.split('.')[1], rtype: 'promise' })),
          { name: 'addListener', rtype: 'callback' },
          { name: 'removeListener', rtype: 'callback' },
        ],
      })),
      nativePromise: (plugin: string, method: string, options: unknown) =>
        played.phoneDoes(`${plugin}.${method}`, options),
      nativeCallback(plugin: string, method: string, options: { eventName: string }, callback: () => void) {
        if (method === 'addListener') played.listeners[`${plugin}.${options.eventName}`] = callback
        return Promise.resolve('1')
      },
    },
  })
}
