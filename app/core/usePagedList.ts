import { nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { mention, textOf } from '../platform/feedback'
import { onReachBottom, onRefusal, onReload, onShow, usePage, useRetry } from '../platform/page'
import type { PathOf } from './api'
import { latest } from './guards'
import { Page, type RowOf } from './page'

/** What the server answers at once. */
const MOST = 1000

/** Whether it is the same record, whatever has changed in it. */
const isSame = (one: unknown, other: unknown) => {
  const [a, b] = [one, other] as ({ id?: string } | undefined)[]
  return a?.id === undefined ? JSON.stringify(a) === JSON.stringify(b) : a.id === b?.id
}

interface Options {
  /** The filter. When it changes the list starts anew, whatever was on its way. */
  query?: () => object
  size?: number
  /** Reads again what is seen each time the page shows. Otherwise the list loads once. */
  reloadOnShow?: boolean
  /** Of several lists on one page only the one that is seen grows. */
  isSeen?: () => boolean
}

/** A list that grows while the user scrolls: newest filter wins, one load at a time, no row twice. */
export function usePagedList<P extends PathOf<'GET'>>(
  url: P,
  { query = () => ({}), size = 10, reloadOnShow = true, isSeen = () => true }: Options = {},
) {
  const page = usePage()
  const rows = shallowRef<RowOf<P>[]>([])
  const status = ref<'more' | 'loading' | 'noMore' | 'failed'>('loading')
  /** True once the server has answered: only then can a list be empty. */
  const answered = ref(false)
  /** The rows are still those of the filter before. */
  const isOld = ref(false)
  const total = ref(0)
  /** Why it failed. */
  const reason = ref<string>()
  const newest = latest()
  let cursor = new Page(url, { size })
  const hasFailed = () => status.value === 'failed'
  const retryOthers = useRetry(hasFailed, () => more_())

  function begin(): void {
    const isRetry = hasFailed()
    status.value = 'loading'
    if (isRetry) retryOthers()
  }

  function failed(why?: string): void {
    status.value = 'failed'
    reason.value = why
    // The old rows are not what was asked for.
    if (isOld.value) [rows.value, answered.value, isOld.value] = [[], false, false]
  }

  async function load(fresh: boolean, pages = 1): Promise<void> {
    if (fresh) cursor = new Page(url, { size })
    const mine = cursor
    const isFirst = mine.para.page < 0
    begin()
    try {
      const more = await newest(mine.more({ ...query(), ...(pages > 1 && { size: size * pages }) }))
      if (mine !== cursor || more === undefined) return
      if (more === false) return failed(mine.reason)
      // Rows have come or gone meanwhile: the next ones would repeat some or leave some out.
      if (!isFirst && mine.total !== total.value) return void (await reload(1))
      mine.para.page += pages - 1
      rows.value = isFirst ? more : [...rows.value, ...more]
      total.value = mine.total
      answered.value = true
      isOld.value = false
      status.value = mine.hasNext ? 'more' : 'noMore'
      await nextTick()
      if (isSeen() && page.isShort()) await more_()
    } catch (fault) {
      failed(textOf(fault))
      mention(fault)
    }
  }

  /** As many rows as there are, so that whoever comes back finds the list where he left it. */
  const reload = (further = 0) =>
    load(true, Math.min(Math.ceil(rows.value.length / size) + further || 1, Math.floor(MOST / size)))

  /**
   * Reads the rows around the seen ones, which may have changed meanwhile. The others stay, as long as they still join
   * on.
   */
  async function refresh(): Promise<void> {
    const known = rows.value
    const [first, last] = page.seenPart().map(part => Math.floor((part * known.length) / size)) as [number, number]
    const from = Math.max(first - 1, 0)
    const parts = Array.from({ length: last + 2 - from }, (_, place) => new Page(url, { size, page: from + place - 1 }))
    const isComplete = status.value === 'more' || status.value === 'noMore'
    if (!isComplete || !isSeen() || parts.length * size >= known.length) return reload()

    const mine = cursor
    begin()
    try {
      const found = await newest(Promise.all(parts.map(part => part.more(query()))))
      if (mine !== cursor || !found) return
      const fresh = found.flatMap(rows => rows || [])
      const start = from * size
      const end = start + fresh.length
      if (found.includes(false) || (start && !isSame(fresh[0], known[start]))) return await reload()
      const bottom = parts.at(-1)!
      const joins = bottom.total === total.value && isSame(fresh.at(-1), known[end - 1])
      if (!joins) cursor = bottom
      rows.value = [...known.slice(0, start), ...fresh, ...(joins ? known.slice(end) : [])]
      total.value = bottom.total
      status.value = cursor.hasNext ? 'more' : 'noMore'
    } catch (fault) {
      failed(textOf(fault))
      mention(fault)
    }
  }
  const more_ = async () => {
    if (status.value === 'more' || status.value === 'failed') await (cursor.para.page < 0 ? reload() : load(false))
  }

  onReload(() => reload())
  if (reloadOnShow) onShow(refresh)
  else {
    onRefusal(refresh)
    void reload()
  }
  watch(
    () => JSON.stringify(query()),
    async () => {
      page.scrollToTop()
      isOld.value = true
      await load(true)
    },
  )
  onReachBottom(() => isSeen() && more_())

  return reactive({ rows, status, answered, isOld, total, reason, reload: () => reload(), more: more_ })
}
