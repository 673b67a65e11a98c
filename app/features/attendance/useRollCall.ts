import { computed, reactive, ref, shallowRef } from 'vue'
import type { AttendanceDetail, RollCallRow, ShiftGroup } from '../../../contract/attendance/endpoints'
import { REST, UNSCHEDULED } from '../../../contract/scheduling/shifts'
import { dayFromNow } from '../../components/dates/dateStrips'
import { $api, isDone } from '../../core/api'
import { latest, once } from '../../core/guards'
import { error, success } from '../../platform/feedback'
import { onShow } from '../../platform/page'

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
})

/** The roll call of one team: its people by shift, signed in one by one or many at once. */
export function useRollCall(orgId: string, firstDay?: string) {
  const today = dayFromNow(0)
  const day = ref(firstDay || today)
  const isToday = computed(() => day.value === today)
  const groups = shallowRef<ShiftGroup[]>([])
  const counts = shallowRef<{ sumNumber: number; requiredNumber: number; noAttendanceNumber: number }>()
  /** Off for a team that works without schedules: everybody can be signed in. */
  const hasShifts = ref(true)
  const current = ref(0)
  const group = computed(() => groups.value[current.value])
  const rows = computed(() => group.value?.personSchedulingDetailList ?? [])
  const isClosed = (label?: string) => hasShifts.value && (label === UNSCHEDULED || label === '其他')

  const [newestGroups, newestCounts] = [latest(), latest()]
  async function loadCounts(): Promise<void> {
    const request = $api.get('/PersonSchedulingDetail/querySchedulingPerson', { orgId, date: day.value })
    const reply = await newestCounts(request).catch(error)
    if (reply?.code === 0) counts.value = reply.data
  }
  async function loadGroups(): Promise<void> {
    const request = $api.get('/PersonSchedulingDetail/querySchedulingGroup', { orgId, date: day.value })
    const reply = await newestGroups(request).catch(error)
    if (!reply) return
    groups.value = reply.code === 0 ? reply.data : []
    if (current.value >= groups.value.length) current.value = 0
    chooseAll()
  }
  const load = () => Promise.all([loadGroups(), loadCounts()])
  onShow(load)
  void $api.get('/Org/findById', { id: orgId }).then(
    ({ code, data }) => (hasShifts.value = code !== 0 || data?.isSchedule === 1),
    () => {},
  )

  function choose(date: string): void {
    day.value = date
    current.value = 0
    void load()
  }

  // --- Many at once ---------------------------------------------------------------------------

  const isBatch = ref(false)
  const chosen = ref<string[]>([])
  const unsigned = computed(() => rows.value.filter(({ isAttendance }) => !isAttendance))
  const toSign = computed(() => unsigned.value.filter(({ userId }) => chosen.value.includes(userId)))
  /** Everybody but those on leave: they are not at work unless somebody says so. */
  const chooseAll = () =>
    (chosen.value = unsigned.value.filter(({ attendanceTypeId }) => !attendanceTypeId).map(({ userId }) => userId))

  const refuseBatch = (label?: string) => isClosed(label) && (error(`${label}状态下不能批量签到`), true)
  function startBatch(): void {
    if (!isToday.value || isBatch.value || refuseBatch(group.value?.shiftType)) return
    chooseAll()
    isBatch.value = true
  }
  function open(index: number): void {
    if (isBatch.value && refuseBatch(groups.value[index]?.shiftType)) return
    current.value = index
    chooseAll()
  }

  // --- Signing in -------------------------------------------------------------------------------

  const send = once(async (people: AttendanceDetail[], done?: () => void) => {
    if (!(await isDone($api.payload('/AttendanceDetail/add', people)))) return
    done?.()
    // The next one can be signed in meanwhile.
    void load()
  })
  const isBusy = () => send.busy.value && (error('请勿重复点击'), true)

  function sign(row: RollCallRow): void {
    if (hasShifts.value && isToday.value && !row.shiftType) return error('请先调整班次！')
    if (row.isAttendance || isBatch.value || row.date !== today || isBusy()) return
    void send([record(row, row.attendanceId)])
  }

  function signChosen(): void {
    if (isBusy()) return
    if (!toSign.value.length) return error('请选择签到人员')
    void send(
      toSign.value.map(row => record(row, '')),
      () => {
        isBatch.value = false
        success('签到成功')
      },
    )
  }

  /** Records the rest day of those who have one. Without any there is nothing to send. */
  async function submit(): Promise<boolean> {
    const rest = groups.value.find(({ shiftType }) => shiftType === REST)
    if (!rest) return true
    const people = rest.personSchedulingDetailList.map(row => record(row, row.attendanceId))
    return isDone(
      $api.payload('/AttendanceDetail/addAttendanceForRest', [
        { shiftType: REST, sort: 0, personSchedulingDetailList: people },
      ]),
    )
  }

  return reactive({
    today,
    isToday,
    groups,
    counts,
    hasShifts,
    current,
    group,
    rows,
    isClosed,
    choose,
    isBatch,
    chosen,
    toSign,
    startBatch,
    open,
    sign,
    signChosen,
    submit,
  })
}
