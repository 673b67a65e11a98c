import type Database from 'libsql'
import { asc } from 'drizzle-orm'
import { client, db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { orgs } from './tables'

export type Org = typeof orgs.$inferSelect

function read() {
  const list = db.select().from(orgs).orderBy(asc(orgs.sort), asc(orgs.id)).all()
  return { list, byId: new Map(list.map(org => [org.id, org])), below: groupBy(list, ({ parentId }) => parentId) }
}

/** What tells whether a unit may have changed, once `watchUnits` has been called. */
let marks: Database.Statement<[]> | undefined
let known: (ReturnType<typeof read> & { state: string }) | undefined

/**
 * Most writes concern no unit, so the database marks those that do. The mark is random: after a transaction was undone,
 * the next change must not look like the one that was lost.
 */
export function watchUnits(): void {
  client.exec('CREATE TEMP TABLE IF NOT EXISTS unit_mark AS SELECT random() AS own')
  for (const event of ['INSERT', 'UPDATE', 'DELETE'])
    client.exec(`CREATE TEMP TRIGGER IF NOT EXISTS unit_${event} AFTER ${event} ON main.org BEGIN
      UPDATE unit_mark SET own = random();
    END`)
  // The first changes with whatever others write into the database, the second with what this server does to units.
  marks = client.prepare('SELECT data_version AS others, own FROM pragma_data_version, unit_mark')
}

/** All units. They are few, and every request needs some of them, so they stay in memory until one of them changes. */
export function units() {
  if (!marks) return read()
  const { others, own } = marks.get() as { others: number; own: number }
  const state = `${others} ${own}`
  if (known?.state !== state) known = { ...read(), state }
  return known
}
