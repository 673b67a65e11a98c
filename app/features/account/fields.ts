/** White space is dropped as it is typed. */
export const withoutSpaces = (text: string) => text.replace(/\s/g, '')

/** A number that is pasted in groups fits, too. One more digit does not push the last one out of a full number. */
export const asPhone = (before: string) => (typed: string) => {
  const digits = withoutSpaces(typed)
  return before.length === 11 && digits.length === 12 ? before : digits.slice(0, 11)
}
