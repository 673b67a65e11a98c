import type { InfoRow } from '../../components/infoRows'

interface Work { taskNum: number, unit: string, directorName: string, subTaskMembers: string }

/** How much is done of a piece of work each day, and by whom. */
export const workRows = ({ taskNum, unit, directorName, subTaskMembers }: Work): InfoRow[] => [
  { label: '分派数量：', value: `${taskNum}${unit}` },
  { label: '负责人员：', value: directorName },
  { label: '任务成员：', value: subTaskMembers },
]
