import { randomBytes, scrypt as scryptCallback, scryptSync, timingSafeEqual } from 'node:crypto'
import { setTimeout } from 'node:timers/promises'
import { promisify } from 'node:util'

const hash = promisify<string, Buffer, number, Buffer>(scryptCallback)

/** Files are read by the same four threads that hash. Two of them stay free for files, however many people log in. */
const AT_ONCE = 2
const turns: Promise<unknown>[] = Array.from({ length: AT_ONCE }, () => Promise.resolve())
let next = 0

function scrypt(text: string, salt: Buffer, length: number): Promise<Buffer> {
  const turn = next++ % AT_ONCE
  const hashed = turns[turn]!.then(() => hash(text, salt, length))
  turns[turn] = hashed.catch(() => {})
  return hashed
}

const join = (salt: Buffer, key: Buffer) => `${salt.toString('hex')}:${key.toString('hex')}`

/** A salted slow hash over the digest that arrives, whose letters may be of either case. */
export async function hashPassword(digest: string): Promise<string> {
  const salt = randomBytes(16)
  return join(salt, await scrypt(digest.toLowerCase(), salt, 32))
}

export function hashPasswordNow(digest: string): string {
  const salt = randomBytes(16)
  return join(salt, scryptSync(digest.toLowerCase(), salt, 32))
}

/** What the last check took, with the wait for its turn. */
let lately = 0

/**
 * An unknown account, without a stored password, costs the time of a known one, so that nobody can tell
 * them apart. It costs nothing else: there is no end of invented names.
 */
export async function isPassword(digest: string, stored?: string): Promise<boolean> {
  if (!stored && lately) return setTimeout(lately, false)
  const start = performance.now()
  const [salt = '', key = ''] = stored?.split(':') ?? []
  const given = await scrypt(digest.toLowerCase(), Buffer.from(salt, 'hex'), 32)
  lately = performance.now() - start
  return key.length === 64 && timingSafeEqual(given, Buffer.from(key, 'hex'))
}
