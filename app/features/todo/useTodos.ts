import { ref, shallowRef } from 'vue'
import { whyNot } from '../../core/api'
import { latest } from '../../core/guards'
import { mention } from '../../platform/feedback'
import { onShow, useRetry } from '../../platform/page'
import type { Search, Todo } from './todos'

export type Order = 'desc' | 'asc'

/** Sorts by time. To-dos without one come last. */
export function orderBy(todos: readonly Todo[], order: Order = 'desc'): Todo[] {
  const direction = order === 'desc' ? -1 : 1
  return [...todos].sort((a, b) => {
    if (!a.sortTime || !b.sortTime) return Number(!a.sortTime) - Number(!b.sortTime)
    return a.sortTime === b.sortTime ? 0 : a.sortTime < b.sortTime ? -direction : direction
  })
}

/**
 * To-dos from several requests that are sent together, each time the page shows. The list changes when all of them
 * have succeeded; if one fails it stays as it is.
 */
export function useTodos(load: () => unknown) {
  const todos = shallowRef<Todo[]>([])
  const answered = ref(false)
  /** Why the last search failed. */
  const fault = ref<string>()
  const newest = latest()
  onShow(load)
  const retryOthers = useRetry(() => fault.value !== undefined, load)

  /** Whether the list is a new one now. If not, the user learns why. */
  async function searchAll(searches: readonly Search[], blurry = ''): Promise<boolean> {
    const isRetry = fault.value !== undefined
    fault.value = undefined
    if (isRetry) retryOthers()
    try {
      const lists = await newest(Promise.all(searches.map(search => search(blurry))))
      if (!lists) return false
      todos.value = lists.flat()
      answered.value = true
      return true
    } catch (reason) {
      fault.value = whyNot(reason).reason ?? ''
      mention(reason)
      return false
    }
  }

  return { todos, answered, fault, searchAll }
}
