import { computed, ref, watch, type Ref } from 'vue'
import type { DailyAssess } from '../../../contract/assessment/endpoints'
import { isGiven, isScore, SCORE_RULE } from '../../../contract/assessment/scores'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { useSend } from '../../core/useSend'
import { error } from '../../platform/feedback'

/** Somebody's day with what has been typed for it. */
export interface DayCard {
  row: DailyAssess
  score: string | number
  description: string
}

const PROPOSED = 100
const isOpen = ({ taskStatus, isMonthlyAssess }: DailyAssess) => taskStatus && !isMonthlyAssess
const untouched = (row: DailyAssess): DayCard => ({
  row,
  score: row.score ?? (isOpen(row) ? PROPOSED : ''),
  description: row.description,
})

/** What is sent of a card: with the score that it started from, so that it does not replace a newer one. */
export const sentOf = ({ row: { membersId, assessDate, score: known }, score, description }: DayCard) => ({
  membersId,
  assessDate,
  score,
  description,
  knownScore: String(known ?? ''),
})

/** The scores of the leader's team for a day. What is typed stays until it is sent, or somebody has got another score. */
export function useDayScores(day: Ref<string>) {
  const query = () => ({ assessDate: day.value })
  const options = { reloadOnShow: true, about: day }
  const rows = useAnswer(() => $api.get('/DailyAssess/query', query()), options)
  const counts = useAnswer(() => $api.get('/DailyAssess/dailyAssessNum', query()), options)
  const cards = ref<DayCard[]>([])

  function refreshed(row: DailyAssess): DayCard {
    const before = cards.value.find(card => card.row.membersId === row.membersId)
    if (before?.row.assessDate !== row.assessDate || before.row.score !== row.score) return untouched(row)
    const { score, description } = untouched(before.row)
    const isTyped = before.score !== score || before.description !== description
    return isTyped ? { ...before, row } : untouched(row)
  }
  watch(
    () => rows.data,
    data => (cards.value = data?.map(refreshed) ?? []),
  )

  const send = useSend()
  const reload = () => Promise.all([rows.load(), counts.load()])
  const submit = send((cards: DayCard[]) => $api.payload('/DailyAssess/addAndSave', cards.map(sentOf)), {
    done: '考核成功',
    then: reload,
    otherwise: reload,
  })

  function save(): void {
    const open = cards.value.filter(({ row }) => !row.isMonthlyAssess)
    const given = open.filter(({ score }) => isGiven(score))
    if (open.some(card => card.row.taskStatus && !given.includes(card))) return error('还有人员未考核')
    if (!given.length) return error('请提交正确的数据')
    if (!given.every(({ score }) => isScore(score))) return error(SCORE_RULE)
    void submit(given)
  }

  return {
    rows,
    counts,
    cards,
    canSave: computed(() => cards.value.some(({ row }) => isOpen(row))),
    save,
    busy: submit.busy,
    /** Forgets what has been typed for somebody. */
    reset(membersId: string) {
      const card = cards.value.find(({ row }) => row.membersId === membersId)
      if (card) Object.assign(card, untouched(card.row))
    },
  }
}
