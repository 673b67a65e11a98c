import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, statSync } from 'node:fs'

/** Installs what is missing; costs nothing when all is there. */
const installed = 'node_modules/.package-lock.json'
const { dependencies, devDependencies } = JSON.parse(readFileSync('package.json', 'utf8'))
const isThere = name => existsSync(`node_modules/${name}/package.json`)
if (
  !existsSync(installed) ||
  statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs ||
  !Object.keys({ ...dependencies, ...devDependencies }).every(isThere)
) {
  console.log('正在安装依赖，可能需要一两分钟…')
  // The app is built where it runs, also where NODE_ENV says that it is in use.
  execFileSync('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel', 'error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
}
