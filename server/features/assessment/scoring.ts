import type { DayScore, MonthScore } from '../../../contract/assessment/endpoints'
import { isScore, SCORE_RULE } from '../../../contract/assessment/scores'
import { db } from '../../core/database'
import { monthOf } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { membersOf, type User } from '../directory/service'
import { scoresOf } from './days'
import { locks, monthOfDay, readId, scoredMonths } from './months'
import { dailyScores, monthlyScores } from './tables'

const read = (score: string | number, { name }: User): number =>
  isScore(score) ? Number(score) : refuse(`${name}的得分不正确：${SCORE_RULE}`)

/** Somebody whom a leader assesses for a day or a month: whoever was in his team then. */
const assessed = ({ orgId }: Me, id: string, first: string, last = first): User =>
  must(
    membersOf([orgId], first, last).find(user => user.id === id),
    '只能考核本班组的人员',
  )

interface Entry {
  score: number
  description: string
}
type Sent = Pick<DayScore, 'score' | 'description' | 'knownScore'>

/**
 * What is to be stored of a score, if anything. Pages send along what they only show: that does not replace what
 * somebody else has stored in the meantime.
 */
function changeOf(sent: Sent, stored: Entry | undefined, user: User): Entry | undefined {
  const entry = { score: read(sent.score, user), description: sent.description?.trim() ?? '' }
  if (!stored) return entry
  if (stored.score === entry.score && stored.description === entry.description) return
  const { knownScore = String(stored.score) } = sent
  if (knownScore === String(stored.score)) return entry
  if (knownScore !== String(entry.score)) refuse(`${user.name}的得分已改为${stored.score}，请核对后再提交`)
}

/** Stores the scores of days, all or none. A month that has been confirmed stays as it is. */
export function saveDays(sent: DayScore[], me: Me): void {
  const isLocked = locks(sent.map(({ membersId }) => membersId))
  for (const { membersId, assessDate, ...row } of sent) {
    const user = assessed(me, membersId, assessDate)
    const change = changeOf(row, scoresOf([membersId], assessDate)[0], user)
    if (!change) continue
    if (isLocked(membersId, assessDate)) refuse(`${user.name}${monthOfDay(assessDate)}的考核已确认，不能再修改得分`)
    db.insert(dailyScores)
      .values({ id: newId(), membersId, assessDate, ...change })
      .onConflictDoUpdate({ target: [dailyScores.membersId, dailyScores.assessDate], set: change })
      .run()
  }
}

/** Confirms what people get for a month, all or none. From then on its days stay as they are. */
export function confirmMonths(sent: MonthScore[], me: Me): void {
  for (const { id, assessDate, actualScore: score, ...row } of sent) {
    const { month, membersId } = readId(id)
    if (monthOfDay(assessDate) !== month) refuse('考核月份已变化，请重新进入后再提交')
    const { first, last } = monthOf(month)
    const user = assessed(me, membersId, first, last)
    const known = must(
      scoredMonths([user], month).find(known => known.id === id),
      `${user.name}${month}还不能确认`,
    )
    const stored = known.actualScore === null ? undefined : { ...known, score: known.actualScore }
    const change = changeOf({ ...row, score }, stored, user)
    if (!change) continue
    const set = { actualScore: change.score, description: change.description }
    db.insert(monthlyScores)
      .values({ membersId, month, ...set })
      .onConflictDoUpdate({ target: [monthlyScores.membersId, monthlyScores.month], set })
      .run()
  }
}
