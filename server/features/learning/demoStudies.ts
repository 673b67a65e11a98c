/*
 * Makes up study records for the demo: visits and signatures for issued courses, then free visits
 * and collected courses, then the number of learners of each course. studiesDemo keeps that order
 * because the numbers are counted from the visits that the first two steps insert. Courses, issues
 * and their receivers must be in the database before it runs. Who studies what follows from places
 * in lists and not from chance, so the pattern is the same for the same data.
 */
import { and, eq, exists, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { idAt, pick, timeAgo } from '../../core/demo'
import { demoPicture } from '../../core/demoPictures'
import { groupBy } from '../../core/groups'
import { orgsOf, scopeOf, usersOf } from '../directory/service'
import { advance, partsNow } from '../issuedLearning/service'
import { distributions, distributionUsers, learningSignatures, studies } from '../issuedLearning/tables'
import { courseCollects, courses } from './tables'

/** How many parts of a course its receivers have opened, and how many they have signed for, by turns. */
const habits = [
  { visited: 0, signed: 0 },
  { visited: 0, signed: 0 },
  { visited: 1, signed: 0 },
  { visited: 9, signed: 9 },
  { visited: 0, signed: 0 },
  { visited: 2, signed: 1 },
]

/** The receivers of courses have begun with them, or not, or are done. */
function studyIssued(): void {
  const signatureUrl = demoPicture('demo-signature-1')
  const receivers = groupBy(db.select().from(distributionUsers).all(), ({ distributionId }) => distributionId)
  const visits: (typeof studies.$inferInsert)[] = []
  const signatures: (typeof learningSignatures.$inferInsert)[] = []

  const issues = db.select().from(distributions).where(eq(distributions.kind, 'course')).all()
  const partsOfItem = partsNow(issues.map(({ itemId }) => itemId))
  for (const [turn, issue] of issues.entries()) {
    const { id: distributionId, itemId } = issue
    // Puts the visit later on the day of issue. A time without 09:20 stays as it is.
    const createdTime = issue.createdTime.replace('09:20', '14:30')
    // Sorted by id, so that the first parts are the first chapters. As text this holds for up to
    // nine chapters.
    const parts = partsOfItem(itemId)
      .map(({ id }) => id)
      .sort()
    // An issue without receivers would have no group here and throw.
    receivers.get(distributionId)!.forEach(({ userId }, index) => {
      // Adding the turn shifts the habits from issue to issue, so that the same person is not
      // always the diligent one. The first receiver of the fourth issue (0 + 3) gets the habit
      // with 9, which slice cuts to the parts there are.
      const habit = pick(habits, index + turn)
      const [visited, signed] = [parts.slice(0, habit.visited), parts.slice(0, habit.signed)]
      // A part with the id of the course itself is a course without chapters and gets an empty
      // chapterId. Durations run from 180 to 630: index 2 and place 1 give 27 % 11 = 5, thus 405.
      visited.forEach((part, place) =>
        visits.push({
          id: idAt(createdTime),
          userId,
          itemId,
          chapterId: part === itemId ? '' : part,
          distributionId,
          studyDuration: 180 + ((index * 7 + place * 13) % 11) * 45,
          createdTime,
        }),
      )
      // No habit signs for more parts than it opens, so a signature has its visit.
      signed.forEach(partId => signatures.push({ distributionId, userId, partId, signatureUrl, createdTime }))
    })
  }
  db.insert(studies).values(visits).run()
  db.insert(learningSignatures).values(signatures).run()
  // Compares with the receiver's row of the outer query, so the visits must be inserted before
  // advance runs.
  const hasBegun = and(
    eq(studies.distributionId, distributionUsers.distributionId),
    eq(studies.userId, distributionUsers.userId),
  )
  advance(exists(db.select({ id: studies.id }).from(studies).where(hasBegun)))
}

/** Most people also study what they like: today, this week, and now and then before. They collect some of it. */
function studyFreely(): void {
  // Type 0 is a course without chapters, so these visits need no chapterId.
  const own = groupBy(db.select().from(courses).where(eq(courses.type, 0)).all(), ({ orgId }) => orgId)
  const visits: (typeof studies.$inferInsert)[] = []
  const collected: (typeof courseCollects.$inferInsert)[] = []
  for (const district of orgsOf('车间')) {
    const lessons = own.get(district.id)!
    usersOf(scopeOf(district.id)).forEach(({ id: userId }, index) => {
      ;[0, 1, 2, 5, 12, 25, 45, 75, 110].forEach((days, turn) => {
        // Leaves out every third turn, shifted by person: the first one skips turns 2, 5 and 8 and
        // keeps six visits.
        if ((index + turn) % 3 === 2) return
        // Hours run from 06 to 08 and minutes from 10 to 49, so both have two digits without
        // padding.
        const createdTime = timeAgo(days, `0${6 + (index % 3)}:${10 + (index % 40)}`)
        const studyDuration = 120 + ((index * 11 + turn * 5) % 23) * 40
        visits.push({
          id: idAt(createdTime),
          userId,
          itemId: pick(lessons, index + turn).id,
          studyDuration,
          createdTime,
        })
      })
      for (const place of [0, 2, 3])
        collected.push({ userId, knowledgeBaseId: pick(lessons, index + place).id, createdTime: timeAgo(place) })
    })
  }
  db.insert(studies).values(visits).run()
  db.insert(courseCollects).values(collected).run()
}

export function studiesDemo(): void {
  studyIssued()
  studyFreely()
  // Counts a person once per course, however many visits or chapters, and gives 0 where nobody has
  // studied.
  const learners = db
    .select({ people: sql`count(distinct ${studies.userId})` })
    .from(studies)
    .where(eq(studies.itemId, courses.id))
  db.update(courses)
    .set({ userLearnedNum: sql`${learners}` })
    .run()
}
