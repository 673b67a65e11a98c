import { reactive, ref, shallowRef } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { error } from '../platform/feedback'
import { onShow } from '../platform/page'
import { latest } from './guards'

/** What a page asks for once, or each time it shows. What is there stays until something newer has come. */
export function useAnswer<T>(ask: () => Promise<Envelope<T>>, { reloadOnShow = false } = {}) {
  const data = shallowRef<T>()
  const status = ref<'loading' | 'ready' | 'failed'>('loading')
  const newest = latest()

  async function load(): Promise<void> {
    status.value = 'loading'
    try {
      const reply = await newest(ask())
      if (!reply) return
      if (reply.code === 0) data.value = reply.data
      status.value = 'ready'
    } catch (reason) {
      status.value = 'failed'
      error(reason)
    }
  }

  if (reloadOnShow) onShow(load)
  else void load()
  return reactive({ data, status, load })
}
