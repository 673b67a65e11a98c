/*
 * Lets a leader score the team for one day. The loaded rows become cards that hold what is typed,
 * and save checks the open cards before it sends them all together. Afterwards rows and counts are
 * loaded again, whether sending worked or not, and useScoreCards merges the new rows into the
 * cards.
 */
import { computed, type Ref } from 'vue'
import type { DailyAssess } from '../../../contract/assessment/endpoints'
import { isGiven, isScore, SCORE_RULE } from '../../../contract/assessment/scores'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { useSend } from '../../core/useSend'
import { error } from '../../platform/feedback'
import { sendCards, useScoreCards, type ScoreCard } from './useScoreCards'

export type DayCard = ScoreCard<DailyAssess>

/**
 * Stands in an open card that has no stored score yet; a locked card without one stays blank.
 */
const PROPOSED = 100
const isOpen = ({ taskStatus, isMonthlyAssess }: DailyAssess) => taskStatus && !isMonthlyAssess

const send = (_of: string, cards: DayCard[]) =>
  sendCards(cards, cards =>
    $api.payload(
      '/DailyAssess/addAndSave',
      cards.map(({ row: { membersId, assessDate }, score, description, loaded }) => ({
        ...{ membersId, assessDate, score, description, loaded },
      })),
    ),
  )

/** The scores of the leader's team for a day. */
export function useDayScores(day: Ref<string>) {
  const query = () => ({ assessDate: day.value })
  const options = { reloadOnShow: true, about: day }
  const rows = useAnswer(() => $api.get('/DailyAssess/query', query()), options)
  const counts = useAnswer(() => $api.get('/DailyAssess/dailyAssessNum', query()), options)
  const { cards, untouched, isUnsent } = useScoreCards(rows, {
    scoreOf: ({ score }) => score,
    isLocked: row => !isOpen(row),
    proposedFor: row => (isOpen(row) ? PROPOSED : ''),
  })

  const reload = () => Promise.all([rows.load(), counts.load()])
  const submit = useSend()(send, { done: '考核成功', then: reload, otherwise: reload })

  function save(): void {
    const open = cards.value.filter(({ row }) => isOpen(row))
    // Whoever had no work needs no score, but one that he has cannot be taken away.
    for (const card of open) if (!card.row.taskNum && card.score === '') Object.assign(card, untouched(card.row))
    const given = open.filter(({ score }) => isGiven(score))
    if (given.length < open.length) return error('还有人员未考核')
    // Reached with nothing given only if no card is open, since a missing score has already
    // returned above.
    if (!given.length) return error('请提交正确的数据')
    if (!given.every(({ score }) => isScore(score))) return error(SCORE_RULE)
    void submit(day.value, given)
  }

  return {
    rows,
    counts,
    cards,
    isUnsent,
    canSave: computed(() => cards.value.some(({ row }) => isOpen(row))),
    save,
    busy: submit.busy,
    /** Forgets what has been typed for somebody. */
    reset(membersId: string) {
      const card = cards.value.find(({ row }) => row.membersId === membersId)
      // Writes into the existing card instead of replacing it, and puts back the score, the remark
      // and the touched state together.
      if (card) Object.assign(card, untouched(card.row))
    },
  }
}
