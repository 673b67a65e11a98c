const escaped = (text: string) => text.replace(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`)

/** A name as HTML, with the part that was searched for marked in it. */
export function markMatch(name: string, wanted: string): string {
  const found = wanted.trim()
  const place = name.toLowerCase().indexOf(found.toLowerCase())
  if (!found || place < 0) return escaped(name)
  const end = place + found.length
  return `${escaped(name.slice(0, place))}<em>${escaped(name.slice(place, end))}</em>${escaped(name.slice(end))}`
}
