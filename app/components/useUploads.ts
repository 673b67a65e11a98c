import { computed, nextTick, onScopeDispose, shallowRef, type Ref } from 'vue'
import type { FileRecord } from '../../contract/core/schema'
import { $api } from '../core/api'
import { tell, toast } from '../platform/feedback'

interface Waiting { file: File, url: string }

/**
 * Uploads pictures one after another, in the order in which they were chosen, and adds them to
 * `stored`. One that fails or is removed does not stop the others.
 */
export function useUploads(stored: Ref<FileRecord[]>, maxSize: () => number) {
  const waiting = shallowRef<Waiting[]>([])
  let isRunning = false

  function remove(item: Waiting): void {
    URL.revokeObjectURL(item.url)
    waiting.value = waiting.value.filter(other => other !== item)
  }

  async function run(): Promise<void> {
    if (isRunning) return
    isRunning = true
    for (let next = waiting.value[0]; next; next = waiting.value[0]) {
      const picture = await $api.upload(next.file).catch(explain)
      if (!waiting.value.includes(next)) continue
      if (picture) stored.value = [...stored.value, picture]
      remove(next)
      // Lets the parent update the model before the next picture is added to it.
      await nextTick()
    }
    isRunning = false
  }

  function add(files: File[]): void {
    const fitting = files.filter(file => file.size <= maxSize())
    if (fitting.length < files.length) toast(`图片不能超过${Math.floor(maxSize() / 1024 / 1024)}MB`)
    waiting.value = [...waiting.value, ...fitting.map(file => ({ file, url: URL.createObjectURL(file) }))]
    void run()
  }

  onScopeDispose(() => waiting.value.forEach(remove))

  return { waiting, add, remove, busy: computed(() => waiting.value.length > 0) }
}

/** A refusal has been shown already and has no `msg`. */
const explain = (reason: { msg?: string }) => void (reason.msg && tell(reason.msg))
