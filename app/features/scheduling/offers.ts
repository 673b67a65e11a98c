import type { Schgroup, Scheduling } from '../../../contract/scheduling/endpoints'
import { REST } from '../../../contract/scheduling/shifts'
import { hasSelection, type Row, type Shift } from './grid'

/** The shifts that can be set, under the name of their shift system. */
export interface Offer {
  classType: string
  classTypeId: string
  shifts: Shift[]
}

/** The shifts of a team's system, and the rest day after them. */
export const offerOfSystem = (schedule: readonly Scheduling[]): Offer => ({
  classType: schedule[0]?.schedulingType ?? '',
  classTypeId: schedule[0]?.schedulingTypeId ?? '',
  shifts: [
    ...schedule.map(({ scheduling, beginTime, endTime }) => ({ shiftType: scheduling, beginTime, endTime })),
    { shiftType: REST, beginTime: '', endTime: '' },
  ],
})

/** What can be set for the selected groups, or why nothing can. */
export function offerForTeams(groups: readonly Schgroup[], rows: readonly Row[]): Offer | string {
  const selected = rows.filter(hasSelection)
  if (!selected.length) return '请先选择需要设置的区域'
  const systems = new Set(selected.map(({ id }) => groups.find(group => group.id === id)?.classType))
  if (systems.size > 1) return '所选内容的班制不同，不可批量设置班次'
  const group = groups.find(({ classType }) => systems.has(classType))
  if (!group?.detailList.length) return '没有可用的排班班次'
  const { classType, classTypeId, detailList } = group
  return {
    classType,
    classTypeId,
    shifts: detailList.map(({ scheduling, ...times }) => ({ shiftType: scheduling, ...times, classTypeId })),
  }
}
