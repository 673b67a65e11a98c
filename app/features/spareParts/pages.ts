import type { PageRecord } from '../../platform/pages'

const stock = () => import('./StockParts.vue')

export const pages: PageRecord[] = [
  {
    path: '/pagesD/deviceManagement/deviceReplace/index',
    title: '换件登记',
    barColor: '#fff',
    screen: () => import('./Registration.vue'),
  },
  {
    path: '/pagesD/deviceManagement/deviceReplace/newSelectMaterials',
    title: '选择物资',
    barColor: '#fff',
    screen: stock,
  },
  {
    path: '/pagesD/deviceManagement/deviceReplace/addMaterials',
    title: '物资选择',
    barColor: '#fff',
    screen: () => import('./OlderList.vue'),
  },
  {
    path: '/pagesD/deviceManagement/deviceReplace/selectMaterials',
    title: '选择物资',
    barColor: '#fff',
    screen: stock,
    settings: { plain: true },
  },

  {
    path: '/pagesD/deviceManagement/deviceReplace/replacementRecord',
    title: '换件记录',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
    screen: () => import('./Records.vue'),
  },
  {
    path: '/pagesD/deviceManagement/deviceReplace/replacementDetails',
    title: '换件详情',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
    screen: () => import('./RecordDetail.vue'),
  },

  {
    path: '/pagesD/deviceManagement/amountSummary/index',
    title: '设备换件金额汇总',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
    screen: () => import('./Amounts.vue'),
  },
  {
    path: '/pagesD/deviceManagement/amountSummary/details',
    title: '设备换件金额汇总',
    ownBar: true,
    barColor: '#fff',
    screen: () => import('./AmountDetail.vue'),
  },
]
