/*
 * Issues library items, keeps visits to them and lists the packages with their progress. An order
 * is checked for items, deadline and receivers before anything is handed on to be issued. The
 * lists for issuers and for receivers share one query: it picks the packages, cuts out a page and
 * only then counts for the packages on it. Courses lie in the same tables and are kept out by
 * their kind.
 */
import { and, countDistinct, desc, eq, inArray, ne, sql, type SQL } from 'drizzle-orm'
import type { PageResult, Paging } from '../../../contract/core/schema'
import type { ItemOrder } from '../../../contract/learning/endpoints'
import { kindNames, libraryKinds } from '../../../contract/library/kinds'
import type { IssuedItems } from '../../../contract/library/records'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { mapPage, slice } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains } from '../../core/search'
import type { Me } from '../../core/session'
import { isCounted, issueLearning, receiversAmong, recordStudy, standings, stillLeft } from '../issuedLearning/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { findItem } from './items'
import { libraryChapters, libraryItems } from './tables'

/** Gives items of the library to people to be learned. */
export function issueItems({ learningDistribution, reDistributionUserList, ...lists }: ItemOrder, me: Me): void {
  // Goes through the kinds in the order of kindNames, so the first item, whose kind may name the
  // package, does not depend on how the lists were sent. A list that is missing gives an empty
  // set, and an id sent twice is kept once.
  const items = kindNames.flatMap(kind => {
    const ids = new Set(lists[libraryKinds[kind].issuedAs]?.map(({ id }) => id))
    return [...ids].map(id => ({ id: findItem(id, kind).id, kind }))
  })
  const [first] = items
  if (!first) return refuse('请选择要下发的学习内容')
  const { title, endTime } = learningDistribution
  // Days are compared as text, which works because the year comes first. On 2027-05-13 the
  // earliest deadline is 2027-05-14; an empty one means none and skips the check.
  if (endTime && endTime <= today()) refuse('学习截止时间必须晚于今天')
  const userIds = receiversAmong(
    reDistributionUserList.map(({ userId }) => userId),
    me,
  )
  // The deadline day counts in full, so 2027-05-23 is stored as 2027-05-23 23:59:59. A title of
  // blanks gives way to the day and the kind's label.
  issueLearning(
    {
      items,
      userIds,
      endTime: endTime ? `${endTime} 23:59:59` : '',
      title: title?.trim() || today() + libraryKinds[first.kind].label,
    },
    me,
  )
}

type Visit = Parameters<typeof recordStudy>[1]

/** Keeps a visit to an item or to a chapter of a series, also when it has been withdrawn in the meantime. */
export function studyItem(fileId: string, visit: Visit, me: Me): void {
  // Studies are recorded for an item, so a chapter id is traced to its series and passed along as
  // chapterId, which stays undefined for a plain item.
  const chapter = findRow(libraryChapters, fileId)
  const item = must(findRow(libraryItems, chapter?.expertiseId ?? fileId), '该内容不存在')
  recordStudy(item, { ...visit, chapterId: chapter?.id }, me)
}

interface Wanted extends Paging {
  blurry?: string
}

/**
 * What was issued together, the newest first. Each item counts once for everybody who has learned it, of all its
 * receivers or of some; what is no longer published counts for nobody.
 */
function issuedWhere(where: SQL, { blurry, ...paging }: Wanted, receivers?: SQL): PageResult<IssuedItems> {
  // Of the same second the one that was made last.
  const newest = [desc(distributions.createdTime), desc(sql`${distributions}.rowid`)]
  // There is a row for each item, so grouping by package makes one of them. The substr takes the
  // time off the deadline again.
  const packages = db
    .select({
      id: distributions.packageId,
      title: distributions.title,
      endTime: sql<string>`substr(${distributions.endTime}, 1, 10)`,
      issuedTime: distributions.createdTime,
    })
    .from(distributions)
    .where(and(ne(distributions.kind, 'course'), where, contains(blurry, distributions.title)))
    .groupBy(distributions.packageId)
    .orderBy(...newest)
    .all()
  return mapPage(slice(packages, paging), rows => {
    const ofPage = inArray(
      distributions.packageId,
      rows.map(({ id }) => id),
    )
    // Here receivers narrows the standings to one learner when his own list is made.
    const left = groupBy(
      standings(and(ofPage, receivers)).filter(({ isLeft }) => isLeft),
      ({ issue }) => issue.packageId,
    )
    // Not narrowed by receivers: a learner's list also shows how many people got the package.
    const people = new Map(
      db
        .select({ id: distributions.packageId, userNum: countDistinct(distributionUsers.userId) })
        .from(distributions)
        .innerJoin(distributionUsers, eq(distributionUsers.distributionId, distributions.id))
        .where(and(ofPage, isCounted()))
        .groupBy(distributions.packageId)
        .all()
        .map(({ id, userNum }) => [id, userNum]),
    )
    return rows.map(row => {
      const items = left.get(row.id) ?? []
      const userNum = people.get(row.id) ?? 0
      // An item has a standing for each receiver. One item learned by two people gives fileNum 1
      // and learningUserNum 2.
      const fileNum = new Set(items.map(({ issue }) => issue.id)).size
      const learningUserNum = items.filter(({ state }) => state === LearnedState.learned).length
      return { ...row, userNum, numOfUser: userNum, fileNum, learningFileNum: fileNum, learningUserNum }
    })
  })
}

export const itemsIssuedBy = (sent: Wanted, me: Pick<Me, 'id'>) => issuedWhere(eq(distributions.issuedBy, me.id), sent)

export function itemsIssuedTo(sent: Wanted, me: Me) {
  const isMine = eq(distributionUsers.userId, me.id)
  const mine = db
    .select({ issue: distributions })
    .from(distributionUsers)
    .innerJoin(distributions, eq(distributions.id, distributionUsers.distributionId))
    .where(and(isMine, ne(distributions.kind, 'course')))
    .all()
  // Issues whose item is no longer there to be learned drop out, and a package with none left does
  // not appear. The condition on the person is used twice, to find his issues and to count only
  // his progress.
  const left = stillLeft(mine.map(({ issue }) => issue)).map(({ id }) => id)
  return issuedWhere(inArray(distributions.id, left), sent, isMine)
}
