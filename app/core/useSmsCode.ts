import { computed, ref } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { error, success } from '../platform/feedback'
import { useTimers } from '../platform/page'

const SECONDS = 60

/** Asks for an SMS code and counts the seconds down to `last`, until the next one may be had; a refusal costs none. */
export function useSmsCode(request: () => Promise<Envelope<unknown>>, last = 0) {
  const left = ref<number>()
  const isWaiting = ref(false)
  const hasFailed = ref(false)
  const { every } = useTimers()

  async function send(): Promise<void> {
    if (isWaiting.value) return
    isWaiting.value = true
    const reply = await request().catch(error)
    hasFailed.value = reply?.code !== 0
    if (hasFailed.value) return void (isWaiting.value = false)
    success('发送成功')
    const sent = Date.now()
    left.value = SECONDS
    const stop = every(1000, () => {
      // By the clock: while the user reads the message in another app, timers stand still.
      left.value = SECONDS - Math.round((Date.now() - sent) / 1000)
      if (left.value >= last) return
      stop()
      left.value = undefined
      isWaiting.value = false
    })
  }

  const label = computed(() =>
    left.value !== undefined && left.value < SECONDS ? `${left.value}秒后可重新获取` : '重发短信验证码',
  )
  return { isWaiting, hasFailed, left, label, send }
}
