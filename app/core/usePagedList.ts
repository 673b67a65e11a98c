import { nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { mention, textOf } from '../platform/feedback'
import { onReachBottom, onRefusal, onReload, onShow, usePage, useRetry } from '../platform/page'
import type { PathOf } from './api'
import { latest } from './guards'
import { Page, type RowOf } from './page'
import { joined, keyOf, pageAround } from './places'

/** What the server answers at once. */
const MOST = 1000
/** A list of up to so many rows is read anew as a whole. */
const SHORT = 200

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
  /** What has been tried last. */
  let again = () => reload()
  const hasFailed = () => status.value === 'failed'
  const retryOthers = useRetry(hasFailed, () => again())
  const known = () => (isOld.value ? [] : rows.value)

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

  /** Reads the rows of these places, and all of them when `fits` finds that they do not follow those before. */
  async function read(from: number, to: number, fits = (_found: RowOf<P>[], _start: number, _total: number) => true) {
    again = () => read(from, to, fits)
    begin()
    const place = pageAround(from, to)
    const part = new Page(url, { ...place, page: place.page - 1 })
    try {
      const found = await newest(part.more(query()))
      if (found === undefined) return
      if (found === false) return failed(part.reason)
      const start = from && part.para.page * place.size
      const now = fits(found, start, part.total) && joined(known(), found, start, !part.hasNext)
      if (!now) return await reload(size)
      rows.value = now
      total.value = part.total
      answered.value = true
      isOld.value = false
      status.value = part.hasNext ? 'more' : 'noMore'
      await nextTick()
      if (isSeen() && page.isShort()) await more()
    } catch (fault) {
      failed(textOf(fault))
      mention(fault)
    }
  }

  /** As many rows as there are, so that whoever comes back finds the list where he left it. */
  const reload = (further = 0): Promise<void> =>
    read(0, Math.min(Math.ceil(known().length / size) * size + further || size, MOST))

  /** Of a long list only the rows around the seen ones, which may have changed meanwhile. */
  async function refresh(): Promise<void> {
    const { length } = known()
    if (length <= SHORT || !isSeen()) return reload()
    const [first, last] = page.seenPart().map(part => Math.floor(part * length)) as [number, number]
    await read(Math.max(first - size, 0), Math.min(last + size, length))
  }

  /**
   * The next rows, together with the last known one: it tells whether others have come or gone meanwhile. A long list
   * takes more of them along, and goes on after it wherever it is now.
   */
  async function more(): Promise<void> {
    if (hasFailed()) return again()
    if (status.value !== 'more') return
    const { length } = rows.value
    const isLong = length > SHORT
    const [end, before] = [keyOf(rows.value.at(-1)), total.value]
    await read(Math.max(length - (isLong ? size : 1), 0), length + size, (found, start, now) => {
      const place = found.findIndex(row => keyOf(row) === end)
      const isInPlace = now === before && start + place === length - 1
      return isInPlace || (isLong && place >= 0 && place < found.length - 1)
    })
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
      await read(0, size)
    },
  )
  onReachBottom(() => isSeen() && more())

  return reactive({ rows, status, answered, isOld, total, reason, reload: () => reload(), more })
}
