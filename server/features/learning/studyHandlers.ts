/*
 * Serves the learner's side of courses: what was issued to him, his visits and signatures, and
 * what he has studied so far. issuedTo splits its work in two: it selects rows at once and returns
 * a describe function that adds the details, so a page can be cut before they are looked up.
 * Visits to courses and chapters both go through study, which keeps the course's number of
 * learners in step with the saved visits. A month in a request filters issues through dueIn, but
 * visits through inMonth.
 */
import { and, desc, eq, gte, inArray, lte, max, ne, sum, type SQL } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import type { PageResult } from '../../../contract/core/schema'
import type { learning } from '../../../contract/learning/endpoints'
import { db } from '../../core/database'
import { monthOf } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { mapPage, slice } from '../../core/paging'
import { rowsById } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { isOpen, recordStudy, signLearning, standings, stateOfAll } from '../issuedLearning/service'
import { distributions, distributionUsers, studies } from '../issuedLearning/tables'
import { itemsIssuedTo, studyItem } from '../library/service'
import { courseOfChapter, described, findCourse, type CourseRow } from './courses'
import { describedIssues, issuedWhere } from './issued'
import { minutesOf } from './rankings'
import { courses } from './tables'

type Names =
  | `GET /LearningDistribution/forMe${string}`
  | `POST /ReUserLearning/${string}`
  | 'GET /ReUserLearning/knowledgeBasePage'

/** From the first day to the last, both included. */
const within = (first: string, last = first) =>
  and(gte(studies.createdTime, first), lte(studies.createdTime, `${last} 23:59:59`))

/**
 * Without a month the result is undefined, which and() leaves out, so the visits of all months
 * remain.
 */
const inMonth = (month: string | undefined) => {
  if (!month) return undefined
  const { first, last } = monthOf(month)
  return within(first, last)
}

type Receipt = ReturnType<typeof standings>[number]

/** What somebody had to learn in a month: issued before it ended, and neither learned nor over before it began. */
function dueIn(month: string | undefined) {
  // Undefined makes the default of isWanted in issuedTo take effect, so without a month each
  // receipt is wanted.
  if (!month) return undefined
  const { first, last } = monthOf(month)
  // The times are compared as text, which works because they begin with the year. For February
  // 2028, an issue of 20 January that ends on 10 February is due; learned on 31 January it is not,
  // learned on 2 February it still is. An empty end time means that it does not end.
  return ({ issue: { createdTime, endTime }, learnedTime }: Receipt) =>
    createdTime <= `${last} 23:59:59` && (!endTime || endTime >= first) && (!learnedTime || learnedTime >= first)
}

interface Wanted {
  blurry?: string
  /**
   * True shows a course with the state of its whole package, false with its own state alone.
   */
  joined?: boolean
  /**
   * Decides which courses are listed, not which ones count towards the state of their package.
   */
  isWanted?: (receipt: Receipt) => boolean
}

/** The courses that were issued to somebody and have not been withdrawn, with how far he is. */
function issuedTo(me: Me, where: SQL | undefined, { blurry, joined = true, isWanted = () => true }: Wanted) {
  const isMine = and(eq(distributionUsers.userId, me.id), eq(distributions.kind, 'course'), where)
  // Filtered before grouping, so that withdrawn courses count neither in the size of a package nor
  // in its state.
  const mine = standings(isMine).filter(({ isLeft }) => isLeft)
  // A course outside any package is filed under its own id and so forms a group of one.
  const packaged = groupBy(mine, ({ issue }) => issue.packageId || issue.id)
  const single = new Map(mine.map(row => [row.issue.id, [row]]))
  // Taken after the grouping on purpose: if one of three courses in a package is learned and
  // therefore not wanted, the package still has a fileNum of 3.
  const ids = mine.filter(isWanted).map(({ issue }) => issue.id)
  return {
    rows: issuedWhere(inArray(distributions.id, ids), blurry, joined),
    // Works on any part of the rows, because it keeps the groups of all the courses in reach.
    describe: (rows: ReturnType<typeof issuedWhere>) =>
      describedIssues(rows, me.id, joined).map(issue => {
        const { publishedChapterNum, isCollect, userLearnedNum } = issue.knowledgeBaseBo
        // The rows were selected by ids that come from mine, which is why a group is expected for
        // each of them.
        const together = packaged.get(issue.packageId || issue.id)!
        const states = (joined ? together : single.get(issue.id)!).map(({ state }) => state)
        return {
          ...issue,
          fileNum: together.length,
          userLearnedNum,
          chapterNum: publishedChapterNum,
          isCollect,
          curUserLearnedStatus: stateOfAll(states),
        }
      }),
  }
}

