import { nextTick, onScopeDispose, shallowRef, type CSSProperties, type Ref } from 'vue'

/** No keyboard is lower than this, and no bar of a browser as high. */
const KEYBOARD = 100

/** The place that an open keyboard leaves to a page; nothing while it leaves all. Who zooms in has no keyboard open. */
export function useVisiblePlace(): Ref<CSSProperties | undefined> {
  const place = shallowRef<CSSProperties>()
  const view = window.visualViewport
  const measure = () => {
    const isCut = view && view.height * view.scale < window.innerHeight - KEYBOARD
    const isNew = isCut && !place.value
    place.value = isCut ? { height: `${view.height}px`, top: `${view.offsetTop}px`, bottom: 'auto' } : undefined
    // What is typed into must not end up under the keyboard, or under the buttons at the foot of the page.
    if (isNew) void nextTick(() => document.activeElement?.scrollIntoView({ block: 'center' }))
  }
  const events = ['resize', 'scroll'] as const
  events.forEach(event => view?.addEventListener(event, measure))
  onScopeDispose(() => events.forEach(event => view?.removeEventListener(event, measure)))
  return place
}

/** What was searched for wants to be seen: the keyboard goes with its search key. */
export const closeKeyboardAfterSearch = () =>
  document.addEventListener('keypress', ({ key, target }) => {
    if (key === 'Enter' && target instanceof HTMLInputElement && target.type === 'search') target.blur()
  })

/** Where amounts, scores and prices are typed. Phone numbers and codes are none. */
const FIGURE = 'input[inputmode=decimal], input[inputmode=numeric]:not([autocomplete=one-time-code])'
const isFigure = (target: EventTarget | null): target is HTMLInputElement =>
  target instanceof HTMLInputElement && target.matches(FIGURE)

/** `select` alone does nothing on an iPhone. */
const selectAll = (field: HTMLInputElement) => field.setSelectionRange(0, field.value.length)

/** A tap this long after a field was entered is none of those that led there. */
const SETTLED = 500
/** For so long after that, one keyboard goes and another one comes, which may be lower. */
const KEYBOARDS_CHANGE = 1000

/**
 * What is typed into a field for figures takes the place of what stands there: a finger puts the cursor anywhere, and 95
 * would become part of the new number. Whoever taps again in the same field a moment later places the cursor.
 */
export function replaceFigures(): void {
  let enteredAt = -Infinity
  /** What somebody was typing into as another window came before the app. */
  let interrupted: Element | null = null

  addEventListener('blur', () => (interrupted = document.activeElement))
  document.addEventListener('focusin', ({ target, timeStamp }) => {
    const isBack = target === interrupted
    interrupted = null
    if (isBack || !isFigure(target)) return
    enteredAt = timeStamp
    selectAll(target)
  })
  addEventListener(
    'mousedown',
    event => {
      const { target, timeStamp, detail } = event
      if (target !== document.activeElement || !isFigure(target) || timeStamp - enteredAt < SETTLED) return
      // The second half of a tap with gloves would select the whole figure again.
      if (detail > 1 && 'ontouchstart' in window) return event.preventDefault()
      // A browser places no cursor in what is selected.
      target.setSelectionRange(target.value.length, target.value.length)
    },
    true,
  )
  // A tap places the cursor after the field has been entered.
  addEventListener('click', ({ target, timeStamp }) => {
    if (!isFigure(target) || timeStamp - enteredAt >= SETTLED) return
    selectAll(target)
    // An iPhone places it later still.
    const { value } = target
    setTimeout(() => document.activeElement === target && target.value === value && selectAll(target))
  })

  // Android leaves the focus where it was when the keyboard goes, and the next tap there would enter nothing.
  function leave(): void {
    interrupted = null
    if (isFigure(document.activeElement)) document.activeElement.blur()
  }
  document.addEventListener('visibilitychange', () => document.hidden && leave())
  onKeyboardGone(at => at - enteredAt >= KEYBOARDS_CHANGE && leave())
}

/** Some phones make the whole window smaller for the keyboard, others only what is seen of it. */
function onKeyboardGone(leave: (at: number) => void): void {
  const view = window.visualViewport
  const heightNow = () => (view ? view.height * view.scale : 0)
  let [lowest, width] = [heightNow(), innerWidth]
  view?.addEventListener('resize', ({ timeStamp }) => {
    const height = heightNow()
    const isTurned = innerWidth !== width
    if (!isTurned && height > lowest + KEYBOARD) leave(timeStamp)
    if (isTurned || height > lowest + KEYBOARD || height < lowest) [lowest, width] = [height, innerWidth]
  })
}

/** Full-width digits and points of a Chinese keyboard. */
const plain = (text: string) =>
  text.replace(/[０-９．]/g, sign => String.fromCharCode(sign.charCodeAt(0) - 0xfee0)).replace(/[。｡]/g, '.')

/** Figures and phone numbers arrive at their fields in plain signs, whatever the keyboard writes. */
export const writePlainFigures = () =>
  addEventListener(
    'input',
    event => {
      const { target } = event
      const isNumber =
        target instanceof HTMLInputElement && target.matches('[inputmode=decimal], [inputmode=numeric], [type=tel]')
      if (!isNumber || (event as InputEvent).isComposing) return
      const written = plain(target.value)
      if (written === target.value) return
      const place = target.selectionEnd
      target.value = written
      target.setSelectionRange(place, place)
    },
    true,
  )
