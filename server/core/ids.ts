import { randomBytes } from 'node:crypto'

/**
 * An id is a text without meaning to anybody, unique across all tables, and later ones sort after
 * earlier ones. It starts with a letter: pages compare ids strictly and must never see a number.
 */
export const newId = (at = Date.now()) => `k${at.toString(36).padStart(9, '0')}${randomBytes(8).toString('hex').slice(0, 13)}`
