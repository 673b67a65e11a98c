/*
 * Starts a server on a temporary folder, fills it with a year of records and prints figures
 * against their limits. The server runs twice: once to create the database, then, after `growYear`
 * has written to it, for the measuring. One missed limit or failed measurement makes the exit code
 * 1, but the rest still runs.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { measureApp } from './bench/app'
import { measureLearning } from './bench/learning'
import { measureLists } from './bench/lists'
import { measureLogins } from './bench/logins'
import { holds, type Figures } from './bench/measure'
import { measureServer } from './bench/server'
import { measureShifts } from './bench/shifts'
import { measureTasks } from './bench/tasks'
import { growYear } from './bench/year'
import { logIn } from './client'

// The server on its own, with a year of records of 5,000 people, as a phone meets it.
const PORT = 8190
const address = `http://127.0.0.1:${PORT}`
const folder = mkdtempSync(join(tmpdir(), 'bench-'))

async function start() {
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: String(PORT), DATA_DIR: folder, DEMO_PASSWORD: 'Demo1234' },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // The first output is taken as the sign that the server is ready.
  await new Promise(resolve => server.stdout.once('data', resolve))
  return server
}

async function print(figures: Figures): Promise<void> {
  try {
    for await (const figure of figures) {
      const limit = figure.most === undefined ? `at least ${figure.least}` : `at most ${figure.most}`
      console.log(`${holds(figure) ? '✓' : '✗'} ${figure.name}: ${figure.value.toFixed(1)} ${figure.unit} (${limit})`)
      // Setting `exitCode` instead of exiting lets the other figures follow and the cleanup below
      // run.
      if (!holds(figure)) process.exitCode = 1
    }
  } catch (reason) {
    console.log('✗ The next figure could not be measured:', reason)
    process.exitCode = 1
  }
}

// The first start fills the database with the demo mine.
const first = await start()
first.kill()
// The first server must be gone before `growYear` changes its database.
await new Promise(resolve => first.once('exit', resolve))
growYear(folder)
const server = await start()

try {
  const { token } = await logIn(address, 'A1001')
  // These are async generators: calling them runs nothing yet, so each starts its work only when
  // `print` reaches it and they do not disturb each other.
  for (const measure of [
    measureApp(address),
    measureServer(address, token, server.pid!),
    measureLists(address),
    measureLogins(address, folder),
    measureShifts(address, folder),
    measureLearning(address, token, folder),
    measureTasks(address, token, folder, 'user-A1001'),
  ])
    await print(measure)
} finally {
  server.kill()
  rmSync(folder, { recursive: true, force: true })
}
