import { onScopeDispose } from 'vue'
import { NO_ROOM } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { insist } from '../../core/insist'
import { masked } from '../../platform/feedback'
import { onBackPress } from '../../platform/page'

/** The user has read why, and another try would end in the same way. */
const isRefused = ({ msg, code }: { msg?: string; code?: number }) => !msg && code !== NO_ROOM

/**
 * Uploads files that count only together, and has the page wait for them. What did not get through is sent again when
 * the user says so, and only that. Answers nothing when one was refused, or he gave up.
 */
export function useUploadAll() {
  let running: AbortController | undefined
  let isLeft = false
  const stop = () => {
    running?.abort()
    return !!running
  }
  // Whoever does not want to wait can do so later.
  onBackPress(stop)
  onScopeDispose(() => {
    isLeft = true
    stop()
  })

  return async (files: File[]): Promise<FileRecord[] | undefined> => {
    const stored = new Map<File, FileRecord>()
    const left = () => files.filter(file => !stored.has(file))

    async function sendRest(): Promise<FileRecord[] | undefined> {
      const { signal } = (running = new AbortController())
      for (const file of left()) {
        const record = await $api.upload(file, signal).catch(reason => (isRefused(reason) ? 'refused' : undefined))
        if (record === 'refused' || isLeft) return undefined
        if (record) stored.set(file, record)
        if (signal.aborted) break
      }
      if (left().length) throw new Error('lost')
      return files.map(file => stored.get(file)!)
    }
    return insist(
      () => masked('上传中', sendRest).finally(() => (running = undefined)),
      () => `还有${left().length}个文件未上传`,
    )
  }
}
