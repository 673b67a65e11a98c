import { statfsSync } from 'node:fs'
import { NO_ROOM } from '../../contract/core/endpoint'
import { today } from './dates'
import { errorCodeOf } from './obstacles'
import { Refusal, refuse } from './refusal'
import { dataFolder, settings } from './settings'

export const MB = 1 << 20

export const noRoom = () => new Refusal('服务器存储空间不足，请联系管理员', NO_ROOM)

/** Whether something failed because the disk took no more, be it a record or a file. */
export const isFull = (error: Error) => ['SQLITE_FULL', 'ENOSPC', 'EDQUOT'].includes(errorCodeOf(error))

/** The last of the disk belongs to the database: logins and records go on when no file fits any more. */
export function leaveRoom(): void {
  const { bavail, bsize } = statfsSync(dataFolder)
  if (bavail * bsize < settings.diskReserve * MB) throw noRoom()
}

/** Adds up what each person sends on a day, in bytes, and answers his sum. */
function perDay() {
  let day = ''
  let sizes = new Map<string, number>()
  return (userId: string, size: number): number => {
    if (day !== today()) {
      day = today()
      sizes = new Map()
    }
    const sum = (sizes.get(userId) ?? 0) + size
    sizes.set(userId, sum)
    return sum
  }
}

const addUpload = perDay()
const addRecord = perDay()

/** What one person uploads today. */
export const uploadsOf = (userId: string) => ({
  /** Refuses what does not fit, before it is written. */
  take(size: number) {
    const sum = addUpload(userId, size)
    leaveRoom()
    if (sum > settings.dailyUploads * MB) throw new Refusal('今天上传的文件过多，请明天再试', NO_ROOM)
  },
  giveBack: (size: number) => void addUpload(userId, -size),
})

const MOST_RECORDS = 20 * MB
const LARGE_RECORD = 64 << 10

/** Whoever has sent far too much today can still report a danger or sign people in: only large records are refused. */
export function countRecord(userId: string, size: number): void {
  const sum = addRecord(userId, size)
  if (sum > MOST_RECORDS && size > LARGE_RECORD) refuse('今天提交的内容过多，请明天再试')
}
