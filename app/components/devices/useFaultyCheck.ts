import { computed, shallowRef, watch } from 'vue'
import type { FileRecord } from '../../../contract/core/schema'
import type { FaultyCheck } from '../../../contract/devices/endpoints'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { open } from '../../platform/navigator'

/** How an item was put right, as the form for it answers. */
export interface ItemHandling {
  handleBy?: string
  handleByName: string
  handleTime: string
  handleResult: string
  handleImgList: FileRecord[]
}

/** What a check has found to be abnormal. How it was put right is kept here until all of it is sent together. */
export function useFaultyCheck(id: string, isHandle?: number) {
  const answer = useAnswer(() => $api.get('/DeviceCheckRecord/findExceptionById', { id, isHandle, result: '1' }))
  const items = shallowRef<FaultyCheck['details']>([])
  watch(
    () => answer.data,
    data => (items.value = data?.details ?? []),
  )

  async function handle(item: FaultyCheck['details'][number], form: string): Promise<void> {
    const handling = await open<ItemHandling>(form, {}, item)
    if (handling)
      items.value = items.value.map(other => (other.id === item.id ? { ...other, ...handling, isHandle: 1 } : other))
  }

  /** Until all of it is sent, what was answered here can be answered again. */
  const waits = ({ id }: { id: string }) => !answer.data?.details.find(item => item.id === id)?.isHandle

  /** As long as nothing has been put right here there is nothing to send: what comes next is the first of them. */
  const first = computed(() => {
    const waiting = items.value.filter(waits)
    return waiting.some(({ isHandle }) => isHandle) ? undefined : waiting[0]
  })

  /** As they are sent: who is known by name only has no id. */
  const sent = () =>
    items.value.map(({ handleBy, handleTime, ...item }) => ({
      ...item,
      handleBy: handleBy ?? undefined,
      handleTime: handleTime ?? undefined,
    }))

  return { answer, items, handle, waits, first, sent }
}
