import { text } from 'drizzle-orm/sqlite-core'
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

/** Pictures and documents. */
export const files = () => text({ mode: 'json' }).notNull().$type<FileRecord[]>().default([])
