import { SpeechRecognition } from '@capacitor-community/speech-recognition'
import { appInfo } from './appInfo'
import { toast } from './feedback'
import { offerSettings } from './permissions'
import type { Listener } from './speech'

const TIMEOUT = 10_000
/** An iPhone listens until it is told to stop. */
const SILENCE = 1500

/** Whether the phone may listen; whoever has forbidden it is led to the settings. */
async function isAllowed(): Promise<boolean> {
  const { speechRecognition: state } = await SpeechRecognition.checkPermissions()
  if (state === 'granted') return true
  // Android asks without saying what for.
  if (state !== 'denied' && appInfo.system === 'android') toast('使用麦克风，将您说的话转换为文字', 'top')
  if (state !== 'denied' && (await SpeechRecognition.requestPermissions()).speechRecognition === 'granted') return true
  void offerSettings('需要麦克风权限')
  return false
}

/** Speech through the phone's own recogniser: all that was said comes at the end. */
export async function dictateToPhone({ onStart, onEnd, onText }: Listener): Promise<void> {
  if (!(await SpeechRecognition.available()).available) return toast('当前设备不支持语音输入')
  if (!(await isAllowed())) return
  toast('请开始说话')
  onStart?.()
  try {
    const heard = await (appInfo.system === 'ios' ? untilSilence() : untilEnd())
    if (heard) onText(heard)
    else toast('没有听清，请重试')
  } catch (reason) {
    // An iPhone asks for speech and for the microphone, and tells of the second only now.
    if (/denied|permission/i.test(String(reason))) return void offerSettings('需要麦克风权限')
    console.error('语音识别失败：', reason)
    toast('没有听清，请重试')
  } finally {
    onEnd?.()
  }
}

async function untilEnd(): Promise<string | undefined> {
  const timer = setTimeout(() => SpeechRecognition.stop(), TIMEOUT)
  try {
    return (await SpeechRecognition.start({ language: 'zh-CN', maxResults: 1 })).matches?.[0]
  } finally {
    clearTimeout(timer)
  }
}

async function untilSilence(): Promise<string> {
  let heard = ''
  let end = () => {}
  const ended = new Promise<void>(resolve => (end = resolve))
  let timer = setTimeout(end, TIMEOUT)
  const listener = await SpeechRecognition.addListener('partialResults', ({ matches }) => {
    heard = matches[0] ?? heard
    clearTimeout(timer)
    timer = setTimeout(end, SILENCE)
  })
  // Without a signal it stops by itself after it has begun. What an earlier try leaves behind is not meant.
  let hasBegun = false
  const state = await SpeechRecognition.addListener('listeningState', ({ status }) => {
    if (status === 'started') hasBegun = true
    else if (hasBegun) end()
  })
  try {
    await SpeechRecognition.start({ language: 'zh-CN', maxResults: 1, partialResults: true })
    await ended
    return heard
  } finally {
    clearTimeout(timer)
    void listener.remove()
    void state.remove()
    void SpeechRecognition.stop()
  }
}
