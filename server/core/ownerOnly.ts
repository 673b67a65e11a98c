import { chmodSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const OURS = /^(teams.*\.db.*|(sms|push)\.log|files|drive|arriving)$/

/**
 * Phone numbers, codes and all that people write: nobody but the owner of the server reads what lies in this folder, nor
 * what this process will write. Not every disk knows such limits.
 */
export function ownerOnly(folder: string): void {
  process.umask(0o077)
  try {
    for (const name of readdirSync(folder).filter(name => OURS.test(name))) {
      const path = join(folder, name)
      chmodSync(path, statSync(path).isDirectory() ? 0o700 : 0o600)
    }
  } catch {
    // There is none yet, or it stays as it is.
  }
}
