import { asc } from 'drizzle-orm'
import { client, db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { orgs } from './tables'

export type Org = typeof orgs.$inferSelect

function read() {
  const list = db.select().from(orgs).orderBy(asc(orgs.sort), asc(orgs.id)).all()
  return { list, byId: new Map(list.map(org => [org.id, org])), below: groupBy(list, ({ parentId }) => parentId) }
}

/** The first number changes with whatever others write into the database, the second with what this server writes. */
const writes = client.prepare('SELECT data_version, total_changes() AS own FROM pragma_data_version')

let known: (ReturnType<typeof read> & { state: string }) | undefined

/**
 * All units. They are few, and every request needs some of them, so they stay in memory until something was written.
 */
export function units() {
  const { data_version: others, own } = writes.get() as { data_version: number; own: number }
  const state = `${others} ${own}`
  if (known?.state !== state) known = { ...read(), state }
  return known
}
