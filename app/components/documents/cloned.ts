/**
 * What the reader of PDF files hands from one part of it to the other, where a web view cannot copy it. The reader
 * empties and refills its lists; bytes and pictures it only reads, so they are shared.
 */
function cloned(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(cloned)
  if (value instanceof Map) return new Map([...value].map(([key, part]) => [key, cloned(part)]))
  const isRecord = typeof value === 'object' && value && [Object.prototype, null].includes(Object.getPrototypeOf(value))
  return isRecord ? Object.fromEntries(Object.entries(value).map(([name, part]) => [name, cloned(part)])) : value
}

export const canClone = 'structuredClone' in globalThis
if (!canClone) Object.assign(globalThis, { structuredClone: cloned })
