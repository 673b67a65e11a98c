import { showConfirmDialog, showDialog, showLoadingToast, showToast } from 'vant'
import 'vant/es/toast/style'
import 'vant/es/dialog/style'
import { ref } from 'vue'
import { calmDown, pageOnTop } from './afterMask'
import { isOpen } from './popups'

let told = 0
let toldAt = 0
let unmask: (() => void) | undefined

const hasQuestion = () => [...document.querySelectorAll<HTMLElement>('.van-dialog')].some(isOpen)

/** A short message. An empty one is none. At the top it leaves room for a dialog that is open or opens with it. */
export function toast(
  message: string | undefined,
  position: 'middle' | 'top' = 'middle',
  type: 'text' | 'success' = 'text',
): void {
  if (!message) return
  told++
  toldAt = Date.now()
  // Each with a duration of its own: else the kit takes the same message for the one before, and ends both together.
  showToast({
    message,
    position: hasQuestion() ? 'top' : position,
    type,
    duration: 2000 + (told % 2),
    wordBreak: 'break-word',
  })
}

/** Why something did not work: a message, or whatever a failed request left behind. */
export const error = (reason: unknown): void => toast(textOf(reason))
export const textOf = (reason: unknown) =>
  typeof reason === 'string' ? reason : (reason as { msg?: string } | undefined)?.msg
/** How long somebody is still reading, or waiting under a mask. */
const busyFor = () => (unmask ? 300 : toldAt + 2000 - Date.now())

/** Whether the page says it in place of what could not be loaded. */
const isInPage = (message: string) =>
  [...document.querySelectorAll('.page:not(.covered) [role=alert]')].some(({ textContent }) =>
    textContent!.includes(message),
  )

let postponed: ReturnType<typeof setTimeout> | undefined
/**
 * Why something could not be loaded, unless it stands in the page. It waits until what was said of the user's own doing
 * has been read.
 */
export function mention(reason: unknown): void {
  clearTimeout(postponed)
  postponed = setTimeout(
    () => {
      const message = textOf(reason)
      if (busyFor() > 0) mention(reason)
      else if (message && !isInPage(message)) toast(message)
    },
    Math.max(busyFor(), 20),
  )
}

/** Why a tap does nothing, unless there is something else to read. */
export function refuseTap(): void {
  if (busyFor() > 0) return
  toast('请勿重复点击')
  refused = told
}
let refused = 0
/** What was sent is done. Whoever read last that his second tap was refused learns that the first one has worked. */
export function answerRefusal(): void {
  setTimeout(() => refused && refused === told && success('已提交'), 50)
}

/** There is something to be read first. If it tells what has become of a tap, no word of success stands beside it. */
export const isTelling = ref(false)
export const success: typeof toast = (...message) => isTelling.value || toast(...message)
/** With a tick, for changes of the user's own data. */
export const saved = (message: string) => success(message, 'middle', 'success')

/**
 * Blocks all taps on the page while something runs that must not be disturbed. Whoever does not want to wait can go
 * back.
 */
export async function masked<T>(message: string, work: () => Promise<T>): Promise<T> {
  const mine = ++told
  const page = pageOnTop()
  const mask = showLoadingToast({ message, duration: 0, forbidClick: true })
  // The kit has one toast for all: a message that came meanwhile has taken the place of the mask.
  const end = (unmask = () => {
    if (unmask === end) {
      unmask = undefined
      calmDown(page)
    }
    if (told === mine) mask.close()
  })
  try {
    return await work()
  } finally {
    end()
  }
}

/** The page under the mask has been left. */
export const endMask = () => unmask?.()

interface Question {
  title?: string
  confirm?: string
  cancel?: string
}

/**
 * The back key answers a question as `closePopup` does. The kit would close any on whatever moves in the history, and
 * answer nobody.
 */
const STAYS = { closeOnPopstate: false }

export const ask = (
  message: string,
  { title = '提示', confirm = '确定', cancel = '取消' }: Question = {},
): Promise<boolean> => {
  // The kit has one dialog for all.
  isTelling.value = false
  return showConfirmDialog({ ...STAYS, title, message, confirmButtonText: confirm, cancelButtonText: cancel }).then(
    () => true,
    () => false,
  )
}

/** Something that the user has to have read. */
export async function tell(message: string): Promise<void> {
  isTelling.value = true
  await showDialog({ ...STAYS, message, confirmButtonText: '确定' })
  isTelling.value = false
}

export const askToDelete = (message = '你确定要删除吗？') => ask(message, { confirm: '是的', cancel: '再想想' })
