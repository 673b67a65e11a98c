import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { getTableColumns, getTableName } from 'drizzle-orm'
import { toSnakeCase } from 'drizzle-orm/casing'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { client } from './database'
import { addDays, instant, parseDate, today } from './dates'
import { newId } from './ids'
import { stored } from './uploads'

/**
 * Tools for demo records. They are dated relative to today, so that every page has something to
 * show on any day of the year, and chosen without chance, so that every demo looks the same.
 */
export const daysAgo = (days: number) => addDays(today(), -days)

/** A moment so many days ago, never in the future. */
export function timeAgo(days: number, time = '08:30'): string {
  const then = `${daysAgo(days)} ${time}:00`
  const now = instant(new Date())
  return then < now ? then : now
}

/** An id that sorts as if the record had been made then. */
export const idAt = (time: string) => newId(parseDate(time)!.getTime())

/** How many days the daily records of a team go back: further in the district of the demo accounts. */
export const historyOf = (teamId: string) => (teamId.startsWith('team-1-') ? 62 : 20)

/** Puts a file beside the uploaded ones and answers its address. */
export function storeFile(name: string, content: Buffer | string): string {
  mkdirSync(stored, { recursive: true })
  writeFileSync(join(stored, name), content)
  return `/files/${name}`
}

/** Stores a small website. */
export const storeWebsite = (name: string, title: string, body: string): string =>
  storeFile(
    `${name}.html`,
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>body{margin:24px;font:16px/1.8 sans-serif;color:#1f2a44}h1{font-size:20px}li{margin:12px 0}img{width:100%}</style>${body}</html>`,
  )

/** The item for a counter, round and round. */
export const pick = <T>(items: readonly T[], index: number): T => items[index % items.length]!

/** Inserts thousands of records in little time. */
export function fill<T extends SQLiteTable>(table: T, rows: T['$inferInsert'][]): void {
  const columns = Object.entries(getTableColumns(table) as Record<string, SQLiteColumn>).filter(
    ([field]) => rows[0] && field in rows[0],
  )
  const names = columns.map(([field]) => `"${toSnakeCase(field)}"`).join()
  if (!columns.length) return
  const insert = client.prepare(
    `INSERT INTO "${getTableName(table)}" (${names}) VALUES (${columns.map(() => '?').join()})`,
  )
  for (const row of rows) insert.run(columns.map(([field]) => (row as Record<string, unknown>)[field]))
}
