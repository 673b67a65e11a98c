import { execFileSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

/** Installs what is missing; costs nothing when all is there. */
const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  execFileSync('npm', ['ci', '--no-audit', '--no-fund'], { stdio: 'inherit', shell: process.platform === 'win32' })
}
