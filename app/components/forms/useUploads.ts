import { inject, onScopeDispose, provide, reactive, shallowReactive, type InjectionKey } from 'vue'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { tell, toast } from '../../platform/feedback'

/** Pictures that this phone has sent are shown from the phone. */
const own = new Map<string, string>()
export const addressOf = ({ filePath }: Pick<FileRecord, 'filePath'>) => own.get(filePath) ?? filePath

interface Upload {
  file: File
  picture: FileRecord
  isFailed: boolean
  cancel: AbortController
}
/** What is not stored yet, by the address that it has on this phone. */
const uploads = shallowReactive(new Map<string, Upload>())

export const uploadOf = ({ filePath }: FileRecord) => uploads.get(filePath)
/** For what is sent although some of its pictures are still under way: nobody asks for them any more. */
export const storedOf = (pictures: FileRecord[]) => pictures.filter(picture => !uploadOf(picture))

/** Why these pictures cannot be sent yet. */
export function whyNotStored(pictures: FileRecord[]): string | false {
  const waiting = pictures.map(uploadOf).filter(upload => upload !== undefined)
  if (waiting.some(({ isFailed }) => !isFailed)) return '图片上传中，请稍候'
  return waiting.length > 0 && '有图片未上传，请点击重试或删除'
}

/**
 * Uploads pictures one after another. A picture stands in its record from the moment in which it is chosen, and is given
 * its lasting address there. What did not get through stays for another try: a photo just taken may exist nowhere else.
 */
function createQueue() {
  const mine = new Set<Upload>()
  let isRunning = false

  function remove(upload: Upload): void {
    mine.delete(upload)
    upload.cancel.abort()
    uploads.delete(upload.picture.filePath)
    URL.revokeObjectURL(upload.picture.filePath)
  }

  async function send(upload: Upload): Promise<void> {
    const { file, picture, cancel } = upload
    const stored = await $api.upload(file, cancel.signal).catch(({ msg }: { msg?: string }) => {
      // A refusal has been shown already.
      if (msg && mine.has(upload)) void tell(msg)
    })
    if (!mine.has(upload)) return
    if (!stored) return void (upload.isFailed = true)
    mine.delete(upload)
    own.set(stored.filePath, picture.filePath)
    uploads.delete(picture.filePath)
    Object.assign(picture, stored)
  }

  async function run(): Promise<void> {
    if (isRunning) return
    isRunning = true
    const next = () => [...mine].find(({ isFailed }) => !isFailed)
    for (let upload = next(); upload; upload = next()) await send(upload)
    isRunning = false
  }

  onScopeDispose(() => mine.forEach(remove))

  return {
    /** Answers the pictures as they stand in their record from now on. */
    add(files: File[], maxSize: number): FileRecord[] {
      const fitting = files.filter(file => file.size <= maxSize)
      if (fitting.length < files.length) toast(`图片不能超过${Math.floor(maxSize / 1024 / 1024)}MB`)
      const added = fitting.map(file => {
        const picture: FileRecord = reactive({ filePath: URL.createObjectURL(file) })
        const upload = shallowReactive({ file, picture, isFailed: false, cancel: new AbortController() })
        uploads.set(picture.filePath, upload)
        mine.add(upload)
        return picture
      })
      void run()
      return added
    },
    retry(): void {
      mine.forEach(upload => (upload.isFailed = false))
      void run()
    },
    remove,
  }
}

const QUEUE: InjectionKey<ReturnType<typeof createQueue>> = Symbol('uploads')
/** What is under way beneath a form goes on until the form itself ends, whatever it shows meanwhile. */
export const holdUploads = () => provide(QUEUE, createQueue())
export const useUploads = () => inject(QUEUE, createQueue, true)
