import { computed, reactive, ref, watch } from 'vue'
import type { AttendanceDetail, RollCallRow } from '../../../contract/attendance/endpoints'
import { REST, UNSCHEDULED } from '../../../contract/scheduling/shifts'
import { $api, isDone } from '../../core/api'
import { once } from '../../core/guards'
import { useAnswer } from '../../core/useAnswer'
import { useCurrent, useToday } from '../../core/useToday'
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
  // The page shows him as not called: what is proposed for him takes the place of nothing.
  ...(attendanceId && { loaded: [{ attendanceId: '' }] }),
})

/** The roll call of one team: its people by shift, signed in one by one or many at once. */
export function useRollCall(teamId: () => string, firstDay?: string) {
  // A leader may have changed teams meanwhile.
  const orgId = ref(teamId())
  onShow(() => void (orgId.value = teamId()))
  const today = useToday()
  const earlier = firstDay === today.value ? undefined : firstDay
  const day = useCurrent(today => earlier || today)
  const question = () => ({ orgId: orgId.value, date: day.value })
  const groups = useAnswer(() => $api.get('/PersonSchedulingDetail/querySchedulingGroup', question()), {
    reloadOnShow: true,
    about: day,
  })
  const counts = useAnswer(() => $api.get('/PersonSchedulingDetail/querySchedulingPerson', question()), {
    reloadOnShow: true,
    about: day,
  })
  /** Off for a team that works without schedules: everybody can be signed in. */
  const team = useAnswer(() => $api.get('/Org/findById', { id: orgId.value }), { about: orgId })
  const hasShifts = computed(() => !team.data || team.data.isSchedule === 1)
  const current = ref(0)
  const group = computed(() => groups.data?.[current.value])
  const rows = computed(() => group.value?.personSchedulingDetailList ?? [])
  /** Today can be called, and yesterday as long as one of its shifts runs. */
  const isOpen = computed(() => day.value === today.value || rows.value[0]?.isOpen === 1)
  const isClosed = (label?: string) => hasShifts.value && (label === UNSCHEDULED || label === '其他')
  watch(
    () => groups.data,
    () => {
      if (!group.value) current.value = 0
      chooseAll()
    },
  )

  function choose(date: string): void {
    day.value = date
    current.value = 0
  }

  // --- Many at once ---------------------------------------------------------------------------

  const isBatch = ref(false)
  watch(today, () => {
    isBatch.value = false
    current.value = 0
  })
  const chosen = ref<string[]>([])
  const unsigned = computed(() => rows.value.filter(({ isAttendance }) => !isAttendance))
  const toSign = computed(() => unsigned.value.filter(({ userId }) => chosen.value.includes(userId)))
  /** Everybody but those on leave: they are not at work unless somebody says so. */
  const chooseAll = () =>
    (chosen.value = unsigned.value.filter(({ attendanceTypeId }) => !attendanceTypeId).map(({ userId }) => userId))

  const refuseBatch = (label?: string) => isClosed(label) && (error(`${label}状态下不能批量签到`), true)
  function startBatch(): void {
    if (!isOpen.value || isBatch.value || refuseBatch(group.value?.shiftType)) return
    chooseAll()
    isBatch.value = true
  }
  function open(index: number): void {
    if (isBatch.value && refuseBatch(groups.data?.[index]?.shiftType)) return
    current.value = index
    chooseAll()
  }

  // --- Signing in -------------------------------------------------------------------------------

  const send = once(async (people: AttendanceDetail[], done?: () => void) => {
    if (!(await isDone($api.payload('/AttendanceDetail/add', people)))) return
    done?.()
    // The next one can be signed in meanwhile.
    void groups.load()
    void counts.load()
  })
  const isBusy = () => send.busy.value && (error('请勿重复点击'), true)

  function sign(row: RollCallRow): void {
    if (hasShifts.value && isOpen.value && !row.shiftType) return error('请先调整班次！')
    if (row.isAttendance || isBatch.value || !isOpen.value || isBusy()) return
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

  const sendRest = once(async (people: AttendanceDetail[], done: () => void) => {
    const groups = [{ shiftType: REST, sort: 0, personSchedulingDetailList: people }]
    if (await isDone($api.payload('/AttendanceDetail/addAttendanceForRest', groups))) done()
  })

  /** Records the rest day of those who have one. Without any there is nothing to send. */
  async function submit(done: () => void): Promise<void> {
    const known = await groups.current()
    if (!known) return
    const rest = known.find(({ shiftType }) => shiftType === REST)
    if (!rest) return done()
    await sendRest(
      rest.personSchedulingDetailList.map(row => record(row, row.attendanceId)),
      done,
    )
  }

  return reactive({
    day,
    isOpen,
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
    unsigned,
    startBatch,
    open,
    sign,
    signChosen,
    submit,
  })
}
