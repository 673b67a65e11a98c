import type { DayScore, MonthScore } from '../../../contract/assessment/endpoints'
import { isScore, SCORE_RULE } from '../../../contract/assessment/scores'
import type { Known } from '../../../contract/core/endpoint'
import { db } from '../../core/database'
import { monthOf } from '../../core/dates'
import { editEach, edited } from '../../core/edited'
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
type Sent = Pick<DayScore, 'score' | 'description'>

/**
 * What is to be stored of a score, if anything. Pages send along what they only show: that does not replace what
 * somebody else has stored in the meantime.
 */
function changeOf(
  { knownScore, ...sent }: Sent & Known<Sent> & Pick<DayScore, 'knownScore'>,
  stored: Entry | undefined,
  user: User,
): Entry | undefined {
  const { score = '', description = '' } = stored ?? {}
  const loaded = sent.loaded ?? (knownScore === undefined ? [] : [{ score: knownScore, description }])
  const form = edited<Sent>(
    { ...sent, loaded },
    { score, description },
    {
      [`${user.name}的得分`]: {
        of: ['score', 'description'],
        says: () => score + (description && `（${description}）`),
      },
    },
  )
  const entry = { score: read(form.score, user), description: form.description?.trim() ?? '' }
  return entry.score === score && entry.description === description ? undefined : entry
}

/** Stores the scores of days, all or none. A month that has been confirmed stays as it is. */
export function saveDays(sent: DayScore[], me: Me): void {
  const isLocked = locks(sent.map(({ membersId }) => membersId))
  editEach(sent, ({ membersId, assessDate, ...row }) => {
    const user = assessed(me, membersId, assessDate)
    const change = changeOf(row, scoresOf([membersId], assessDate)[0], user)
    if (!change) return
    if (isLocked(membersId, assessDate)) refuse(`${user.name}${monthOfDay(assessDate)}的考核已确认，不能再修改得分`)
    db.insert(dailyScores)
      .values({ id: newId(), membersId, assessDate, ...change })
      .onConflictDoUpdate({ target: [dailyScores.membersId, dailyScores.assessDate], set: change })
      .run()
  })
}

/** Confirms what people get for a month, all or none. From then on its days stay as they are. */
export function confirmMonths(sent: MonthScore[], me: Me): void {
  editEach(sent, ({ id, assessDate, actualScore: score, loaded, ...row }) => {
    const { month, membersId } = readId(id)
    if (monthOfDay(assessDate) !== month) refuse('考核月份已变化，请重新进入后再提交')
    const { first, last } = monthOf(month)
    const user = assessed(me, membersId, first, last)
    const known = must(
      scoredMonths([user], month).find(known => known.id === id),
      `${user.name}${month}还不能确认`,
    )
    const stored = known.actualScore === null ? undefined : { ...known, score: known.actualScore }
    const before = loaded?.map(({ actualScore, description }) => ({ score: actualScore, description }))
    const change = changeOf({ ...row, score, loaded: before }, stored, user)
    if (!change) return
    // A day may have been changed since the page was read.
    if (change.score !== known.sumScore && !change.description)
      refuse(`${user.name}本月应得分为${known.sumScore}，实际得分不同，请输入备注说明`)
    const set = { actualScore: change.score, description: change.description }
    db.insert(monthlyScores)
      .values({ membersId, month, ...set })
      .onConflictDoUpdate({ target: [monthlyScores.membersId, monthlyScores.month], set })
      .run()
  })
}
