/*
 * Reads components and stylesheets as plain text and searches them with regular expressions, so no
 * browser or CSS parser takes part. Both tests expect an empty list, which makes a failure print
 * the names at fault.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const app = join(import.meta.dirname, '..')
const read = (file: string) => readFileSync(join(app, file), 'utf8')
/**
 * A name counts only when an opening brace follows before any closing one. In `.card { background:
 * url(a.png) }` that gives `card` but not `png`.
 */
const classesIn = (css: string) =>
  new Set([...css.replace(/\/\*.*?\*\//gs, '').matchAll(/\.([a-z][\w-]*)(?=[^{}]*\{)/g)].map(([, name]) => name!))

/** Things with one meaning everywhere, which a screen may refine. */
const things = ['card', 'cards', 'sub', 'title', 'text-button', 'page-footer', 'back', 'light']

test('no component has a class of its own under the name of a global one: it would get that look too', () => {
  const shared = [...classesIn(read('styles/base.css'))].filter(
    name => !things.includes(name) && !name.startsWith('van-'),
  )
  const clashes = readdirSync(app, { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.vue'))
    .flatMap(file => {
      const own = classesIn(read(file).split(/<style[^>]*>/)[1] ?? '')
      return shared.filter(name => own.has(name)).map(name => `${file}: .${name}`)
    })
  expect(clashes).toEqual([])
})

test('no style uses a selector that web views of 2020 do not know: they would leave out all that it is for', () => {
  // A stylesheet has no `<style` to split at, so its last piece is the whole text.
  const unknown = readdirSync(app, { recursive: true, encoding: 'utf8' }).filter(
    file =>
      /\.(vue|css)$/.test(file) &&
      /^[^/\n]*:(has|is|where)\([^\n]*[{,]$/m.test(read(file).split('<style').slice(-1)[0]!),
  )
  expect(unknown).toEqual([])
})
