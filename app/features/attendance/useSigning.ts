import type { AttendanceDetail, RollCallRow } from '../../../contract/attendance/endpoints'
import { REST } from '../../../contract/scheduling/shifts'
import { $api, isDone } from '../../core/api'
import { once } from '../../core/guards'
import { error } from '../../platform/feedback'
import type { useShiftGroups } from './useShiftGroups'

const record = (row: RollCallRow, attendanceId: string): AttendanceDetail => ({
  attendanceId,
  attendanceMentalityList: [],
  code: row.code,
  createdBy: row.createdBy,
  createdTime: row.createdTime,
  date: row.date,
  id: row.id,
  isDelete: 0,
  mentalityIsNormal: row.mentalityIsNormal,
  mentalityRemark: row.mentalityRemark,
  name: row.name,
  orgId: row.orgId,
  orgName: row.orgName,
  post: row.post,
  shiftType: row.shiftType,
  tenantId: row.tenantId,
  updatedBy: row.updatedBy,
  updatedTime: row.updatedTime,
  userId: row.userId,
  // The page shows him as not called: what is proposed for him takes the place of nothing.
  ...(attendanceId && { loaded: [{ attendanceId: '' }] }),
})

/** Records who is there, and at the end of the roll call who has his day off. */
export function useSigning({ groups, reload }: ReturnType<typeof useShiftGroups>) {
  const send = once(async (people: AttendanceDetail[], done?: () => void) => {
    if (!(await isDone($api.payload('/AttendanceDetail/add', people)))) return
    done?.()
    // The next one can be signed in meanwhile.
    void reload()
  })
  const sendRest = once(async (people: AttendanceDetail[], done: () => void) => {
    const groups = [{ shiftType: REST, sort: 0, personSchedulingDetailList: people }]
    if (await isDone($api.payload('/AttendanceDetail/addAttendanceForRest', groups))) done()
  })

  return {
    isBusy: () => send.busy.value && (error('请勿重复点击'), true),
    signOne: (row: RollCallRow) => send([record(row, row.attendanceId)]),
    signAll: (rows: RollCallRow[], done: () => void) =>
      send(
        rows.map(row => record(row, '')),
        done,
      ),
    /** Records the rest day of those who have one. Without any there is nothing to send. */
    async submit(done: () => void): Promise<void> {
      const known = await groups.current()
      if (!known) return
      const rest = known.find(({ shiftType }) => shiftType === REST)
      if (!rest) return done()
      await sendRest(
        rest.personSchedulingDetailList.map(row => record(row, row.attendanceId)),
        done,
      )
    },
  }
}
