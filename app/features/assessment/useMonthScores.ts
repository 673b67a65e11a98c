import { computed, type Ref } from 'vue'
import type { MonthlyAssess, OpenDays } from '../../../contract/assessment/endpoints'
import { isGiven, SCORE_RULE } from '../../../contract/assessment/scores'
import { OVERTAKEN } from '../../../contract/core/endpoint'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { useSend } from '../../core/useSend'
import { error } from '../../platform/feedback'
import { sendCards, useScoreCards, type ScoreCard } from './useScoreCards'

export interface MonthCard extends ScoreCard<MonthlyAssess> {
  /** The last score of which the leader has heard that it is far off. */
  warnedOf?: string | number
  /** The days without a score that would be locked, as far as the leader has read of them. */
  openDays?: string[]
  /** It cannot be sent without a remark. */
  lacksRemark?: boolean
}

const FAR_OFF = 200
const differs = ({ row, score }: MonthCard) => Number(score) !== row.sumScore
export const needsRemark = (card: MonthCard) => !!card.row.id && (!Number(card.score) || differs(card))

/** What has been entered for somebody and could not be sent. */
function faultOf({ row, score, description, loaded }: MonthCard): string | undefined {
  if (!row.id || isGiven(score)) return undefined
  if (String(score)) return `${row.membersName}：${SCORE_RULE}`
  return description === loaded[0]!.description ? undefined : `${row.membersName}：请输入分数`
}

/** What stands there by now counts, not what was typed on the way. */
const isDoubtful = ({ row, score, loaded, warnedOf = loaded[0]!.score }: MonthCard) =>
  Math.abs(Number(score) - (row.sumScore ?? 0)) > FAR_OFF && String(score) !== String(warnedOf)

const written = ({ score: actualScore, description }: Pick<MonthCard, 'score' | 'description'>) => ({
  actualScore,
  description,
})
async function send(_of: string, cards: MonthCard[]) {
  const reply = await sendCards(cards, cards =>
    $api.put(
      '/MonthlyAssess/checkUpdate',
      cards.map(card => {
        const { row, openDays = [] } = card
        const { id, assessDate } = row
        return { id, assessDate, ...written(card), openDays, loaded: card.loaded.map(written) }
      }),
    ),
  )
  if (reply.code === OVERTAKEN) {
    const open = reply.data as unknown as OpenDays
    for (const card of cards) card.openDays = open[card.row.id] ?? card.openDays
  }
  return reply
}

/** The months of the leader's team. Locks and counts are those of the last load. */
export function useMonthScores(month: Ref<string>, isCurrent: Ref<boolean>) {
  const rows = useAnswer(() => $api.get('/MonthlyAssess/query', { assessDate: month.value }), {
    reloadOnShow: true,
    about: month,
  })
  const isLocked = ({ actualScore }: MonthlyAssess) => !isCurrent.value && !!actualScore
  const scored = useScoreCards(rows, { scoreOf: ({ actualScore }) => actualScore, isLocked })
  const cards: Ref<MonthCard[]> = scored.cards

  const submit = useSend()(send, {
    done: '考核成功',
    otherwise: rows.load,
  })

  function save(): void {
    const fault = cards.value.map(faultOf).find(Boolean)
    if (fault) return error(fault)
    const given = cards.value.filter(({ row, score }) => row.id && isGiven(score))
    const doubtful = given.filter(isDoubtful)
    doubtful.forEach(card => (card.warnedOf = card.score))
    if (doubtful.length) return error('得分差异过大，请再次确认')
    // What was confirmed before and is only shown holds nobody up.
    for (const card of cards.value)
      card.lacksRemark = !!card.isTouched && given.includes(card) && differs(card) && !card.description.trim()
    if (given.some(({ lacksRemark }) => lacksRemark)) return error('请输入备注说明')
    if (!given.length) return error('请提交正确的数据')
    void submit(month.value, given)
  }

  return {
    rows,
    cards,
    isUnsent: scored.isUnsent,
    unconfirmed: computed(() => cards.value.filter(({ row }) => row.actualScore === null).length),
    canSave: computed(() => isCurrent.value || cards.value.some(({ row }) => row.id && !row.actualScore)),
    isLocked: ({ row }: MonthCard) => isLocked(row),
    save,
    busy: submit.busy,
  }
}
