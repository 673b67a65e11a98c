/*
 * Reads the app's source files and lists the shared components from them, with nothing imported or
 * run.
 */
import { readFileSync, readdirSync } from 'node:fs'
import { basename, join } from 'node:path'

const app = join(import.meta.dirname, '../app')

export interface Described {
  name: string
  /** The subject it belongs to: its folder. */
  subject: string
  purpose: string
}

/**
 * The subject is the first part of the path, so a file directly in the folder has its own name
 * there. Names of .ts files keep their ending.
 */
export const filesIn = (folder: string) =>
  readdirSync(join(app, folder), { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(vue|ts)$/.test(file) && !file.endsWith('.test.ts'))
    .map(file => ({
      name: basename(file, '.vue'),
      subject: file.split(/[\\/]/)[0]!,
      text: readFileSync(join(app, folder, file), 'utf8'),
    }))

/**
 * Takes the first block comment that begins a line and joins it into one line; without one the
 * purpose is empty.
 */
const purposeOf = (text: string) =>
  (/^(?:\/\*\*|<!--)([\s\S]*?)(?:\*\/|-->)/m.exec(text)?.[1] ?? '').replace(/\s*\n( \*)? */g, ' ').trim()

/** The shared components, each with the words at its head. */
export const catalogue = (): Described[] =>
  filesIn('components')
    .filter(({ name }) => /^[A-Z]/.test(name))
    .map(({ name, subject, text }) => ({ name, subject, purpose: purposeOf(text) }))
