import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { addDays, instant, parseDate, today } from './dates'
import { newId } from './ids'
import { dataFolder } from './settings'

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

/** Puts a file beside the uploaded ones and answers its address. */
export function storeFile(name: string, content: Buffer | string): string {
  mkdirSync(join(dataFolder, 'files'), { recursive: true })
  writeFileSync(join(dataFolder, 'files', name), content)
  return `/files/${name}`
}

/** The item for a counter, round and round. */
export const pick = <T>(items: readonly T[], index: number): T => items[index % items.length]!
