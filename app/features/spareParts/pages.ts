/*
 * Registers the pages for replaced parts and their cost summaries through devicePages, which takes
 * paths relative to its own base. Screens are given as import functions, so each one is loaded
 * when its function is called.
 */
import { devicePages, more } from '../../components/devices/devicePages'

/**
 * Shared by two selection pages, which differ only in the plain setting.
 */
const stock = () => import('./StockParts.vue')

export const pages = devicePages({
  'deviceReplace/index': { title: '换件登记', screen: () => import('./Registration.vue') },
  'deviceReplace/newSelectMaterials': { title: '选择物资', screen: stock },
  'deviceReplace/addMaterials': { title: '物资选择', screen: () => import('./OlderList.vue') },
  'deviceReplace/selectMaterials': { title: '选择物资', screen: stock, settings: { plain: true } },

  'deviceReplace/replacementRecord': {
    title: '换件记录',
    button: more,
    ofUnit: true,
    screen: () => import('./Records.vue'),
  },
  'deviceReplace/replacementDetails': { title: '换件详情', button: more, screen: () => import('./RecordDetail.vue') },

  'amountSummary/index': {
    title: '设备换件金额汇总',
    button: more,
    ofUnit: true,
    screen: () => import('./Amounts.vue'),
  },
  'amountSummary/details': { title: '设备换件金额汇总', ownBar: true, screen: () => import('./AmountDetail.vue') },
})
