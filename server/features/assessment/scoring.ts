import type { DayScore, MonthScore } from '../../../contract/assessment/endpoints'
import { isScore, SCORE_RULE } from '../../../contract/assessment/scores'
import { db } from '../../core/database'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { usersOf, type User } from '../directory/service'
import { scoresOf } from './days'
import { locks, monthOfDay, readId, scoredMonths } from './months'
import { dailyScores, monthlyScores } from './tables'

const read = (score: string | number, { name }: User): number =>
  isScore(score) ? Number(score) : refuse(`${name}的得分不正确：${SCORE_RULE}`)

/** The people whom a leader assesses. */
function ownPeople({ orgId }: Me): (id: string) => User {
  const people = new Map(usersOf([orgId]).map(user => [user.id, user]))
  return id => must(people.get(id), '只能考核本班组的人员')
}

/**
 * Stores the scores of days, all or none. Pages send along what they only show: that changes nothing, neither
 * a month that has been confirmed nor what somebody else has stored in the meantime.
 */
export function saveDays(sent: DayScore[], me: Me): void {
  const personOf = ownPeople(me)
  const isLocked = locks(sent.map(({ membersId }) => membersId))
  for (const { membersId, assessDate, knownScore, ...row } of sent) {
    const user = personOf(membersId)
    const score = read(row.score, user)
    const description = row.description?.trim() ?? ''
    const [stored] = scoresOf([membersId], assessDate)
    if (stored?.score === score && stored.description === description) continue
    if (isLocked(membersId, assessDate)) refuse(`${user.name}${monthOfDay(assessDate)}的考核已确认，不能再修改得分`)
    if (stored && knownScore !== undefined && knownScore !== String(stored.score)) {
      if (knownScore === String(score)) continue
      refuse(`${user.name}的得分已改为${stored.score}，请核对后再提交`)
    }
    db.insert(dailyScores)
      .values({ id: newId(), membersId, assessDate, score, description })
      .onConflictDoUpdate({
        target: [dailyScores.membersId, dailyScores.assessDate],
        set: { score, description },
      })
      .run()
  }
}

/** Confirms what people get for a month. From then on its days stay as they are. */
export function confirmMonths(sent: MonthScore[], me: Me): void {
  const personOf = ownPeople(me)
  for (const { id, assessDate, ...row } of sent) {
    const { month, membersId } = readId(id)
    const user = personOf(membersId)
    if (monthOfDay(assessDate) !== month) refuse('考核月份已变化，请重新进入后再提交')
    must(
      scoredMonths([user], month).some(known => known.id === id),
      `${user.name}${month}还不能确认`,
    )
    const actualScore = read(row.actualScore, user)
    const description = row.description?.trim() ?? ''
    db.insert(monthlyScores)
      .values({ membersId, month, actualScore, description })
      .onConflictDoUpdate({
        target: [monthlyScores.membersId, monthlyScores.month],
        set: { actualScore, description },
      })
      .run()
  }
}
