import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import type { Goods, StockGoods } from '../../../contract/stock/endpoints'
import type { GoodsColumn } from '../../components/goods/goodsColumns'
import { availableOf, isTyped, type Typed } from '../../components/goods/quantities'

/** Goods on an order, while it is written. */
export interface Line {
  goodsCode: string
  name: string
  specsModel: string
  price: number | string
  num: number | string
  /** The row of stock that they are taken from, and how much is free there. */
  stockGoodsId?: string
  objnum?: number
}

/** Where the forms differ; the second word of two is that of an order that is written again. */
interface Form {
  /** Who hands back or gets the goods, or the team that gets them. */
  partner: 'receiverId' | 'returnedId' | 'receiveTeamId'
  partnerName: 'receiverName' | 'returnedName' | 'receiveTeamName'
  partnerLabel: [string, string]
  /** Missing when the goods come from the catalogue. */
  available?: [string, string]
  saved: string
}
export const forms: Record<OrderKind, Form> = {
  inStorage: {
    partner: 'receiverId',
    partnerName: 'receiverName',
    partnerLabel: ['领用人', '领用人'],
    saved: '编辑成功',
  },
  return: {
    partner: 'returnedId',
    partnerName: 'returnedName',
    partnerLabel: ['退库人', '退库人'],
    available: ['库存数', '库存数'],
    saved: '添加成功',
  },
  transfer: {
    partner: 'receiveTeamId',
    partnerName: 'receiveTeamName',
    partnerLabel: ['转移至班组', '接收班组'],
    available: ['可转移', '库存数'],
    saved: '添加成功',
  },
}

const NEW = '只能输入小于10位的数字且最多两位小数'
const AGAIN = '只能10位整数且最多2位小数'

/** A form of one kind, for a new order or for one that is written again. */
export function formOf(kind: OrderKind, isNew: boolean) {
  const { verb } = orderKinds[kind]
  const { available, partnerLabel, ...form } = forms[kind]
  const place = isNew ? 0 : 1
  const fits = (typed: Typed) => isTyped(isNew ? 'more than 0, with further zeros' : 'more than 0', typed)
  const quantity = `${verb}数量`

  const columns: GoodsColumn<Line>[] = [
    ...(isNew ? [] : [{ label: '编码', key: 'goodsCode', width: '64px' } as const]),
    { label: isNew && !available ? '物资名称' : '名称', key: 'name' },
    ...(available
      ? ([
          { label: '单价(元)', key: 'price', width: '48px' },
          { label: available[place]!, key: 'objnum', width: '48px' },
          { label: quantity, key: 'num', typed: true, width: '68px' },
        ] as const)
      : ([
          { label: quantity, key: 'num', typed: true, width: '68px' },
          { label: '单价(元)', key: 'price', typed: true, width: '68px' },
        ] as const)),
    ...(isNew ? [{ label: '规格型号', key: 'specsModel', width: 'minmax(0, 1.3fr)' } as const] : []),
  ]

  function faultOf({ num, price, objnum }: Line): string | undefined {
    if (!available) {
      const format = isNew ? '只能输入10位的数字且最多两位小数' : AGAIN
      return fits(num) ? (fits(price) ? undefined : `单价${format}`) : `${quantity}${format}`
    }
    if (isNew && num === '') return `${quantity}不能空`
    if (objnum !== undefined && Number.parseFloat(String(num)) > objnum)
      return `${quantity}不能大于${isNew && kind === 'transfer' ? '可转移数' : '库存数'}`
    if (!fits(num)) return `${quantity}${isNew ? NEW : AGAIN}`
  }

  const faultOfPartner = (partner: string, ownTeam: string) =>
    partner === ownTeam ? (isNew ? '转移班组和原班组不能相同' : '不可选择本班组！') : undefined

  return {
    ...form,
    verb,
    columns,
    partnerLabel: partnerLabel[place]!,
    fromStock: !!available,

    faultOfPartner,
    /** What is told while a field is in use. */
    faultWhileTyping: (line: Line, key: keyof Line) =>
      fits(line[key]) ? undefined : isNew ? (available ? quantity : '') + NEW : AGAIN,

    /** The first thing that is wrong with the whole order. */
    fault({ name, partner, lines }: { name: string; partner: string; lines: Line[] }, ownTeam: string) {
      const missing = !lines.length && '请选择物资'
      return (
        (!isNew && missing) ||
        lines.map(faultOf).find(Boolean) ||
        (!(isNew ? name.trim() : name) && `请填写${verb}单名称`) ||
        missing ||
        (!partner && `请选择${partnerLabel[place]}`) ||
        faultOfPartner(partner, ownTeam)
      )
    },
  }
}

export const lineOfStock = (row: StockGoods): Line => ({
  ...row,
  num: '',
  stockGoodsId: row.id,
  objnum: availableOf(row),
})
export const lineOfGoods = ({ code, ...goods }: Goods): Line => ({ num: '', ...goods, goodsCode: code })
