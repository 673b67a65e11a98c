import { computed, ref, watch } from 'vue'
import { UNSCHEDULED } from '../../../contract/scheduling/shifts'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { useCurrent, useToday } from '../../core/useToday'
import { useWorkingDay } from '../../core/useWorkingDay'
import { onShow } from '../../platform/page'

/** The people of one team on a day, by the shift that they work on. One of the shifts is open. */
export function useShiftGroups(teamId: () => string, firstDay?: string) {
  // A leader may have changed teams meanwhile.
  const orgId = ref(teamId())
  onShow(() => void (orgId.value = teamId()))
  const today = useToday()
  const now = useWorkingDay(() => orgId.value)
  const day = useCurrent(today => firstDay || now.data?.workingDay || today)

  const question = () => ({ orgId: orgId.value, date: day.value })
  const options = { reloadOnShow: true, about: day }
  const groups = useAnswer(() => $api.get('/PersonSchedulingDetail/querySchedulingGroup', question()), options)
  const counts = useAnswer(() => $api.get('/PersonSchedulingDetail/querySchedulingPerson', question()), options)
  /** Off for a team that works without schedules: everybody can be signed in. */
  const team = useAnswer(() => $api.get('/Org/findById', { id: orgId.value }), { about: orgId })
  const hasShifts = computed(() => !team.data || team.data.isSchedule === 1)

  /** Its label: its place changes with the others. */
  const shift = ref<string>()
  const group = computed(() => groups.data?.find(({ shiftType }) => shiftType === shift.value))
  const rows = computed(() => group.value?.personSchedulingDetailList ?? [])
  watch([day, today], () => (shift.value = undefined))
  watch(
    () => groups.data,
    data => void (group.value || (shift.value = data?.[0]?.shiftType)),
  )

  return {
    today,
    day,
    groups,
    counts,
    hasShifts,
    shift,
    group,
    rows,
    lastDay: computed(() => now.data?.lastCalledDay),
    /** Nobody is signed in before it is clear which day it is: in the middle of a night shift that may be yesterday. */
    isOpen: computed(() => !now.isUnknown && (day.value === today.value || rows.value[0]?.isOpen === 1)),
    isClosed: (label?: string) => hasShifts.value && (label === UNSCHEDULED || label === '其他'),
    reload: () => Promise.all([groups.load(), counts.load()]),
  }
}
