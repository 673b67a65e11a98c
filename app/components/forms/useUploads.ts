import { computed, nextTick, onScopeDispose, shallowReactive, shallowRef, type Ref } from 'vue'
import { NO_ROOM } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { $api } from '../../core/api'
import { tell, toast } from '../../platform/feedback'

/** Pictures that this phone has sent are shown from the phone. */
const own = new Map<string, string>()
export const addressOf = ({ filePath }: Pick<FileRecord, 'filePath'>) => own.get(filePath) ?? filePath

interface Waiting {
  file: File
  url: string
  isFailed: boolean
  cancel: AbortController
}

/**
 * Uploads pictures one after another, in the order in which they were chosen, and adds them to
 * `stored`. One that fails or is removed does not stop the others. What did not get through stays for
 * another try: a photo just taken may exist nowhere else.
 */
export function useUploads(stored: Ref<FileRecord[]>, maxSize: () => number) {
  const waiting = shallowRef<Waiting[]>([])
  let isRunning = false

  function remove(item: Waiting): void {
    item.cancel.abort()
    URL.revokeObjectURL(item.url)
    waiting.value = waiting.value.filter(other => other !== item)
  }

  const nextOne = () => waiting.value.find(({ isFailed }) => !isFailed)

  async function run(): Promise<void> {
    if (isRunning) return
    isRunning = true
    for (let next = nextOne(); next; next = nextOne()) {
      const picture = await $api
        .upload(next.file, next.cancel.signal)
        .catch(reason => (waiting.value.includes(next!) ? explain(reason) : undefined))
      if (!waiting.value.includes(next)) continue
      if (picture === 'lost') {
        next.isFailed = true
        continue
      }
      if (picture) {
        own.set(picture.filePath, next.url)
        stored.value = [...stored.value, picture]
        waiting.value = waiting.value.filter(other => other !== next)
      } else remove(next)
      // Lets the parent update the model before the next picture is added to it.
      await nextTick()
    }
    isRunning = false
  }

  function add(files: File[]): void {
    const fitting = files.filter(file => file.size <= maxSize())
    if (fitting.length < files.length) toast(`图片不能超过${Math.floor(maxSize() / 1024 / 1024)}MB`)
    waiting.value = [
      ...waiting.value,
      ...fitting.map(file =>
        shallowReactive({ file, url: URL.createObjectURL(file), isFailed: false, cancel: new AbortController() }),
      ),
    ]
    void run()
  }

  function retry(): void {
    waiting.value.forEach(item => (item.isFailed = false))
    void run()
  }

  onScopeDispose(() => waiting.value.forEach(remove))

  return {
    waiting,
    add,
    remove,
    retry,
    busy: computed(() => !!nextOne()),
    hasFailed: computed(() => waiting.value.some(({ isFailed }) => isFailed)),
  }
}

/** A refusal has been shown already and has no `msg`: unless it is for now, another try would end in the same way. */
function explain({ msg, code }: { msg?: string; code?: number }): 'lost' | undefined {
  if (code === NO_ROOM) return 'lost'
  if (!msg) return
  void tell(msg)
  return 'lost'
}
