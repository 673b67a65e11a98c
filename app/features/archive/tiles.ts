/** The ways from the start page, under `/pagesD/deviceManagement`. */
export const tiles = [
  { name: '设备档案', icon: 'device-archive', page: 'equipmentArchives/index' },
  { name: '设备点检', icon: 'device-check', page: 'deviceCheck/index' },
  { name: '点检记录', icon: 'answer-records', page: 'checkRecord/index' },
  { name: '点检汇总', icon: 'site-safety', page: 'checkSummary' },
  { name: '设备保养', icon: 'device-maintenance', page: 'maintenance/index' },
  { name: '保养记录', icon: 'standards', page: 'serviceRecord/index' },
  { name: '换件登记', icon: 'part-replacement', page: 'deviceReplace/index' },
  { name: '换件记录', icon: 'replacement-records', page: 'deviceReplace/replacementRecord' },
]
