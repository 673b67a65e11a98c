import { isShell } from './appInfo'

/** The app's own files that are in the browser's cache, or on their way there. */
const brought = new Map<string, Promise<void>>()
const styles = new Map<string, Promise<unknown>>()

function once<T>(known: Map<string, Promise<T>>, file: string, work: () => Promise<T>): Promise<T> {
  const running = known.get(file) ?? work()
  known.set(file, running)
  running.catch(() => known.delete(file))
  return running
}

const bring = (file: string, priority: RequestPriority = 'auto') =>
  once(brought, file, async () => {
    const reply = await fetch(import.meta.env.BASE_URL + file, { priority })
    if (!reply.ok) throw new Error(`${file}: ${reply.status}`)
    await reply.arrayBuffer()
  })

const apply = (file: string) =>
  once(
    styles,
    file,
    () =>
      new Promise((resolve, reject) => {
        if (document.querySelector(`link[href$="${file}"]`)) return resolve(undefined)
        const link = Object.assign(document.createElement('link'), {
          rel: 'stylesheet',
          href: import.meta.env.BASE_URL + file,
          onload: resolve,
        })
        link.onerror = reason => {
          link.remove()
          reject(reason)
        }
        document.head.append(link)
      }),
  )

/**
 * Every `import()` of the built app comes through here, with the files that it needs. They are brought first:
 * a browser never asks again for a module that it once failed to load.
 */
export async function load<Module>(run: () => Promise<Module>, files: string[] = []): Promise<Module> {
  await Promise.all(files.map(file => bring(file)))
  await Promise.all(files.filter(file => file.endsWith('.css')).map(apply))
  return run()
}

/** Tries again until there is a signal. */
async function insist<T>(work: () => Promise<T>): Promise<T | undefined> {
  for (;;) {
    try {
      return await work()
    } catch (reason) {
      // Anything but a lost connection stays as it is: a newer version of the app has other files.
      if (!(reason instanceof TypeError)) return undefined
      await pause(10_000)
    }
  }
}
const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * Brings the files of all pages while there is a signal, so that they open where there is none. `isFree` tells whether
 * nobody waits for something else: only then, and not before the first page has all that it needs.
 */
export async function loadAhead(isFree: () => boolean): Promise<void> {
  if (import.meta.env.DEV || isShell) return
  for (let seconds = 0; seconds < 5; seconds = isFree() ? seconds + 1 : 0) await pause(1000)
  const list =
    (await insist(async () => (await fetch(`${import.meta.env.BASE_URL}pages.json`)).json() as Promise<string[]>)) ?? []
  // Two lines stay free for what the user asks for next.
  await Promise.all(
    Array.from({ length: 4 }, async () => {
      for (let file = list.shift(); file; file = list.shift()) {
        while (!isFree()) await pause(1000)
        await insist(() => bring(file!, 'low'))
      }
    }),
  )
}
