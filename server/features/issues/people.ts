import { usersById } from '../directory/service'

/** The people whom some records name, in the forms in which issues tell of them. */
export function peopleByIds(ids: (string | null)[]) {
  const people = usersById(ids)
  return {
    name: (id: string | null) => (id && people.get(id)?.name) || '',
    list: (ids: string[]) =>
      ids
        .flatMap(id => people.get(id) ?? [])
        .map(({ id, name, jobNumber }) => ({ userId: id, userName: name, jobNumber })),
  }
}
