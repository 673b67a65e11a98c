// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { ask, tell, toast } from './feedback'
import { dictate } from './speech'

// The mock replaces the feedback module alone, so what `speech` and the permissions code do with
// it runs for real. `ask` resolves to false, so the question about the settings is answered with a
// no.
vi.mock('./feedback', () => ({ ask: vi.fn(async () => false), tell: vi.fn(), toast: vi.fn() }))

type Recognition = Record<'onstart' | 'onresult' | 'onerror' | 'onend', (event?: object) => void>
let recognition: Recognition
const stop = vi.fn()
class Recogniser {
  constructor() {
    // `dictate` makes its recogniser itself and returns nothing, so the constructor hands the
    // newest instance out. That lets a test call the handlers that `dictate` has set on it.
    recognition = this as unknown as Recognition
  }
  start() {}
  /**
   * All instances share one mock, so its calls add up over several dictations until
   * `clearAllMocks` resets them.
   */
  stop = stop
}

beforeEach(() => {
  vi.clearAllMocks()
  // Set before each test, because the second test takes the constructor away.
  Object.assign(window, { webkitSpeechRecognition: Recogniser })
})

test('each piece of speech is told once, after the start', () => {
  const heard: string[] = []
  dictate({ onStart: () => heard.push('start'), onText: text => heard.push(text) })
  const results = [[{ transcript: '液压' }], [{ transcript: '支架' }]]
  recognition.onstart()
  recognition.onresult({ resultIndex: 0, results: results.slice(0, 1) })
  // Both pieces are in the list by now, but `resultIndex` 1 skips the first. Reading from 0 would
  // tell '液压' twice.
  recognition.onresult({ resultIndex: 1, results })
  recognition.onend()
  expect(heard).toEqual(['start', '液压', '支架'])
})

test('whoever cannot speak learns why', () => {
  const onStart = vi.fn()
  dictate({ onStart, onText: vi.fn() })
  recognition.onerror({ error: 'not-allowed' })
  expect(ask).toHaveBeenCalledWith('需要麦克风权限', expect.objectContaining({ confirm: '设置' }))
  recognition.onerror({ error: 'audio-capture' })
  expect(tell).toHaveBeenCalledWith('系统麦克风已关闭')
  Object.assign(window, { webkitSpeechRecognition: undefined })
  dictate({ onStart, onText: vi.fn() })
  expect(toast).toHaveBeenCalledWith('当前设备不支持语音输入')
  expect(onStart).not.toHaveBeenCalled()
})

test('a browser that hears nothing more is told to stop after ten seconds', () => {
  vi.useFakeTimers()
  Object.assign(window, { webkitSpeechRecognition: Recogniser })
  const onEnd = vi.fn()
  // In the first round the end clears the timer, so `stop` has 0 calls after ten seconds. In the
  // second nothing ends and `stop` has 1. The mocked `stop` fires no `onend`, which is why `onEnd`
  // is called once over both rounds.
  for (const isOver of [true, false]) {
    dictate({ onEnd, onText: vi.fn() })
    recognition.onstart()
    if (isOver) recognition.onend()
    vi.advanceTimersByTime(10_000)
    expect(stop).toHaveBeenCalledTimes(Number(!isOver))
  }
  expect(onEnd).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
