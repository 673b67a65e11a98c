import { nextTick, onScopeDispose, shallowRef, type CSSProperties, type Ref } from 'vue'

/** The place that an open keyboard leaves to a page; nothing while it leaves all. Who zooms in has no keyboard open. */
export function useVisiblePlace(): Ref<CSSProperties | undefined> {
  const place = shallowRef<CSSProperties>()
  const view = window.visualViewport
  const measure = () => {
    const isCut = view && view.height * view.scale < window.innerHeight - 100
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

/**
 * What is typed into a field for figures takes the place of what stands there: a finger puts the cursor anywhere, and 95
 * would become part of the new number. Whoever taps again in the same field places the cursor.
 */
export function replaceFigures(): void {
  let entered: EventTarget | null = null
  /** What somebody was typing into as the app went to the background. */
  let interrupted: Element | null = null

  const interrupt = () => (interrupted = document.activeElement)
  addEventListener('blur', interrupt)
  document.addEventListener('visibilitychange', interrupt)
  // Whoever taps where he is typing means this place.
  addEventListener('mousedown', ({ target }) => target === document.activeElement && (entered = null), true)
  document.addEventListener('focusin', ({ target }) => {
    entered = target === interrupted ? null : target
    interrupted = null
    if (entered && isFigure(target)) selectAll(target)
  })
  // A tap places the cursor after the field has been entered.
  addEventListener('click', ({ target }) => {
    if (target !== entered) return
    entered = null
    if (!isFigure(target)) return
    selectAll(target)
    // An iPhone places it later still.
    const { value } = target
    setTimeout(() => document.activeElement === target && target.value === value && selectAll(target))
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
