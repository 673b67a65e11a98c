/*
 * Builds the page table for three kinds of material orders: the form for a new order with its
 * chooser, the list of the team's orders, and the pages that show an order or open it for editing.
 * The kind supplies folder and verb, the role supplies columns and wording, and both end up in
 * `settings`, so that a few shared screens serve many paths. inTrees turns a path and its roles
 * into records, which are spread into the exported `pages`. Screens are functions around import(),
 * so their code is loaded when they are called.
 */
import { applicationKinds } from '../../../contract/approvals/kinds'
import { Role } from '../../../contract/core/roles'
import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const { member, leader, district } = Role
const form = () => import('./OrderForm.vue')
const chooser = () => import('./Chooser.vue')
const record = () => import('./OrderRecord.vue')

const code = { label: '物资编码', key: 'goodsCode', width: 72 }
const name = { label: '物资名称', key: 'name' }
const model = { label: '规格型号', key: 'specsModel' }

/** The pages that show one order: for approvers, and for whoever submitted it. */
function recordPages(kind: OrderKind, role: Role, quantity: string, toDecide = quantity): PageRecord[] {
  // The folder comes from the approval kind that the order's flowClass leads to, whereas the form
  // pages take theirs from orderKinds directly.
  const { folder } = applicationKinds[orderKinds[kind].flowClass]
  const isDistrict = role === district
  const price = { label: isDistrict ? '单价' : '单价(元)', key: 'price' }
  const common = { kind, hasRemark: kind !== 'inStorage' && !isDistrict }
  // Both columns show `num`. Their headings differ for transfers alone, where leaders and
  // districts decide under 转移数量 but see their own orders under 移库数量.
  const [decided, own] = [toDecide, quantity].map(label => ({ label, key: 'num' }))
  const columns = isDistrict ? [code, name, price, decided] : [name, price, decided, model]
  return [
    ...inTrees(
      `vpageB/check/${folder}`,
      { title: '详情', screen: record, settings: { ...common, decides: true, columns } },
      [role],
    ),
    ...inTrees(
      `vpageB/myCreation/${folder}/detail`,
      { title: '详情', screen: record, settings: { ...common, columns: [code, name, price, own] } },
      [role],
    ),
    ...inTrees(`vpageB/myCreation/${folder}/handle`, { title: '编辑', screen: form, settings: { kind } }, [role]),
  ]
}

/** Where the copies of the forms differ. */
const copies = {
  [member]: { colon: '：', ticked: '已选数量', columns: ['名称', '规格型号', '计量单位', '规格型号'] },
  [leader]: { colon: ':', ticked: '已选物资项', columns: ['编码', '名称', '规格型号', '计量单位'] },
}
/**
 * Maps a heading to its field in the goods catalogue, where the code is `code`, unlike `goodsCode`
 * in the lines of an order.
 */
const keys: Record<string, string> = { 编码: 'code', 名称: 'name', 规格型号: 'specsModel', 计量单位: 'unit' }

/** The form for a new order and its chooser. Those of districts are samples. */
function formPages(kind: OrderKind): PageRecord[] {
  const { folder, verb } = orderKinds[kind]
  const [index, choose, title] = [`vpageA/${folder}/index`, `vpageA/${folder}/indexChoose`, `物资${verb}`]
  const fromStock = kind !== 'inStorage'
  const ofRole = (role: typeof member | typeof leader) => {
    const { colon, ticked, columns } = copies[role]
    const total = fromStock ? `${verb}总数量${colon}` : '已选物资项：'
    // The chooser for stock gets a label and the flag; the one for the catalogue gets its columns
    // as well. The fixed width applies to leaders alone, since the members' list has no 编码.
    const choice = fromStock
      ? { fromStock, label: ticked }
      : {
          label: '已选数量',
          columns: columns.map(label => ({ label, key: keys[label], width: label === '编码' ? 84 : undefined })),
        }
    return [
      ...inTrees(index, { title, screen: form, settings: { kind, total } }, [role]),
      ...inTrees(choose, { title, screen: chooser, settings: choice }, [role]),
    ]
  }
  return [
    ...ofRole(member),
    ...ofRole(leader),
    ...inTrees(index, { title, screen: () => import('./samples/OrderForm.vue'), settings: { kind } }, [district]),
    ...inTrees(choose, { title, screen: () => import('../../components/goods/SampleChooser.vue') }, [district]),
  ]
}

/**
 * Writes its full path itself instead of going through inTrees, so it yields a single record for
 * this one tree.
 */
const ofTeam = (kind: OrderKind, title: string, settings: object): PageRecord => ({
  path: `/pagesC/vpagesA/${orderKinds[kind].folder}/record`,
  title,
  screen: () => import('./TeamOrders.vue'),
  settings: { kind, ...settings },
})

export const pages: PageRecord[] = [
  ...formPages('inStorage'),
  ofTeam('inStorage', '查看记录', {
    first: ['入库单名称：', 'inStorageName'],
    more: [
      ['领用人：', 'receiverName'],
      ['申请人：', 'createdByName'],
    ],
    last: ['入库时间：', 'updatedTime'],
  }),
  ...formPages('return'),
  ofTeam('return', '查看记录', {
    first: ['退库单名称：', 'returnStorageName'],
    more: [
      ['退库人：', 'returnedName'],
      ['申请人：', 'createdByName'],
    ],
    last: ['退库时间：', 'updatedTime'],
  }),
  ...formPages('transfer'),
  ofTeam('transfer', '物资转移记录', {
    first: ['转移单号：', 'orderNum'],
    more: [
      ['转移单名称：', 'transferStorageName'],
      ['接收班组：', 'receiveTeamName'],
      ['接收人：', 'receiveUserName'],
      ['提交时间：', 'createdTime'],
      ['备注：', 'description'],
    ],
  }),

  ...[member, leader, district].flatMap(role => [
    ...recordPages('inStorage', role, '入库数量'),
    ...recordPages('return', role, '退库数量'),
    ...recordPages('transfer', role, '移库数量', role === member ? '移库数量' : '转移数量'),
  ]),
]
