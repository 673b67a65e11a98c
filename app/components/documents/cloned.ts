type Copies = Map<unknown, unknown>

/** What copies records for the reader of PDF files in web views that cannot. What they hold beyond that is shared. */
function copy(value: unknown, copies: Copies): unknown {
  if (typeof value !== 'object' || !value) return value
  if (copies.has(value)) return copies.get(value)
  const keep = <T>(made: T): T => (copies.set(value, made), made)
  const again = (part: unknown) => copy(part, copies)
  if (value instanceof ArrayBuffer) return keep(value.slice(0))
  if (ArrayBuffer.isView(value)) {
    const Kind = value.constructor as new (buffer: unknown, from: number, length?: number) => object
    return keep(new Kind(again(value.buffer), value.byteOffset, (value as Uint8Array).length))
  }
  if (value instanceof Map) {
    const made = keep(new Map())
    value.forEach((part, key) => made.set(again(key), again(part)))
    return made
  }
  if (value instanceof Set) {
    const made = keep(new Set())
    value.forEach(part => made.add(again(part)))
    return made
  }
  if (!Array.isArray(value) && ![Object.prototype, null].includes(Object.getPrototypeOf(value))) return value
  const made = keep<object>(Array.isArray(value) ? [] : {})
  return Object.assign(made, Object.fromEntries(Object.entries(value).map(([name, part]) => [name, again(part)])))
}

/** What is handed over need not be copied. */
const cloned = (value: unknown, options?: { transfer?: unknown[] } | null) =>
  copy(value, new Map(options?.transfer?.map(part => [part, part])))

if (!('structuredClone' in globalThis)) Object.assign(globalThis, { structuredClone: cloned })
