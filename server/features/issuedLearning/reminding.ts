import { and, between } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { rowsById } from '../../core/rows'
import { isAmong } from '../../core/search'
import { courses } from '../learning/tables'
import { libraryItems } from '../library/tables'
import { reminder } from '../messages/service'
import { isCounted } from './counted'
import { standings } from './standings'
import { distributions, distributionUsers } from './tables'

/** Tells those who have not learned yet what they can learn until tomorrow. */
export const remindOfLearning = reminder(
  '学习到期提醒',
  dueTomorrow,
  what => `必学内容${what}明天到期，请及时完成学习。`,
)

function dueTomorrow() {
  const tomorrow = addDays(today(), 1)
  // Looked up first: no index knows the end, and everything about a receiver would be searched for it.
  const ending = db
    .select({ id: distributions.id })
    .from(distributions)
    .where(between(distributions.endTime, tomorrow, `${tomorrow} 23:59:59`))
    .all()
    .map(({ id }) => id)
  const open = standings(and(isAmong(distributionUsers.distributionId, ending), isCounted())).filter(
    ({ state, isLeft }) => isLeft && state !== LearnedState.learned,
  )
  const ids = open.map(({ issue }) => issue.itemId)
  const [ofCourses, ofLibrary] = [rowsById(courses, ids), rowsById(libraryItems, ids)]
  const nameOf = (id: string) => (ofCourses.get(id) ?? ofLibrary.get(id))!.name
  return open.map(({ userId, issue }) => ({ userId, name: nameOf(issue.itemId) }))
}
