const files = import.meta.glob<string>('../public/static/**/*.svg', { query: '?raw', import: 'default', eager: true })
const known = new Map<string, string>()

/** The app's own pictures come with its code: a request for each would take longer than all of them together. */
export function drawn(address: string): string {
  const file = files[`../public${address}`]
  if (!file) return address
  if (!known.has(address)) known.set(address, `data:image/svg+xml,${encodeURIComponent(file)}`)
  return known.get(address)!
}
