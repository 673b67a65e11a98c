import { readFileSync, readdirSync } from 'node:fs'
import { basename, join } from 'node:path'

const app = join(import.meta.dirname, '../app')

export interface Described {
  name: string
  /** The subject it belongs to: its folder. */
  subject: string
  purpose: string
  /** Some page of the app shows it. */
  isDrawn: boolean
}

const filesIn = (folder: string) =>
  readdirSync(join(app, folder), { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(vue|ts)$/.test(file) && !file.endsWith('.test.ts'))
    .map(file => ({ file: join(folder, file), text: readFileSync(join(app, folder, file), 'utf8') }))

const purposeOf = (text: string) =>
  (/^(?:\/\*\*|<!--)([\s\S]*?)(?:\*\/|-->)/m.exec(text)?.[1] ?? '').replace(/\s*\n( \*)? */g, ' ').trim()

/** The shared components, each with the words at its head. */
export function catalogue(): Described[] {
  const components = filesIn('components').map(({ file, text }) => ({
    name: basename(file, '.vue'),
    subject: file.split(/[\\/]/)[1]!,
    text,
  }))
  const drawn = new Set<string>()
  // What a page draws may draw others.
  for (let texts = ['features', 'platform'].flatMap(filesIn).map(({ text }) => text); texts.length;) {
    const words = new Set(texts.join().match(/\w+/g))
    const found = components.filter(({ name }) => !drawn.has(name) && words.has(name))
    found.forEach(({ name }) => drawn.add(name))
    texts = found.map(({ text }) => text)
  }
  return components
    .filter(({ name }) => /^[A-Z]/.test(name))
    .map(({ name, subject, text }) => ({ name, subject, purpose: purposeOf(text), isDrawn: drawn.has(name) }))
}
