import { useFreeStock } from '../../components/goods/useFreeStock'
import type { GoodsRow } from './goods'

/** How much is free of the goods that a daily task uses. */
export const useFreeGoods = (
  rows: () => GoodsRow[],
  sourceId: string,
  { isUnsure }: { isUnsure: { readonly value: boolean } },
) =>
  useFreeStock(rows, {
    idOf: ({ goodsId }) => goodsId,
    take: (row, free) => (row.obtainNum = free),
    sourceId,
    isUnsure: () => isUnsure.value,
  })
