import { computed, ref, shallowRef } from 'vue'
import { sum } from '../../../contract/core/amounts'
import { whyNot } from '../../core/api'
import { latest } from '../../core/guards'
import { mention } from '../../platform/feedback'
import { onShow, useRetry } from '../../platform/page'
import type { Found, Order, Search, Todo } from './todos'

export type { Order } from './todos'

/** Sorts by time. To-dos without one come last. */
export function orderBy(todos: readonly Todo[], order: Order = 'desc'): Todo[] {
  const direction = order === 'desc' ? -1 : 1
  return [...todos].sort((a, b) => {
    if (!a.sortTime || !b.sortTime) return Number(!a.sortTime) - Number(!b.sortTime)
    return a.sortTime === b.sortTime ? 0 : a.sortTime < b.sortTime ? -direction : direction
  })
}

export const isWhole = ({ rows, total }: Found) => rows.length >= total

/**
 * What can be shown in order: behind the last row of a list that goes on, others may still have to come between the
 * rows.
 */
export function inOrder(lists: readonly Found[], order: Order = 'desc'): Todo[] {
  const ends = orderBy(
    lists.flatMap(list => (isWhole(list) ? [] : orderBy(list.rows, order).slice(-1))),
    order,
  )
  const rows = orderBy(
    lists.flatMap(({ rows }) => rows),
    order,
  )
  const end = ends[0]?.sortTime
  if (!end) return rows
  return rows.filter(({ sortTime }) => sortTime && (order === 'desc' ? sortTime >= end : sortTime <= end))
}

/** The further part of a list, without what has slipped into it since the earlier ones were read. */
function joined(list: Found, { rows, total }: Found): Found {
  const known = new Set(list.rows.map(row => 'id' in row && row.id))
  const all = [...list.rows, ...rows.filter(row => !('id' in row) || !known.has(row.id))]
  // An empty part is the end, whatever was counted.
  return { rows: all, total: rows.length ? Math.max(total, all.length) : all.length }
}

/**
 * To-dos from several requests that are sent together, each time the page shows. The list changes when all of them
 * have succeeded; if one fails it stays as it is.
 */
export function useTodos(load: () => unknown) {
  const lists = shallowRef<Found[]>([])
  const answered = ref(false)
  /** Why the last search failed. */
  const fault = ref<string>()
  const newest = latest()
  /** What the lists are of, and how many parts of the long ones have been read. */
  let asked = { searches: [] as readonly Search[], blurry: '', order: 'desc' as Order }
  let parts = 1
  const further = ref<'more' | 'loading' | 'failed'>('more')
  onShow(load)
  const retryOthers = useRetry(() => fault.value !== undefined, load)

  /** Whether the list is a new one now. If not, the user learns why. */
  async function searchAll(searches: readonly Search[], blurry = '', order: Order = 'desc'): Promise<boolean> {
    const isRetry = fault.value !== undefined
    fault.value = undefined
    further.value = 'more'
    if (isRetry) retryOthers()
    // Whoever comes back finds the list as long as he left it.
    const isSame = asked.searches === searches && asked.blurry === blurry && asked.order === order
    const wanted = isSame ? parts : 1
    const readOne = async (search: Search) => {
      let list = await search(blurry, { order })
      for (let page = 1; page < wanted && !isWhole(list); page++)
        list = joined(list, await search(blurry, { page, order }))
      return list
    }
    try {
      const found = await newest(Promise.all(searches.map(readOne)))
      if (!found) return false
      asked = { searches, blurry, order }
      parts = wanted
      lists.value = found
      answered.value = true
      return true
    } catch (reason) {
      fault.value = whyNot(reason).reason ?? ''
      mention(reason)
      return false
    }
  }

  /** Reads on in the lists that are longer than what is shown. */
  async function more(): Promise<void> {
    if (further.value === 'loading' || lists.value.every(isWhole)) return
    further.value = 'loading'
    const { searches, blurry, order } = asked
    const before = lists.value
    const readOn = async (list: Found, place: number) =>
      isWhole(list) ? list : joined(list, await searches[place]!(blurry, { page: parts, order }))
    try {
      const found = await Promise.all(before.map(readOn))
      // A new search has been answered meanwhile.
      if (lists.value !== before) return
      lists.value = found
      parts++
      further.value = 'more'
    } catch (reason) {
      further.value = 'failed'
      mention(reason)
    }
  }

  return {
    lists,
    todos: computed(() => lists.value.flatMap(({ rows }) => rows)),
    total: computed(() => sum(lists.value.map(({ total }) => total))),
    goesOn: computed(() => !lists.value.every(isWhole)),
    answered,
    fault,
    searchAll,
    further,
    more,
  }
}
