import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { measureApp } from './bench/app'
import { measureDevices } from './bench/devices'
import { measureLearning } from './bench/learning'
import { holds } from './bench/measure'
import { measureServer } from './bench/server'
import { measureShifts } from './bench/shifts'
import { measureTasks } from './bench/tasks'

// The server on its own, with the demo enterprise, as a phone meets it.
const PORT = 8190
const address = `http://127.0.0.1:${PORT}`
const folder = mkdtempSync(join(tmpdir(), 'bench-'))

async function start() {
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: String(PORT), DATA_DIR: folder, DEMO_PASSWORD: 'Demo1234' },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  await new Promise(resolve => server.stdout.once('data', resolve))
  return server
}

// The first start fills the database. What is measured is every start after it.
const first = await start()
first.kill()
await new Promise(resolve => first.once('exit', resolve))
const server = await start()

try {
  const login = await fetch(`${address}/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ username: 'A1001', password: createHash('md5').update('Demo1234').digest('hex') }),
  })
  const { data } = (await login.json()) as { data: { access_token: string } }

  const figures = [
    ...(await measureApp(address)),
    ...(await measureServer(address, data.access_token, server.pid!)),
    ...(await measureShifts(address, folder)),
    ...(await measureLearning(address, data.access_token, folder)),
    ...(await measureTasks(address, data.access_token, folder, 'user-A1001')),
    ...(await measureDevices(address, data.access_token, folder)),
  ]
  for (const figure of figures) {
    const limit = figure.most === undefined ? `at least ${figure.least}` : `at most ${figure.most}`
    console.log(`${holds(figure) ? '✓' : '✗'} ${figure.name}: ${figure.value.toFixed(1)} ${figure.unit} (${limit})`)
  }
  if (!figures.every(holds)) process.exitCode = 1
} finally {
  server.kill()
  rmSync(folder, { recursive: true, force: true })
}
