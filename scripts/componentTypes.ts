import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'

/** Tells the type check which components templates may use without an import. The kit declares its own. */
const components = join(import.meta.dirname, '../app/components')
const file = `${components}.d.ts`

const lines = readdirSync(components, { recursive: true, encoding: 'utf8' })
  .filter(path => path.endsWith('.vue'))
  .map(path => `    ${basename(path, '.vue')}: typeof import('./components/${path.replaceAll('\\', '/')}')['default']`)
  .sort()
const text = `import 'vant'\n\ndeclare module 'vue' {\n  interface GlobalComponents {\n${lines.join('\n')}\n  }\n}\n`
if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text)
