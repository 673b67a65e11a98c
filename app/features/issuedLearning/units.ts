import type { Colleague } from '../../../contract/directory/endpoints'

export interface Receiver {
  userId: string
  name: string
}
interface Team {
  key: string
  label: string
  users: Colleague[]
}
export interface District {
  key: string
  label: string
  teams: Team[]
  /** The district's own people, who belong to no team. */
  staff: Colleague[]
}

const grouped = <Row>(rows: Row[], keyOf: (row: Row) => string): [string, Row[]][] => {
  const groups = new Map<string, Row[]>()
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row])
  return [...groups]
}

/** People by district and team, as they come. Those of the unit `staffOf` stand apart. */
export const districtsOf = (people: Colleague[], staffOf?: string): District[] =>
  grouped(people, ({ orgNames }) => orgNames.split(',')[0]!).map(([key, members]) => ({
    key,
    label: members[0]!.orgShortNames.split('-')[0] || '区队',
    teams: grouped(
      members.filter(({ orgId }) => orgId !== staffOf),
      ({ orgId }) => orgId,
    ).map(([key, users]) => ({ key, label: users[0]!.orgName, users })),
    staff: members.filter(({ orgId }) => orgId === staffOf),
  }))

/** Those whose name or job number contains the text. */
export function found(people: Colleague[], text: string): Colleague[] {
  const wanted = text.trim()
  return people.filter(({ name, jobNumber }) => name.includes(wanted) || jobNumber.includes(wanted))
}
