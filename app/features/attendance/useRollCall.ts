/*
 * Joins three parts around one team: the groups loaded by useShiftGroups are handed to both the
 * batch and the signing, so all work on the same day and rows. The result is reactive, so its refs
 * are read without `.value`.
 */
import { reactive } from 'vue'
import type { RollCallRow } from '../../../contract/attendance/endpoints'
import { error, success } from '../../platform/feedback'
import { useBatch } from './useBatch'
import { useShiftGroups } from './useShiftGroups'
import { useSigning } from './useSigning'

/** The roll call of one team: its people by shift, signed in one by one or many at once. */
export function useRollCall(teamId: () => string, firstDay?: string) {
  const team = useShiftGroups(teamId, firstDay)
  const batch = useBatch(team)
  const { isBusy, signOne, signAll, submit } = useSigning(team)

  function sign(row: RollCallRow): void {
    if (team.hasShifts.value && team.isOpen.value && !row.shiftType) return error('请先调整班次！')
    // `isBusy` shows a message itself, so it comes last: a tap that would do nothing anyway stays
    // silent.
    if (row.isAttendance || batch.isBatch.value || !team.isOpen.value || isBusy()) return
    void signOne(row)
  }

  function signChosen(): void {
    if (isBusy()) return
    if (!batch.toSign.value.length) return error('请选择签到人员')
    void signAll(batch.toSign.value, () => {
      batch.endBatch()
      success('签到成功')
    })
  }

  return reactive({ ...team, ...batch, sign, signChosen, submit })
}
