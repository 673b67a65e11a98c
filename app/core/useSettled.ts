import { onScopeDispose, readonly, shallowRef, watch } from 'vue'

/** Follows a value that has stayed the same for a moment: what is still being typed asks for nothing. */
export function useSettled<T extends string>(source: () => T, ms = 300) {
  const settled = shallowRef(source())
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(source, value => {
    clearTimeout(timer)
    timer = setTimeout(() => (settled.value = value), ms)
  })
  onScopeDispose(() => clearTimeout(timer))
  return readonly(settled)
}
