import { randomBytes, scrypt as scryptCallback, scryptSync, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const scrypt = promisify<string, Buffer, number, Buffer>(scryptCallback)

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

export async function isPassword(digest: string, stored: string): Promise<boolean> {
  const [salt = '', key = ''] = stored.split(':')
  const given = await scrypt(digest.toLowerCase(), Buffer.from(salt, 'hex'), 32)
  return key.length === 64 && timingSafeEqual(given, Buffer.from(key, 'hex'))
}
