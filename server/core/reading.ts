/*
 * Builds, from a schema, a function that converts one value sent by a phone or throws a `Refusal`
 * naming the field. The schema is walked once, when `reader` is called: `readerOf` deals with
 * null, `readerOfKind` picks a reader by kind, and objects, lists and unions build readers for
 * their parts in the same way. The resulting closures keep no state between calls, so one reader
 * can serve many requests. `inQuery` is handed down to the parts, since empty text and bracketed
 * names are treated differently there.
 */
import { Kind, OptionalKind, type TArray, type TObject, type TSchema } from '@sinclair/typebox'
import { fromHundredths, hundredths } from '../../contract/core/amounts'
import { isYear } from '../../contract/core/years'
import { day, hasTime, instant, parseDate } from './dates'
import { Refusal } from './refusal'

type Read = (value: unknown, name: string) => unknown

const bad = (name: string): never => {
  throw new Refusal(`参数不正确：${name}`)
}

/** What arrives as text or as a number, as text. */
const written = (value: unknown, name: string): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : bad(name)

/**
 * Turns what phones send into what an endpoint takes: numbers and lists that arrive as text, dates
 * in their many forms, and nothing that the endpoint does not know. In a query an empty text means
 * no filter; in a body it is a value.
 */
export function reader(schema: TSchema, inQuery: boolean): (value: unknown) => unknown {
  const read = readerOf(schema, inQuery)
  return value => read(value, '请求')
}

/**
 * Null is settled before the kind: a nullable code sent as '' becomes null here, where the number
 * reader would refuse it.
 */
function readerOf(schema: TSchema, inQuery: boolean): Read {
  const read = readerOfKind(schema, inQuery)
  if (!schema.nullable) return read
  return (value, name) => (value === null || (value === '' && schema.type !== 'string') ? null : read(value, name))
}

function readerOfKind(schema: TSchema, inQuery: boolean): Read {
  // A literal may carry a type too, so `const` comes before the switch. It is compared as text but
  // answered from the schema: '1' sent for the literal 1 gives the number 1.
  if (schema.const !== undefined)
    return (value, name) => (written(value, name) === String(schema.const) ? schema.const : bad(name))
  if (schema.anyOf) return choice(schema.anyOf.map((item: TSchema) => readerOf(item, inQuery)))
  switch (schema.type) {
    case 'object':
      return object(schema as TObject, inQuery)
    case 'array':
      return list(schema as TArray, inQuery)
    case 'string':
      return (formats[schema.format as string] ?? text)(schema)
    case 'integer':
      return number(schema, Number.isInteger)
    case 'number':
      return number(schema, schema.format === 'amount' ? hasTwoDecimals : Number.isFinite)
    case 'boolean':
      return boolean
    case 'null':
      return () => null
  }
  if (schema[Kind] === 'Unknown' || schema[Kind] === 'Any') return value => value
  // Thrown while the reader is built, not when a value is read; a new kind of schema needs a case
  // above.
  throw new Error(`No reader for ${JSON.stringify(schema)}`)
}

function object(schema: TObject, inQuery: boolean): Read {
  const fields = Object.entries(schema.properties).map(([name, field]) => ({
    name,
    read: readerOf(field, inQuery),
    optional: field[OptionalKind] === 'Optional',
    preset: field.default,
    keepsEmpty: field.type === 'string' && !field.format && !inQuery,
  }))
  return (value, outer) => {
    if (typeof value !== 'object' || value === null || Array.isArray(value)) return bad(outer)
    // Filled from the fields of the schema alone, which is how unknown ones are dropped.
    const result: Record<string, unknown> = {}
    for (const field of fields) {
      const fields = value as Record<string, unknown>
      const sent = field.name in fields || !inQuery ? fields[field.name] : fields[`${field.name}[]`]
      // Empty text counts as missing if the field is optional or has a preset, except for a plain
      // text in a body. Otherwise the field's own reader decides about it.
      const missing =
        sent === undefined || (sent === '' && !field.keepsEmpty && (field.optional || field.preset !== undefined))
      // An optional field sent as null gets its preset, or no key at all. A required one still
      // goes to its reader, as it may be nullable.
      if (!missing && !(sent === null && field.optional)) result[field.name] = field.read(sent, field.name)
      else if (field.preset !== undefined) result[field.name] = field.preset
      else if (!field.optional) bad(field.name)
    }
    return result
  }
}

function list(schema: TArray, inQuery: boolean): Read {
  const read = readerOf(schema.items, inQuery)
  return (value, name) => {
    // Text is split at commas and empty pieces fall away: 'a,,b' gives two items, null or '' none.
    const items = Array.isArray(value)
      ? value
      : written(value ?? '', name)
          .split(',')
          .filter(Boolean)
    if (items.length > (schema.maxItems ?? 5000)) bad(name)
    return items.map(item => read(item, name))
  }
}

const choice =
  (readers: Read[]): Read =>
  (value, name) => {
    // The first form that fits wins, so the order in the union matters. What a form throws is
    // dropped, even that a text is too long, and the common refusal comes at the end.
    for (const read of readers) {
      try {
        return read(value, name)
      } catch {
        /* the next form may fit */
      }
    }
    return bad(name)
  }

/**
 * Goes to hundredths and back: 12.5 returns as it was, 0.125 does not.
 */
const hasTwoDecimals = (value: number) => Number.isFinite(value) && fromHundredths(hundredths(value)) === value

const number =
  (schema: TSchema, fits: (value: number) => boolean): Read =>
  (value, name) => {
    // `Number(' ')` is 0, so blank text is made NaN, which none of the checks below lets through.
    const read =
      typeof value === 'number' ? value : typeof value === 'string' && value.trim() ? Number(value) : Number.NaN
    return fits(read) && read >= (schema.minimum ?? -1e13) && read <= (schema.maximum ?? 1e13) ? read : bad(name)
  }

const yes: unknown[] = [true, 'true', 1, '1']
const no: unknown[] = [false, 'false', 0, '0']
const boolean: Read = (value, name) => yes.includes(value) || (no.includes(value) ? false : bad(name))

const text =
  (schema: TSchema): Read =>
  (value, name) => {
    const read = written(value, name)
    // In characters, as the fields count them: some are two units long.
    if ([...read].length > (schema.maxLength ?? 10_000)) throw new Refusal(`内容过长：${name}`)
    return read
  }

/**
 * The value as sent goes along with the parsed date, because `until` must know whether a time was
 * written: '2024-03-05' becomes 23:59:59, '2024-03-05 8:00' stays at 08:00:00.
 */
const date = (write: (date: Date, sent: unknown) => string) => (): Read => (value, name) => {
  const read = parseDate(written(value, name))
  return read && isYear(read.getFullYear()) ? write(read, value) : bad(name)
}

/**
 * By the `format` of a string schema; one that is not listed here is read as plain text.
 */
const formats: Record<string, (schema: TSchema) => Read> = {
  id: () => (value, name) => /^[\w-]{1,64}$/.exec(written(value, name))?.[0] ?? bad(name),
  day: date(day),
  instant: date(instant),
  until: date((read, sent) => (hasTime(sent) ? instant(read) : `${day(read)} 23:59:59`)),
  /** Own files are stored without the host, so that a changed address breaks no picture. */
  file: () => (value, name) =>
    /^(?:https?:\/\/[^/]+)?(\/(?:files|static)\/[\w./-]+)$/.exec(written(value, name))?.[1] ?? bad(name),
}
