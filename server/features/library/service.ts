import { and, countDistinct, desc, eq, inArray, ne, sql, type SQL } from 'drizzle-orm'
import type { PageResult, Paging } from '../../../contract/core/schema'
import type { ItemOrder } from '../../../contract/learning/endpoints'
import { kindNames, libraryKinds } from '../../../contract/library/kinds'
import type { IssuedItems } from '../../../contract/library/records'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { mapPage, slice } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains } from '../../core/search'
import type { Me } from '../../core/session'
import { issueLearning, receiversAmong, recordStudy, settleFor, settleIssues } from '../issuedLearning/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { findItem, itemOf } from './items'
import { libraryChapters, libraryItems } from './tables'

/** Gives items of the library to people to be learned. */
export function issueItems({ learningDistribution, reDistributionUserList, ...lists }: ItemOrder, me: Me): void {
  const items = kindNames.flatMap(kind => {
    const ids = new Set(lists[libraryKinds[kind].issuedAs]?.map(({ id }) => id))
    return [...ids].map(id => ({ id: findItem(id, kind).id, kind }))
  })
  const [first] = items
  if (!first) return refuse('请选择要下发的学习内容')
  const { title, endTime } = learningDistribution
  if (endTime && endTime <= today()) refuse('学习截止时间必须晚于今天')
  const userIds = receiversAmong(
    reDistributionUserList.map(({ userId }) => userId),
    me,
  )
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
  const chapter = findRow(libraryChapters, fileId)
  const item = must(findRow(libraryItems, chapter?.expertiseId ?? fileId), '该内容不存在')
  recordStudy(itemOf(item), { ...visit, chapterId: chapter?.id }, me)
}

/** Each item counts once for everybody who has learned it. What is no longer published counts for nobody. */
const learned = (learner?: SQL) =>
  sql<number>`count(case when ${and(eq(distributionUsers.state, LearnedState.learned), eq(libraryItems.isPublish, 1), learner)} then 1 end)`

interface Wanted extends Paging {
  blurry?: string
}

/** What was issued together, the newest first. People and items are counted for the rows of the page alone. */
function issuedWhere(where: SQL, { blurry, ...paging }: Wanted, learner?: SQL): PageResult<IssuedItems> {
  const published = sql`case when ${libraryItems.isPublish} = 1 then ${libraryItems.id} end`
  const wanted = and(ne(distributions.kind, 'course'), where, contains(blurry, distributions.title))
  // Of the same second the one that was made last.
  const newest = [desc(distributions.createdTime), desc(sql`${distributions}.rowid`)]
  const packages = db
    .select({ id: distributions.packageId })
    .from(distributions)
    .innerJoin(libraryItems, eq(libraryItems.id, distributions.itemId))
    .where(wanted)
    .groupBy(distributions.packageId)
    .orderBy(...newest)
    .all()
  return mapPage(slice(packages, paging), rows =>
    db
      .select({
        id: distributions.packageId,
        title: distributions.title,
        endTime: sql<string>`substr(${distributions.endTime}, 1, 10)`,
        issuedTime: distributions.createdTime,
        userNum: countDistinct(distributionUsers.userId),
        fileNum: countDistinct(published),
        learningUserNum: learned(learner),
      })
      .from(distributions)
      .innerJoin(distributionUsers, eq(distributionUsers.distributionId, distributions.id))
      .innerJoin(libraryItems, eq(libraryItems.id, distributions.itemId))
      .where(
        and(
          inArray(
            distributions.packageId,
            rows.map(({ id }) => id),
          ),
          wanted,
        ),
      )
      .groupBy(distributions.packageId)
      .orderBy(...newest)
      .all()
      .map(row => ({ ...row, numOfUser: row.userNum, learningFileNum: row.fileNum })),
  )
}

export function itemsIssuedBy(sent: Wanted, me: Pick<Me, 'id'>) {
  const isMine = eq(distributions.issuedBy, me.id)
  settleIssues(isMine)
  return issuedWhere(isMine, sent)
}

export function itemsIssuedTo(sent: Wanted, me: Me) {
  settleFor(me.id)
  const isMine = eq(distributionUsers.userId, me.id)
  const mine = db.select({ id: distributionUsers.distributionId }).from(distributionUsers).where(isMine)
  return issuedWhere(inArray(distributions.id, mine), sent, isMine)
}
