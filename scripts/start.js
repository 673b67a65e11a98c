import { spawnSync } from 'node:child_process'
import { takePort } from '../server/core/port.js'

// An older server may still run, with these files and this database.
await takePort()
await import('./install.js')

console.log('正在构建应用…')
const build = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn']
const { status } = spawnSync(process.execPath, build, { stdio: 'inherit' })
if (status !== 0) process.exit(status ?? 1)

// Whoever ends npm means the server, and nothing else would tell it.
const parent = process.ppid
setInterval(() => process.ppid === parent || process.kill(process.pid, 'SIGTERM'), 1000).unref()

const { register } = await import('tsx/esm/api')
register()
await import('../server/main.ts')
