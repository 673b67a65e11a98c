import { spawn } from 'node:child_process'
import { createRequire } from 'node:module'
import { serveSources } from './sources'

// The server restarts when it changes. Started without a shell in between, it ends with this process.
const tsx = createRequire(import.meta.url).resolve('tsx/cli')
const server = spawn(process.execPath, [tsx, 'watch', 'server/main.ts'], { stdio: 'inherit' })
server.once('exit', code => process.exit(code ?? 0))
process.once('exit', () => server.kill())

const sources = await serveSources(`http://127.0.0.1:${process.env.PORT ?? 8080}`, 5173)
sources.printUrls()
