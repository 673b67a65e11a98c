import { createHmac, timingSafeEqual } from 'node:crypto'
import { addDays, today } from '../../core/dates'
import { findUser } from '../directory/service'
import type { panFiles } from './tables'

type File = Pick<typeof panFiles.$inferSelect, 'secret'>

function sign({ secret }: File, userId: string, lastDay: string): string {
  const end = `${userId}.${lastDay}`
  return `${end}.${createHmac('sha256', secret).update(end).digest('base64url')}`
}

/** Opens a file in other apps, which know nothing of the drive's token. It lasts a day, and is the same all day. */
export const keyFor = (file: File, userId: string) => sign(file, userId, addDays(today(), 1))

/** Opens a file for whoever is given the link: as long as there are the file and the account that has shared it. */
export const sharedKey = (file: File, userId: string) => sign(file, userId, '')

export function isOpenedBy(file: File, key: string): boolean {
  const [userId = '', lastDay = ''] = key.split('.')
  const right = Buffer.from(sign(file, userId, lastDay))
  const given = Buffer.from(key)
  if (given.length !== right.length || !timingSafeEqual(given, right)) return false
  return (!lastDay || lastDay >= today()) && findUser(userId)?.isDisabled === 0
}
