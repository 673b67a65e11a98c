import { nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { mention, textOf } from '../platform/feedback'
import { onReachBottom, onShow, usePage } from '../platform/page'
import type { PathOf } from './api'
import { latest } from './guards'
import { Page, type RowOf } from './page'

/** What the server answers at once. */
const MOST = 1000

interface Options {
  /** The filter. When it changes the list starts anew, whatever was on its way. */
  query?: () => object
  size?: number
  /** Starts anew each time the page shows. Otherwise the list loads once. */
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
    status.value = 'loading'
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
  const more_ = async () => {
    if (status.value === 'more' || status.value === 'failed') await (cursor.para.page < 0 ? reload() : load(false))
  }

  if (reloadOnShow) onShow(() => reload())
  else void reload()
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
