/*
 * Measures how long a file download takes while 100 logins keep the server busy, and reports both
 * the median and the worst wait.
 */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { logIn } from '../client'
import { median, type Figures } from './measure'

/** Hands out a file again and again while a whole shift logs in at once. */
export async function* measureLogins(address: string, folder: string): Figures {
  const file = `${address}/files/${readdirSync(join(folder, 'files'))[0]}`
  const times: number[] = []
  let waiting = true
  // Job numbers A1001 to A1100, all sent at once.
  const logins = Promise.all(Array.from({ length: 100 }, (_, index) => logIn(address, `A${1001 + index}`)))
  void logins.finally(() => (waiting = false))
  while (waiting) {
    const start = performance.now()
    await (await fetch(file)).arrayBuffer()
    times.push(performance.now() - start)
  }
  // Passes on a failed login, so that no figures are given for it.
  await logins
  yield {
    name: `A file while 100 people log in, asked ${times.length} times`,
    value: median(times),
    unit: 'ms',
    most: 20,
  }
  yield { name: 'The longest wait for it', value: Math.max(...times), unit: 'ms', most: 50 }
}
