/**
 * What tells the lines apart from which requests come. Behind one line of the newer kind are more
 * addresses than anybody could count: the first half of them is the line's own.
 */
export function lineOf(address = ''): string {
  const plain = address.replace(/^::ffff:(?=\d+\.)/i, '')
  if (!plain.includes(':')) return plain
  const [head, tail] = plain.split('::').map(part => part.split(':').filter(Boolean)) as [string[], string[]?]
  const left = Array<string>(8 - head.length - (tail?.length ?? 0)).fill('0')
  return [...head, ...left, ...(tail ?? [])].slice(0, 4).join(':')
}
