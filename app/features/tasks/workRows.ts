import type { InfoRow } from '../../components/records/infoRows'

interface Work {
  taskNum: number
  unit: string
  directorName: string
  subTaskMembers: string
}

/** The quantity and the people of a daily task. */
export const workRows = ({ taskNum, unit, directorName, subTaskMembers }: Work): InfoRow[] => [
  { label: '分派数量：', value: `${taskNum}${unit}` },
  { label: '负责人员：', value: directorName },
  { label: '任务成员：', value: subTaskMembers },
]
