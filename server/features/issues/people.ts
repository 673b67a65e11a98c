import { Role } from '../../../contract/core/roles'
import { tellApart } from '../../../contract/core/people'
import { districtOf, isWithin, usersById, type User } from '../directory/service'

/** The people whom some records name, in the forms in which issues tell of them. */
export function peopleByIds(ids: (string | null)[]) {
  const people = usersById(ids)
  return {
    names: (ids: string[]) => tellApart(ids.flatMap(id => people.get(id) ?? [])).join(','),
    name: (id: string | null) => (id && people.get(id)?.name) || '',
    list: (ids: string[]) =>
      ids
        .flatMap(id => people.get(id) ?? [])
        .map(({ id, name, jobNumber }) => ({ userId: id, userName: name, jobNumber })),
  }
}

/** District users get no tasks of rectification, and those of a team go to nobody of another district. */
export const canWorkFor = (teamId: string, user: User | undefined): boolean =>
  !!user && !user.isDisabled && user.role !== Role.district && isWithin(user.orgId, districtOf(teamId).id)
