/** The ids with this one added, or without it if it was among them. */
export const toggled = (ids: string[], id: string) =>
  ids.includes(id) ? ids.filter(other => other !== id) : [...ids, id]

/** The ids with all of these added, or without them if all were among them. */
export function allToggled(ids: string[], these: string[]): string[] {
  const others = ids.filter(id => !these.includes(id))
  return these.every(id => ids.includes(id)) ? others : [...others, ...these]
}
