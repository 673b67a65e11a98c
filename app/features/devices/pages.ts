import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesD/deviceManagement/index', title: '设备管理', ownBar: true, barColor: '#3370ff' },
  { path: '/pagesD/deviceManagement/checkTask', title: '点检任务', barColor: '#fff' },
  { path: '/pagesD/deviceManagement/abnormalEquipment', title: '当前异常设备', barColor: '#fff' },
  {
    path: '/pagesD/deviceManagement/checkSummary',
    title: '点检汇总',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  { path: '/pagesD/deviceManagement/summaryDetails', title: '点检汇总详情', ownBar: true, barColor: '#fff' },

  {
    path: '/pagesD/deviceManagement/deviceCheck/index',
    title: '设备点检',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/deviceCheck/details',
    title: '设备点检',
    button: { text: '', color: '#333333' },
    barColor: '#fff',
  },

  {
    path: '/pagesD/deviceManagement/serviceRecord/index',
    title: '保养记录',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/serviceRecord/details',
    title: '保养记录详情',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },

  {
    path: '/pagesD/deviceManagement/maintenance/index',
    title: '设备保养',
    button: { text: '保养记录', color: '#3370FF' },
    barColor: '#fff',
  },
  { path: '/pagesD/deviceManagement/maintenance/detail', title: '保养详情', barColor: '#fff' },

  { path: '/pagesD/deviceManagement/checkException/checkExceptionHandle', title: '设备异常处理', barColor: '#fff' },
  { path: '/pagesD/deviceManagement/checkException/handle', title: '异常处理', barColor: '#fff' },

  {
    path: '/pagesD/deviceManagement/equipmentArchives/index',
    title: '设备档案',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  { path: '/pagesD/deviceManagement/equipmentArchives/details', title: '设备详情', barColor: '#fff' },

  {
    path: '/pagesD/deviceManagement/amountSummary/index',
    title: '设备换件金额汇总',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  { path: '/pagesD/deviceManagement/amountSummary/details', title: '设备换件金额汇总', ownBar: true, barColor: '#fff' },

  {
    path: '/pagesD/deviceManagement/checkRecord/index',
    title: '点检记录',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/checkRecord/details',
    title: '点检详情',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },

  { path: '/pagesD/deviceManagement/deviceReplace/index', title: '换件登记', barColor: '#fff' },
  {
    path: '/pagesD/deviceManagement/deviceReplace/replacementRecord',
    title: '换件记录',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/deviceReplace/replacementDetails',
    title: '换件详情',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  { path: '/pagesD/deviceManagement/deviceReplace/selectMaterials', title: '选择物资', barColor: '#fff' },
  { path: '/pagesD/deviceManagement/deviceReplace/newSelectMaterials', title: '选择物资', barColor: '#fff' },
  { path: '/pagesD/deviceManagement/deviceReplace/addMaterials', title: '物资选择', barColor: '#fff' },
]
