import type { Org } from '../../../contract/directory/endpoints'

export interface Workshop {
  id: string
  label: string
  teams: Org[]
}

/** Workshops with their teams whose names have the text in them. The user's own come first. */
export function workshopsOf(units: Org[], ownId: string, text = ''): Workshop[] {
  const own = units.find(({ id }) => id === ownId)
  const ownFirst = (list: Org[]) => {
    const isOwn = ({ id }: Org) => id === ownId || id === own?.parentId
    return [...list.filter(isOwn), ...list.filter(unit => !isOwn(unit))]
  }
  return ownFirst(units.filter(({ organizationLevel }) => organizationLevel === '车间'))
    .map(({ id, label }) => ({
      id,
      label,
      teams: ownFirst(units.filter(({ parentId, label }) => parentId === id && label.includes(text))),
    }))
    .filter(({ teams }) => teams.length)
}
