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
import { isOpen, recordStudy, settleFor, signLearning, stateOfAll } from '../issuedLearning/service'
import { distributions, distributionUsers, studies } from '../issuedLearning/tables'
import { itemsIssuedTo, studyItem } from '../library/service'
import { courseOfChapter, described, findCourse, itemOf, type CourseRow } from './courses'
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

const inMonth = (month: string | undefined) => {
  if (!month) return undefined
  const { first, last } = monthOf(month)
  return within(first, last)
}

interface Receipt {
  id: string
  packageId: string
  createdTime: string
  endTime: string
  state: LearnedState
  learnedTime: string
}

/** What somebody had to learn in a month: issued before it ended, and neither learned nor over before it began. */
function dueIn(month: string | undefined) {
  if (!month) return undefined
  const { first, last } = monthOf(month)
  return ({ createdTime, endTime, learnedTime }: Receipt) =>
    createdTime <= `${last} 23:59:59` && (!endTime || endTime >= first) && (!learnedTime || learnedTime >= first)
}

interface Wanted {
  blurry?: string
  joined?: boolean
  isWanted?: (receipt: Receipt) => boolean
}

/** What was issued to somebody, with how far he is. */
function issuedTo(me: Me, where: SQL | undefined, { blurry, joined = true, isWanted = () => true }: Wanted) {
  settleFor(me.id)
  const { id, packageId, createdTime, endTime } = distributions
  const { state, learnedTime } = distributionUsers
  const mine = db
    .select({ id, packageId, createdTime, endTime, state, learnedTime })
    .from(distributionUsers)
    .innerJoin(distributions, eq(id, distributionUsers.distributionId))
    .where(eq(distributionUsers.userId, me.id))
    .all()
  const keyOf = ({ id, packageId }: { id: string; packageId: string }) => (joined && packageId) || id
  const together = groupBy(mine, keyOf)
  const ids = mine.filter(isWanted).map(({ id }) => id)
  return {
    rows: issuedWhere(and(inArray(id, ids), where), blurry, joined),
    describe: (rows: ReturnType<typeof issuedWhere>) =>
      describedIssues(rows, me.id, joined).map(issue => ({
        ...issue,
        chapterNum: issue.knowledgeBaseBo.publishedChapterNum,
        isCollect: issue.knowledgeBaseBo.isCollect,
        curUserLearnedStatus: stateOfAll(together.get(keyOf(issue))!.map(({ state }) => state)),
      })),
  }
}

/** Saves a visit. The first one makes somebody a learner of the course. */
function study(course: CourseRow, visit: Parameters<typeof recordStudy>[1], me: Me): void {
  const known = db
    .select({ id: studies.id })
    .from(studies)
    .where(and(eq(studies.itemId, course.id), eq(studies.userId, me.id)))
    .limit(1)
    .get()
  if (!known)
    db.update(courses)
      .set({ userLearnedNum: course.userLearnedNum + 1 })
      .where(eq(courses.id, course.id))
      .run()
  recordStudy(itemOf(course), visit, me)
}

export const studyHandlers: Handlers<Only<typeof learning, Names>> = {
  'GET /LearningDistribution/forMeList'({ blurry }, me) {
    const isWanted = ({ state }: Receipt) => state !== LearnedState.learned
    const { rows, describe } = issuedTo(me, isOpen(), { blurry, isWanted })
    return describe(rows)
  },

  'GET /LearningDistribution/forMePage'({ packageId, distributionBlurry, ...sent }, me) {
    if (!sent.currentUserId) return itemsIssuedTo(sent, me) as PageResult<never>
    const { rows, describe } = issuedTo(me, equals(distributions.packageId, packageId), {
      blurry: distributionBlurry,
      joined: !packageId,
      isWanted: dueIn(sent.yearMonth ?? sent.createdTimeMonth),
    })
    return mapPage(slice(rows, sent), describe)
  },

  'POST /ReUserLearning/add': ({ knowledgeBaseId = '', fileId, ...visit }, me) =>
    fileId ? studyItem(fileId, visit, me) : study(findCourse(knowledgeBaseId), visit, me),
  'POST /ReUserLearning/subLearning': ({ subKnowledgeBaseId = '', ...visit }, me) =>
    study(courseOfChapter(subKnowledgeBaseId), { ...visit, chapterId: subKnowledgeBaseId }, me),

  'POST /ReUserLearning/addSignature'({ type, knowledgeBaseId, distributionId, signatureUrl }, me) {
    const course = type ? courseOfChapter(knowledgeBaseId) : findCourse(knowledgeBaseId)
    signLearning(itemOf(course), knowledgeBaseId, distributionId, signatureUrl, me)
  },

  'GET /ReUserLearning/knowledgeBasePage'({ isAutonomic, createdTime, distributionBlurry, ...sent }, me) {
    const latest = max(studies.createdTime)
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
      const shown = new Map(described([...found.values()], me.id).map(course => [course.id, course]))
      return page.map(({ itemId, seconds, endTime }) => {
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
