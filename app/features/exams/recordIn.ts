/** A record that came in an address. What cannot be read has no fields. */
export function recordIn<Row extends object>(text = ''): Partial<Row> {
  try {
    return { ...(JSON.parse(text) as Row) }
  } catch {
    return {}
  }
}
