import { ref, shallowRef } from 'vue'
import { latest } from '../../core/guards'
import type { Search, Todo } from './todos'

export type Order = 'desc' | 'asc'

/** Equal times keep their order. What has no time comes last. */
export function orderBy(todos: readonly Todo[], order: Order = 'desc'): Todo[] {
  const direction = order === 'desc' ? -1 : 1
  return [...todos].sort((a, b) => {
    if (!a.sortTime || !b.sortTime) return Number(!a.sortTime) - Number(!b.sortTime)
    return a.sortTime === b.sortTime ? 0 : a.sortTime < b.sortTime ? -direction : direction
  })
}

/**
 * To-dos from several questions that go out together. The list changes once all have answered; when
 * one fails it stays as it was, and what an older refresh still brings is dropped.
 */
export function useTodos() {
  const todos = shallowRef<Todo[]>([])
  const answered = ref(false)
  const newest = latest()

  async function searchAll(searches: readonly Search[], blurry = ''): Promise<boolean> {
    const lists = await newest(Promise.all(searches.map(search => search(blurry))))
    if (!lists) return false
    todos.value = lists.flat()
    answered.value = true
    return true
  }

  return { todos, answered, searchAll }
}
