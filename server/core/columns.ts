import { text } from 'drizzle-orm/sqlite-core'
import type { FileRecord } from '../../contract/core/schema'

/** A text that may be empty. */
export const words = () => text().notNull().default('')

/** Pictures and documents. */
export const files = () => text({ mode: 'json' }).notNull().$type<FileRecord[]>().default([])
