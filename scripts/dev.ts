import { spawn } from 'node:child_process'
import { createRequire } from 'node:module'
import { serveSources } from './sources'

const sources = await serveSources(`http://127.0.0.1:${process.env.PORT ?? 8080}`, 5173)
const [address] = sources.resolvedUrls!.local

// The server restarts when it changes, and tells where the pages are. Started without a shell in between, it ends with
// this process.
const tsx = createRequire(import.meta.url).resolve('tsx/cli')
const env = { ...process.env, PUBLIC_URL: address }
const server = spawn(process.execPath, [tsx, 'watch', 'server/main.ts'], { stdio: 'inherit', env })
server.once('exit', code => process.exit(code ?? 0))
process.once('exit', () => server.kill())
