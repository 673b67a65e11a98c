import { reactive, ref, shallowRef, watch, type WatchSource } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { masked, mention } from '../platform/feedback'
import { onRefusal, onReload, onShow, useRetry } from '../platform/page'
import { dataOf, whyNot } from './api'
import { latest } from './guards'

const nothing = Promise.resolve({ code: 0, msg: '', data: undefined })

interface Options {
  reloadOnShow?: boolean
  /** When this changes another question is asked, and what the last one answered goes. */
  about?: WatchSource
}

/**
 * Loads the data of a page once, or each time the page shows, and again after a refusal. Data stays until newer data has
 * arrived.
 * `ask` answers undefined when there is nothing to load.
 */
export function useAnswer<T>(
  ask: () => Promise<Envelope<T>> | undefined,
  { reloadOnShow = false, about }: Options = {},
) {
  const data = shallowRef<T>()
  const status = ref<'loading' | 'ready' | 'failed'>('loading')
  /** Why it failed. */
  const reason = ref<string>()
  /** It was refused, and would be again. */
  const isFinal = ref(false)
  const newest = latest()
  const hasFailed = () => status.value === 'failed'
  const retryOthers = useRetry(hasFailed, load)

  async function load(): Promise<void> {
    const isRetry = hasFailed()
    status.value = 'loading'
    if (isRetry) retryOthers()
    try {
      const answer = await newest(dataOf<T | undefined>(ask() ?? nothing).then(data => ({ data })))
      if (!answer) return
      data.value = answer.data
      status.value = 'ready'
    } catch (fault) {
      const why = whyNot(fault)
      ;[reason.value, isFinal.value] = [why.reason, why.isFinal]
      status.value = 'failed'
      mention(fault)
    }
  }

  /** The data as it is now, for what is going to be changed. Nothing if it cannot be had. */
  async function current(): Promise<T | undefined> {
    if (status.value !== 'ready')
      await masked('加载中...', async () => {
        // Another load may have taken the place of this one.
        do await load()
        while (status.value === 'loading')
      })
    return status.value === 'ready' ? data.value : undefined
  }

  onReload(load)
  if (reloadOnShow) onShow(load)
  else {
    onRefusal(load)
    void load()
  }
  if (about)
    watch(about, () => {
      data.value = undefined
      void load()
    })
  return reactive({ data, status, reason, isFinal, load, current })
}

/** The same reply with its data converted. */
export async function mapped<From, To>(
  request: Promise<Envelope<From>>,
  read: (data: From) => To,
): Promise<Envelope<To>> {
  const { code, msg, data } = await request
  return { code, msg, data: code === 0 ? read(data) : (undefined as To) }
}
