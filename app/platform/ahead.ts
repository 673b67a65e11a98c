import { isShell } from './appInfo'

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Brings the files of all pages into the browser's cache while there is a signal, so that they open where there is none. */
export async function loadAhead(): Promise<void> {
  if (import.meta.env.DEV || isShell) return
  await pause(5000)
  const files = await bring('pages.json', reply => reply.json() as Promise<string[]>)
  for (const file of files) await bring(file, reply => reply.arrayBuffer())
}

async function bring<T>(file: string, read: (reply: Response) => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await read(await fetch(import.meta.env.BASE_URL + file, { priority: 'low' }))
    } catch {
      await pause(10_000)
    }
  }
}
