import type { DayScore, MonthScore, OpenDays } from '../../../contract/assessment/endpoints'
import { isScore, SCORE_RULE } from '../../../contract/assessment/scores'
import { OVERTAKEN, type Known } from '../../../contract/core/endpoint'
import { db } from '../../core/database'
import { monthOf } from '../../core/dates'
import { editEach, edited } from '../../core/edited'
import { groupBy } from '../../core/groups'
import { newId } from '../../core/ids'
import { must, Refusal, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { membersOf, type User } from '../directory/service'
import { firstAssessedDay, openDaysOf, scoresOf } from './days'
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
    const [stored] = scoresOf([membersId], assessDate)
    const change = changeOf(row, stored, user)
    if (!change) return
    if (isLocked(membersId, assessDate)) refuse(`${user.name}${monthOfDay(assessDate)}的考核已确认，不能再修改得分`)
    // He may have got leave since the page was read.
    if (!stored && !openDaysOf([membersId], assessDate).length) refuse(`${user.name}当天没有需要考核的任务`)
    db.insert(dailyScores)
      .values({ id: newId(), membersId, assessDate, ...change })
      .onConflictDoUpdate({ target: [dailyScores.membersId, dailyScores.assessDate], set: change })
      .run()
  })
}

function openDaysIn(month: string, membersId: string): string[] {
  const { first, last } = monthOf(month)
  const from = [first, firstAssessedDay()].sort().at(-1)!
  return from > last ? [] : openDaysOf([membersId], from, last).map(({ day }) => day)
}

const named = (day: string) => `${Number(day.slice(5, 7))}月${Number(day.slice(8))}日`

/** Whoever confirms a month has to know which days nobody can be scored for afterwards. */
function mustKnow(rows: (MonthScore & { user: User; open: string[] })[]): void {
  if (rows.every(({ open, openDays }) => !openDays || open.every(day => openDays.includes(day)))) return
  const days = groupBy(
    rows.flatMap(({ user, open }) => open.map(day => ({ day, name: user.name }))),
    ({ day }) => day,
  )
  const lines = [...days].sort().map(([day, people]) => `${named(day)}：${people.map(({ name }) => name).join('、')}`)
  throw new Refusal(
    ['以下人员还未考核，本月确认后不能再考核：', ...lines, '请先考核，或再点一次“确认”'].join('\n'),
    OVERTAKEN,
    Object.fromEntries(rows.map(({ id, open }) => [id, open])) satisfies OpenDays,
  )
}

/** Confirms what people get for a month, all or none. From then on its days stay as they are. */
export function confirmMonths(sent: MonthScore[], me: Me): void {
  const locked: Parameters<typeof mustKnow>[0] = []
  editEach(sent, confirmed => {
    const { id, assessDate, actualScore: score, loaded, ...row } = confirmed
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
    if (change.score) locked.push({ ...confirmed, user, open: openDaysIn(month, membersId) })
    const set = { actualScore: change.score, description: change.description }
    db.insert(monthlyScores)
      .values({ membersId, month, ...set })
      .onConflictDoUpdate({ target: [monthlyScores.membersId, monthlyScores.month], set })
      .run()
  })
  mustKnow(locked)
}
