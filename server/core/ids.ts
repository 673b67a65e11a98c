import { randomBytes } from 'node:crypto'

let last = { at: 0, tail: 0n }

/**
 * An id is a text without meaning to anybody, unique across all tables, and later ones sort after
 * earlier ones, also within a millisecond. It starts with a letter: pages compare ids strictly and
 * must never see a number.
 */
export function newId(at = Date.now()): string {
  last = { at, tail: at === last.at ? last.tail + 1n : BigInt(`0x${randomBytes(6).toString('hex')}`) }
  return `k${at.toString(36).padStart(9, '0')}${last.tail.toString(16).padStart(13, '0')}`
}

/** For what opens without a login, such as stored files: nobody can guess it. */
export const newSecret = () => randomBytes(16).toString('hex')
