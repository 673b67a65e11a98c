import { computed } from 'vue'
import type { FileRecord } from '../../../contract/core/schema'
import type { FaultyCheck } from '../../../contract/devices/endpoints'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { open } from '../../platform/navigator'
import { useEntries } from '../forms/useEntries'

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
  const ask = (isHandle?: number) => $api.get('/DeviceCheckRecord/findExceptionById', { id, isHandle, result: '1' })
  const answer = useAnswer(async () => {
    const reply = await ask(isHandle)
    // Somebody else has put all of it right.
    return isHandle === 0 && reply.code === 0 && !reply.data.details.length ? ask(1) : reply
  })
  const isOpen = computed(() => !!answer.data?.details.some(({ isHandle }) => !isHandle))
  const items = useEntries(
    () => answer.data?.details,
    ({ id }) => id,
    ({ isHandle }) => !!isHandle,
  )

  async function handle(item: FaultyCheck['details'][number], form: string): Promise<void> {
    const handling = await open<ItemHandling>(form, {}, item)
    if (handling)
      items.value = items.value.map(other => (other.id === item.id ? { ...other, ...handling, isHandle: 1 } : other))
  }

  /** Until all of it is sent, what was answered here can be answered again. */
  const waits = ({ id }: { id: string }) => !answer.data?.details.find(item => item.id === id)?.isHandle

  /** What was put right here, and not sent yet, is lost to whoever goes back. */
  const unsent = computed(() =>
    items.value.some(item => waits(item) && item.isHandle) ? '处理情况尚未提交，返回后将丢失' : '',
  )
  /** As long as nothing has been put right here there is nothing to send: what comes next is the first of them. */
  const first = computed(() => (unsent.value ? undefined : items.value.find(waits)))

  /** As they are sent: who is known by name only has no id. */
  const sent = () =>
    items.value.map(({ handleBy, handleTime, ...item }) => ({
      ...item,
      handleBy: handleBy ?? undefined,
      handleTime: handleTime ?? undefined,
    }))

  return { answer, isOpen, items, handle, waits, first, unsent, sent }
}
