import { inArray } from 'drizzle-orm'
import { db } from '../../core/database'
import { users } from '../directory/tables'

interface Named { userId: string, userName: string, jobNumber: string }

/** Looks up at once all people that some records name by their ids. Gaps in the ids do no harm. */
export function peopleByIds(ids: (string | null)[]) {
  const found = db.select({ userId: users.id, userName: users.name, jobNumber: users.jobNumber })
    .from(users).where(inArray(users.id, [...new Set(ids.filter(id => id !== null))])).all()
  const people = new Map(found.map(person => [person.userId, person]))
  return {
    name: (id: string | null) => (id && people.get(id)?.userName) || '',
    list: (ids: string[]): Named[] => ids.flatMap(id => people.get(id) ?? []),
  }
}