/** Saves a visit. The first one makes somebody a learner of the course. */
function study(course: CourseRow, visit: Parameters<typeof recordStudy>[1], me: Me): void {
  // Has to be asked before recordStudy saves the visit; afterwards there would be one even for a
  // newcomer.
  const known = db
    .select({ id: studies.id })
    .from(studies)
    .where(and(eq(studies.itemId, course.id), eq(studies.userId, me.id)))
    .limit(1)
    .get()
  // The new number is built from the row that was handed in, 4 becoming 5, so callers have to pass
  // a freshly loaded course.
  if (!known)
    db.update(courses)
      .set({ userLearnedNum: course.userLearnedNum + 1 })
      .where(eq(courses.id, course.id))
      .run()
  recordStudy({ id: course.id, kind: 'course' }, visit, me)
}

export const studyHandlers: Handlers<Only<typeof learning, Names>> = {
  'GET /LearningDistribution/forMeList'({ blurry }, me) {
    // Drops single courses that are learned; a package stays in the list as long as one of its
    // courses is not.
    const isWanted = ({ state }: Receipt) => state !== LearnedState.learned
    const { rows, describe } = issuedTo(me, isOpen(), { blurry, isWanted })
    return describe(rows)
  },

  'GET /LearningDistribution/forMePage'({ packageId, distributionBlurry, ...sent }, me) {
    // The same path serves two lists: without currentUserId it is answered from the library, and
    // the cast only fits that result to the declared type.
    if (!sent.currentUserId) return itemsIssuedTo(sent, me) as PageResult<never>
    // With a packageId the list shows the inside of that package, so each course gets its own
    // state. Without one, the courses carry the state of their package.
    const { rows, describe } = issuedTo(me, equals(distributions.packageId, packageId), {
      blurry: distributionBlurry,
      joined: !packageId,
      isWanted: dueIn(sent.yearMonth ?? sent.createdTimeMonth),
    })
    // Cut first, described afterwards: only the courses on the page have their details looked up.
    return mapPage(slice(rows, sent), describe)
  },

  'POST /ReUserLearning/add': ({ knowledgeBaseId = '', fileId, ...visit }, me) =>
    fileId ? studyItem(fileId, visit, me) : study(findCourse(knowledgeBaseId), visit, me),
  'POST /ReUserLearning/subLearning': ({ subKnowledgeBaseId = '', ...visit }, me) =>
    study(courseOfChapter(subKnowledgeBaseId), { ...visit, chapterId: subKnowledgeBaseId }, me),

  'POST /ReUserLearning/addSignature'({ type, knowledgeBaseId, distributionId, signatureUrl }, me) {
    // With a type the id is that of a chapter, and its course has to be found first. The signature
    // gets both, the course and the id as it was sent.
    const course = type ? courseOfChapter(knowledgeBaseId) : findCourse(knowledgeBaseId)
    signLearning(course, knowledgeBaseId, distributionId, signatureUrl, me)
  },

  'GET /ReUserLearning/knowledgeBasePage'({ isAutonomic, createdTime, distributionBlurry, ...sent }, me) {
    // Used for the order only: the course visited last comes first, and the id settles ties so
    // that pages do not overlap.
    const latest = max(studies.createdTime)
    // The inner join drops visits to anything that is not a course, which replaces a condition on
    // the kind. The left join keeps visits without an issue; their end time is null and is sent as
    // an empty text.
    const rows = db
      .select({
        itemId: studies.itemId,
        seconds: sum(studies.studyDuration).mapWith(Number),
        endTime: max(distributions.endTime),
      })
      .from(studies)
      .innerJoin(courses, eq(courses.id, studies.itemId))
      .leftJoin(distributions, eq(distributions.id, studies.distributionId))
      .where(
        and(
          eq(studies.userId, me.id),
          isAutonomic === undefined ? undefined : (isAutonomic ? eq : ne)(studies.distributionId, ''),
          createdTime ? within(createdTime) : undefined,
          inMonth(sent.yearMonth ?? sent.createdTimeMonth),
          contains(distributionBlurry, courses.name),
        ),
      )
      .groupBy(studies.itemId)
      .orderBy(desc(latest), desc(studies.itemId))
      .all()
    return mapPage(slice(rows, sent), page => {
      const found = rowsById(
        courses,
        page.map(({ itemId }) => itemId),
      )
      // Looked up by id, so that the order of the page decides and not the order in which the
      // courses were read.
      const shown = new Map(described([...found.values()], me.id).map(course => [course.id, course]))
      return page.map(({ itemId, seconds, endTime }) => {
        // The inner join above let only visits to existing courses through, so a course is
        // expected for each id.
        const course = shown.get(itemId)!
        const { isCollect, userLearnedNum, publishedChapterNum } = course
        return {
          knowledgeBaseId: itemId,
          isCollect,
          userLearnedNum,
          chapterNum: publishedChapterNum,
          totalStudyDuration: minutesOf(seconds),
          endTime: endTime ?? '',
          knowledgeBaseBo: course,
        }
      })
    })
  },
}
