import { execFileSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

/** Installs what is missing; costs nothing when all is there. */
const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  console.log('正在安装依赖，可能需要一两分钟…')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel', 'error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
}
