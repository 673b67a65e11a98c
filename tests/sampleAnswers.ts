import type { TSchema } from '@sinclair/typebox'
import { today } from '../app/core/dates'
import { endpoints } from '../contract/endpoints'
import type { Endpoint } from '../contract/core/endpoint'

const texts: Record<string, string> = {
  day: '2024-05-06',
  instant: '2024-05-06 07:08:09',
  until: '2024-05-06 07:08:09',
  file: '/files/sample.png',
}

/**
 * Something that fits a schema, with a row in every list and no number 0: what a page shows of it is not what it shows
 * of nothing.
 */
function sampleOf(schema: TSchema, code: number, name = ''): unknown {
  const { const: value, anyOf, properties, patternProperties, items, type, format, $ref } = schema
  if (value !== undefined) return value
  if (anyOf) return sampleOf(anyOf[0], code, name)
  if (properties)
    return Object.fromEntries(
      Object.entries<TSchema>(properties)
        // A row of its own kind within a row: once is enough.
        .filter(([, field]) => !field.$ref && !field.items?.$ref)
        .map(([key, field]) => [key, sampleOf(field, code, key)]),
    )
  if (patternProperties) return { 1: sampleOf(Object.values<TSchema>(patternProperties)[0]!, code, name) }
  if (type === 'array') return items.$ref ? [] : [sampleOf(items, code, name)]
  if (type === 'boolean') return true
  // A clock that runs out while the page is looked at would change it.
  if (name === 'secondsLeft') return 1800
  // Somebody who works by day.
  if (/^(workingDay|shiftDay|lastCalledDay)$/.test(name)) return today()
  if (type === 'integer') return code
  if (type === 'number') return 1
  if (type === 'null' || $ref) return null
  if (format && texts[format]) return texts[format]
  // The top of a tree.
  if (name === 'parentId') return ''
  if (/time$/i.test(name)) return texts.instant
  if (/date$/i.test(name)) return texts.day
  return '1'
}

/** An answer for everything that can be asked, by its path. */
export const sampleAnswers = (code: number) =>
  Object.fromEntries(
    Object.entries<Endpoint>(endpoints)
      .filter(([name]) => name.startsWith('GET '))
      .map(([name, { out }]) => [name.slice(4), { code: 0, msg: '', data: sampleOf(out, code) }]),
  )
