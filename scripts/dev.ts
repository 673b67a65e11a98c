import { spawn } from 'node:child_process'
import { serveSources } from './sources'

// The server restarts when it changes.
const server = spawn('npx', ['tsx', 'watch', 'server/main.ts'], {
  stdio: 'inherit',
  shell: process.platform === 'win32',
})
server.once('exit', code => process.exit(code ?? 0))
process.once('exit', () => server.kill())

const sources = await serveSources(`http://127.0.0.1:${process.env.PORT ?? 8080}`, 5173)
sources.printUrls()
