/*
 * Tells a phone whether a newer version is released for its system and, if so, where to get it.
 */
import { eq } from 'drizzle-orm'
import type { launch } from '../../../contract/launch/endpoints'
import { db } from '../../core/database'
import type { Handlers } from '../../core/session'
import { releases } from './tables'

/** 2.10.0 is newer than 2.9.1. */
function isNewer(released: string, installed: string): boolean {
  const [a, b] = [released, installed].map(version => version.split('.').map(part => Number.parseInt(part) || 0)) as [
    number[],
    number[],
  ]
  // The first part that differs decides: 2.10.0 against 2.9.1 gives 0, 1, -1, and the 1 makes it
  // newer. Missing parts count as 0, and equal versions leave no difference, so they are not
  // newer.
  const difference = Array.from({ length: Math.max(a.length, b.length) }, (_, i) => (a[i] ?? 0) - (b[i] ?? 0)).find(
    part => part !== 0,
  )
  return (difference ?? 0) > 0
}

export const launchHandlers: Handlers<typeof launch> = {
  'GET /version/seupdate'({ platformtype = '', version = '' }) {
    const platform = platformtype.toLowerCase()
    const release = db.select().from(releases).where(eq(releases.platform, platform)).get()
    // An unknown system is answered like one that is up to date, with empty texts instead of an
    // error.
    if (!release || !isNewer(release.version, version)) return { isUpdate: false, note: '', iOS: '', Android: '' }
    return {
      isUpdate: true,
      note: release.note,
      iOS: platform === 'ios' ? release.url : '',
      Android: platform === 'android' ? release.url : '',
    }
  },
}
