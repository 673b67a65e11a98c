import { computed, ref, watch } from 'vue'
import { error } from '../../platform/feedback'
import type { useShiftGroups } from './useShiftGroups'

/**
 * Ticks who of a shift is signed in together. Whoever is not on leave is proposed when the batch starts and when a shift
 * is opened for the first time; from then on ticks change by hand only, whatever is loaded.
 */
export function useBatch({
  today,
  day,
  groups,
  shift,
  group,
  rows,
  isOpen,
  isClosed,
}: ReturnType<typeof useShiftGroups>) {
  const isStarted = ref(false)
  const isBatch = computed(() => isStarted.value && !isClosed(group.value?.shiftType))
  /** The people who are ticked, by their shift. */
  const ticks = ref<Record<string, string[]>>({})
  const chosen = computed({
    get: () => ticks.value[group.value?.shiftType ?? ''] ?? [],
    set: people => void (ticks.value[group.value!.shiftType] = people),
  })
  const unsigned = computed(() => rows.value.filter(({ isAttendance }) => !isAttendance))
  const toSign = computed(() => unsigned.value.filter(({ userId }) => chosen.value.includes(userId)))

  /** Somebody has asked for a shift whose people may not be there yet. */
  const isAsked = ref(false)
  function propose(): void {
    if (!isAsked.value || !group.value) return
    isAsked.value = false
    ticks.value[group.value.shiftType] ??= unsigned.value
      .filter(({ attendanceTypeId }) => !attendanceTypeId)
      .map(({ userId }) => userId)
  }
  watch(() => groups.data, propose)
  function ask(): void {
    isAsked.value = true
    propose()
  }

  const refuse = (label?: string) => isClosed(label) && (error(`${label}状态下不能批量签到`), true)
  function startBatch(): void {
    if (!isOpen.value || isBatch.value || refuse(group.value?.shiftType)) return
    ticks.value = {}
    isStarted.value = true
    ask()
  }
  const endBatch = () => void (isStarted.value = false)
  watch([day, today], endBatch)

  function open(label: string): void {
    if (isBatch.value && refuse(label)) return
    shift.value = label
    if (isBatch.value) ask()
  }

  return { isBatch, chosen, unsigned, toSign, startBatch, endBatch, open }
}
