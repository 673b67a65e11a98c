import { ref } from 'vue'
import { useTimers } from '../../platform/page'

/** Seconds left until a moment. It follows the phone's clock, so it is right again after the phone has slept. */
export function useClock(onEnd: () => void) {
  const left = ref(0)
  const { every } = useTimers()
  let stop: (() => void) | undefined
  const pause = () => stop?.()

  function start(end: number): void {
    const tick = () => {
      left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (left.value) return
      pause()
      onEnd()
    }
    pause()
    stop = every(500, tick)
    tick()
  }

  return { left, start, pause }
}

const two = (part: number) => String(Math.floor(part)).padStart(2, '0')

/** Hours only where the whole time has some. */
export const clockText = (seconds: number, hasHours: boolean) =>
  [...(hasHours ? [seconds / 3600] : []), hasHours ? (seconds / 60) % 60 : seconds / 60, seconds % 60]
    .map(two)
    .join(':')
