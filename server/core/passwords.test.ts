/*
 * Checks that stored password hashes accept the right digest and turn away wrong, missing or
 * damaged ones.
 */
import { expect, test } from 'vitest'
import { hashPassword, hashPasswordNow, isPassword } from './passwords'

test('a password is known by its digest in letters of either case, and by no other', async () => {
  for (const stored of [await hashPassword('AB12'), hashPasswordNow('aB12')]) {
    expect(stored).not.toMatch(/ab12:|:ab12/i)
    expect(await Promise.all(['ab12', 'AB12', 'ab13', ''].map(digest => isPassword(digest, stored)))).toEqual([
      true,
      true,
      false,
      false,
    ])
  }
  // Each hash draws its own salt, so equal passwords are stored differently.
  expect(await hashPassword('ab12')).not.toBe(await hashPassword('ab12'))
})

test('who has no password, or half of one, cannot log in', async () => {
  const [salt, key] = hashPasswordNow('ab12').split(':') as [string, string]
  // The shortened key has 62 hex digits instead of 64 and must give false, not an error from
  // comparing unequal lengths.
  for (const stored of [undefined, '', `${salt}:`, `${salt}:${key.slice(2)}`, key])
    expect(await isPassword('ab12', stored)).toBe(false)
})
