/*
 * Turns speech into text through one of two recognisers: the shell loads its own on demand, a
 * browser uses its `webkitSpeechRecognition`. `dictate` returns nothing and does not wait, so
 * results reach the caller through the listener. In the browser the handlers are set before the
 * start, the start of listening arms a timer, and the end clears it.
 */
import { isShell } from './appInfo'
import { tell, toast } from './feedback'
import { offerSettings } from './permissions'

interface Recognition {
  lang: string
  onstart: () => void
  onresult: (event: { resultIndex: number; results: ArrayLike<{ 0: { transcript: string } }> }) => void
  onerror: (event: { error: string; message: string }) => void
  onend: () => void
  start(): void
  stop(): void
}

const TIMEOUT = 10_000

export interface Listener {
  onStart?: () => void
  onEnd?: () => void
  onText: (text: string) => void
}

/** Tells when the microphone hears, then each piece of text as it is recognised, and when no more will come. */
export function dictate(listener: Listener): void {
  if (isShell) void import('./phoneSpeech').then(({ dictateToPhone }) => dictateToPhone(listener))
  else dictateToBrowser(listener)
}

function dictateToBrowser({ onStart, onEnd, onText }: Listener): void {
  const Recognition = (window as { webkitSpeechRecognition?: new () => Recognition }).webkitSpeechRecognition
  // Without a recogniser the toast is the only answer: neither `onStart` nor `onEnd` is called.
  if (!Recognition) return toast('当前设备不支持语音输入')
  const recognition = new Recognition()
  let timer = 0
  recognition.lang = 'zh-CN'
  recognition.onstart = () => {
    // Counted from the start and not renewed by results, so somebody who is still speaking is
    // stopped after ten seconds too.
    timer = window.setTimeout(() => recognition.stop(), TIMEOUT)
    toast('请开始说话')
    onStart?.()
  }
  // `results` also holds the earlier pieces of the session. With two pieces and `resultIndex` 1,
  // the slice leaves just the second.
  recognition.onresult = ({ resultIndex, results }) =>
    Array.from(results)
      .slice(resultIndex)
      .forEach(heard => onText(heard[0].transcript))
  recognition.onerror = ({ error, message }) => {
    if (error === 'audio-capture') void tell('系统麦克风已关闭')
    else if (error === 'not-allowed' || error === 'service-not-allowed') void offerSettings('需要麦克风权限')
    else console.error(`语音识别失败：${message || error}`)
  }
  recognition.onend = () => {
    clearTimeout(timer)
    onEnd?.()
  }
  recognition.start()
}
