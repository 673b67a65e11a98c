import { watch } from 'vue'
import { $api } from '../../core/api'
import { beforeTry } from '../../core/guards'
import { useAnswer } from '../../core/useAnswer'
import { availableOf } from './quantities'

/**
 * Tells each row of a form how much of its goods is free for the record that it writes. Others take of them and put
 * them back meanwhile, so it is asked again when the page shows, and after a refusal.
 */
export function useFreeStock<Row>(
  rows: () => Row[],
  {
    idOf,
    take,
    sourceId,
    isUnsure,
  }: {
    /** The row of stock; none for what is on no shelf. */
    idOf: (row: Row) => string | undefined
    take: (row: Row, free: number) => void
    /** What this record holds itself is free for it. */
    sourceId?: string
    isUnsure: () => boolean
  },
): void {
  const ids = () => [...new Set(rows().flatMap(row => idOf(row) || []))]
  const answer = useAnswer(
    () => (ids().length ? $api.get('/StockGoods/query', { idList: ids(), sourceId }) : undefined),
    { reloadOnShow: true, about: () => ids().join() },
  )
  const stock = beforeTry(isUnsure, () => answer.data)
  watch(stock, (found = []) => {
    const free = new Map(found.map(row => [row.id, availableOf(row)]))
    for (const row of rows()) {
      const now = free.get(idOf(row) ?? '')
      if (now !== undefined) take(row, now)
    }
  })
}
