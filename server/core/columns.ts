import { customType, text } from 'drizzle-orm/sqlite-core'
import type { FileRecord } from '../../contract/core/schema'

/** A text that may be empty. */
export const words = () => text().notNull().default('')

/** How a piece of work is to be done, which hazards it has and what protects from them. May hold markup. */
export const workTexts = () => ({
  operationStandard: words(),
  safetyStandard: words(),
  note: words(),
  description: words(),
})

/** What is written by hand may not be readable. It has no items then, and the record stays for everybody. */
function readItems<Item extends object>(stored: string, field?: keyof Item): Item[] {
  try {
    const read: unknown = JSON.parse(stored)
    const isItem = (item: Item | null) =>
      typeof item === 'object' && item && (!field || typeof item[field] === 'string')
    return Array.isArray(read) ? read.filter(isItem) : []
  } catch {
    return []
  }
}

/** A list that people may enter in the database. Items without that text are none. */
export const items = <Item extends object>(field?: keyof Item) =>
  customType<{ data: Item[]; driverData: string }>({
    dataType: () => 'text',
    toDriver: list => JSON.stringify(list),
    fromDriver: stored => readItems(stored, field),
  })()
    .notNull()
    .default([])

/** Pictures and documents. */
export const files = () => items<FileRecord>('filePath')
