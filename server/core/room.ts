import { statfsSync } from 'node:fs'
import { NO_ROOM } from '../../contract/core/endpoint'
import { today } from './dates'
import { codeOf } from './obstacles'
import { Refusal } from './refusal'
import { dataFolder, settings } from './settings'

export const MB = 1 << 20

export const noRoom = () => new Refusal('服务器存储空间不足，请联系管理员', NO_ROOM)

/** Whether something failed because the disk took no more, be it a record or a file. */
export const isFull = (error: Error) => ['SQLITE_FULL', 'ENOSPC', 'EDQUOT'].includes(codeOf(error))

/** The last of the disk belongs to the database: logins and records go on when no file fits any more. */
export function leaveRoom(): void {
  const { bavail, bsize } = statfsSync(dataFolder)
  if (bavail * bsize < settings.diskReserve * MB) throw noRoom()
}

/** What everybody has uploaded on a day, in bytes. */
let uploads = { day: '', sizes: new Map<string, number>() }

/** What one person uploads today. */
export function uploadsOf(userId: string) {
  if (uploads.day !== today()) uploads = { day: today(), sizes: new Map() }
  const { sizes } = uploads
  const add = (size: number) => sizes.set(userId, (sizes.get(userId) ?? 0) + size)
  return {
    /** Refuses what does not fit, before it is written. */
    take(size: number) {
      add(size)
      leaveRoom()
      if (sizes.get(userId)! > settings.dailyUploads * MB) throw new Refusal('今天上传的文件过多，请明天再试', NO_ROOM)
    },
    giveBack: (size: number) => void add(-size),
  }
}
