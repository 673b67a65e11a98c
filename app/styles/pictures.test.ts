/*
 * Searches the templates as text for picture tags without an `alt`, which may be bound or empty.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const app = join(import.meta.dirname, '..')

test('every picture says what it stands for, or that it only adorns', () => {
  const silent = readdirSync(app, { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.vue') && !file.endsWith('AppPicture.vue'))
    .flatMap(file => {
      // Attribute values are emptied first, because a `>` inside one, as in an arrow function,
      // would end the tag too early.
      const template = readFileSync(join(app, file), 'utf8').replace(/"[^"]*"/g, '""')
      const pictures = template.match(/<(img|AppPicture|van-image)\s[^>]*>/g) ?? []
      return pictures.filter(picture => !/\salt=/.test(picture.replace(/:alt=/, 'alt='))).map(() => file)
    })
  expect(silent).toEqual([])
})
