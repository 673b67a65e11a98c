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
