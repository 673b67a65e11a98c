import { onScopeDispose, ref, type Ref } from 'vue'

/** How much of a page an open keyboard leaves visible; nothing while it leaves all. */
export function useVisibleHeight(): Ref<string | undefined> {
  const height = ref<string>()
  const view = window.visualViewport
  const measure = () => {
    height.value = view && view.height < window.innerHeight - 100 ? `${view.height}px` : undefined
  }
  view?.addEventListener('resize', measure)
  onScopeDispose(() => view?.removeEventListener('resize', measure))
  return height
}

/** What was searched for wants to be seen: the keyboard goes with its search key. */
export const closeAfterSearch = () => document.addEventListener('keypress', ({ key, target }) => {
  if (key === 'Enter' && target instanceof HTMLInputElement && target.type === 'search') target.blur()
})
