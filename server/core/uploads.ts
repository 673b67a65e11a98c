import { existsSync } from 'node:fs'
import { open, readdir, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { lt, sql } from 'drizzle-orm'
import { db } from './database'
import { dataFolder } from './settings'
import { uploads } from './tables'

export const stored = join(dataFolder, 'files')
/** Where uploads lie until they are whole. */
export const arriving = join(dataFolder, 'arriving')

const DAY = 86_400_000
/** A form can wait on a phone for a while, and its pictures with it. */
const DAYS_KEPT = 30

/** What `newSecret` gives, wherever it stands in a form. */
const NAME = /[\da-f]{32}\.\w+/g

/** Gives a whole file its place, where it also is after a power cut. No form has brought it yet. */
export async function storeUpload(name: string): Promise<void> {
  db.insert(uploads).values({ name, time: Date.now() }).run()
  await rename(join(arriving, name), join(stored, name))
  // Windows opens no folders, and writes them through by itself.
  if (process.platform === 'win32') return
  const folder = await open(stored)
  await folder.sync().finally(() => folder.close())
}

/** The files that a form speaks of stay from now on. */
export function keepUploads(form: unknown): void {
  const names = JSON.stringify(form)?.match(NAME)
  if (names)
    db.delete(uploads)
      .where(sql`${uploads.name} in (select value from json_each(${JSON.stringify(names)}))`)
      .run()
}

/** Files whose form was never sent go, and so do pieces of which nothing more has arrived. */
export async function dropUploads(): Promise<void> {
  const unsent = db
    .delete(uploads)
    .where(lt(uploads.time, Date.now() - DAYS_KEPT * DAY))
    .returning()
    .all()
  for (const { name } of unsent) await rm(join(stored, name), { force: true })
  if (!existsSync(arriving)) return
  for (const name of await readdir(arriving)) {
    const piece = await stat(join(arriving, name)).catch(() => undefined)
    if (piece && piece.mtimeMs < Date.now() - DAY) await rm(join(arriving, name), { force: true })
  }
}
