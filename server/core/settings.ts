import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'

/** Everything that is set from outside, with what holds when it is not. */
export const settings = {
  dataDir: process.env.DATA_DIR || 'data',
  /** The address under which phones reach this server; by default the one that the request names. */
  publicUrl: process.env.PUBLIC_URL?.replace(/\/$/, ''),
  /** Its word is taken for where a request comes from. Nobody else's is. */
  trustedProxy: process.env.TRUSTED_PROXY ?? '',
  timeZone: process.env.TIME_ZONE || 'Asia/Shanghai',
  /** The gateway that hands messages to the push services of the phones. Without one they are written to a file. */
  pushUrl: process.env.PUSH_URL,
  pushKey: process.env.PUSH_KEY ?? '',
  /** In MB: what one person may upload in a day, and what uploads leave free on the disk. */
  dailyUploads: Number(process.env.DAILY_UPLOADS || 2000),
  diskReserve: Number(process.env.DISK_RESERVE || 2000),
  demoPassword: process.env.DEMO_PASSWORD || 'Demo1234',
}

// All dates are written and read in the enterprise's own time zone, wherever the machine stands.
process.env.TZ = settings.timeZone

export const inMemory = settings.dataDir === ':memory:'

/** Where files and logs lie; for a database in memory a folder that nobody misses. */
export const dataFolder = inMemory ? mkdtempSync(join(tmpdir(), 'teams-')) : resolve(settings.dataDir)
for (const end of inMemory ? ['exit', 'SIGTERM', 'disconnect'] : [])
  process.once(end, () => rmSync(dataFolder, { recursive: true, force: true }))
