/** The three kinds of order for goods, and what the records of each call their fields. */
export const orderKinds = {
  inStorage: {
    family: 'InStorageOrder',
    flowClass: '物料入库申请',
    prefix: 'RK',
    /** Its folder among the forms. */
    folder: 'materialwarehousing',
    verb: '入库',
    name: 'inStorageName',
    lines: 'inStorageGoodsBoList',
  },
  return: {
    family: 'ReturnStorageOrder',
    flowClass: '物料退库申请',
    prefix: 'TK',
    folder: 'materialReturn',
    verb: '退库',
    name: 'returnStorageName',
    lines: 'returnStorageGoodsBoList',
  },
  transfer: {
    family: 'TransferStorageOrder',
    flowClass: '物料转移申请',
    prefix: 'ZY',
    folder: 'materialTransfer',
    verb: '转移',
    name: 'transferStorageName',
    lines: 'transferStorageGoodsBoList',
  },
} as const
export type OrderKind = keyof typeof orderKinds
