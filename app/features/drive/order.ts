import { reactive } from 'vue'
import type { PanFile } from '../../../contract/drive/endpoints'
import { readDate } from '../../core/dates'

/** The initials of a name as it is spoken. */
export async function chineseToPinYinFirst(name: string): Promise<string> {
  const { pinyin } = await import('pinyin-pro')
  return pinyin(name, { pattern: 'first', toneType: 'none', type: 'array' }).join('')
}

/** Names that begin with a number come first, as they were. */
const keyOf = async ({ fileName }: PanFile) =>
  Number.isNaN(Number.parseFloat(fileName)) ? chineseToPinYinFirst(fileName) : ''

type Order = '名称' | '修改日期' | '文件大小'
type Mark = '' | 'down' | 'up'
export const orders: Order[] = ['名称', '修改日期', '文件大小']

const valueOf = {
  修改日期: ({ uploadTime }: PanFile) => readDate(uploadTime)?.getTime() ?? 0,
  文件大小: ({ fileSize }: PanFile) => fileSize,
}

async function sorted(rows: PanFile[], order: Order, mark: Mark): Promise<PanFile[]> {
  const way = mark === 'up' ? -1 : 1
  if (order !== '名称') return [...rows].sort((a, b) => way * (valueOf[order](a) - valueOf[order](b)))
  const keys = new Map(await Promise.all(rows.map(async row => [row, await keyOf(row)] as const)))
  return [...rows].sort((a, b) => way * keys.get(a)!.localeCompare(keys.get(b)!, 'zh'))
}

/** One order at a time, first ascending ("down"), then descending. */
export function useOrder(list: { rows: PanFile[] }) {
  const marks = reactive<Record<Order, Mark>>({ 名称: '', 修改日期: '', 文件大小: '' })
  async function sort(order: Order): Promise<void> {
    const mark = marks[order] === 'down' ? 'up' : 'down'
    Object.assign(marks, { 名称: '', 修改日期: '', 文件大小: '', [order]: mark })
    const before = list.rows
    const rows = await sorted(before, order, mark)
    // Rows that have arrived in the meantime stay.
    if (list.rows === before && marks[order] === mark) list.rows = rows
  }
  return { marks, sort }
}
