import { spawn } from 'node:child_process'

// The app with live reload on port 5173, and the server behind it, which restarts when it changes.
const run = (...command) => spawn('npx', command, { stdio: 'inherit', shell: process.platform === 'win32' })
const running = [run('tsx', 'watch', 'server/main.ts'), run('vite')]
for (const child of running) child.once('exit', () => running.forEach(other => other.kill()))
