/*
 * Issues courses and shows what has been issued. Most lists take the same path: `by` builds the
 * condition on the user's own issues, issuedWhere turns the matches into rows of ids,
 * describedIssues fills them in, and withPeople adds the receivers where they are to be named.
 * Pages are cut while rows are still ids, so that just the visible ones are looked up. Whether a
 * package is one row or several must be told alike to issuedWhere and describedIssues, or rows and
 * counts of people disagree.
 */
import { and, desc, eq, exists, inArray, not, or } from 'drizzle-orm'
import type { In } from '../../../contract/core/endpoint'
import { tellApart } from '../../../contract/core/people'
import type { PageResult } from '../../../contract/core/schema'
import type { learning } from '../../../contract/learning/endpoints'
import { durationFault } from '../../../contract/learning/minDuration'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf, slice } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { equals, notAfter, notBefore } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { districtOf, idsByName, scopeOf, usersById } from '../directory/service'
import {
  findDistribution,
  isCounted,
  isOpen,
  issueLearning,
  openIssued,
  receiversAmong,
} from '../issuedLearning/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { issueItems, itemsIssuedBy } from '../library/service'
import { findCourse } from './courses'
import { describedIssues, issuedWhere } from './issued'

/**
 * The trailing `${string}` lets one word stand for several endpoints: `myIssued` covers
 * myIssuedPage and myIssuedList, and `page` also covers pageByKnowledgeBaseId.
 */
type Names =
  | `${string} /LearningDistribution/${'add' | 'findById' | 'list' | 'page' | 'myIssued' | 'count'}${string}`
  | 'GET /ReDistributionResource/countByResource'

type Wanted = Partial<In<(typeof learning)['GET /LearningDistribution/myIssuedList']>>

/**
 * isExpired has three cases: left out it does not filter, 0 keeps the open issues, and 1 those
 * that are over. A plain truth test would mix up the first two.
 */
const by = (me: Me, { id, packageId, isExpired }: Wanted) =>
  and(
    eq(distributions.issuedBy, me.id),
    equals(distributions.id, id),
    equals(distributions.packageId, packageId),
    isExpired === undefined ? undefined : isExpired ? not(isOpen()) : isOpen(),
  )

/** Issued courses with the names of the people whom they count, or of `all` who got them. */
function withPeople(issues: ReturnType<typeof describedIssues>, all = false) {
  const ids = issues.map(({ id }) => id)
  const { distributionId, userId } = distributionUsers
  // Uses the same isCounted as the counts in describedIssues, so that userNum and the names agree.
  // A package row carries the id of its first course, and it is the receivers of that one who are
  // listed.
  const rows = db
    .select({ distributionId, userId })
    .from(distributionUsers)
    .innerJoin(distributions, eq(distributions.id, distributionId))
    .where(and(inArray(distributionId, ids), all ? undefined : isCounted()))
    .all()
  const known = usersById(rows.map(({ userId }) => userId))
  const people = groupBy(rows, ({ distributionId }) => distributionId)
  return issues.map(issue => ({
    ...issue,
    distributionUsers: (people.get(issue.id) ?? []).map(({ userId }) => {
      // Someone whom usersById does not find stays in the list with an empty name, so the length
      // does not change.
      const { name = '', jobNumber = '' } = known.get(userId) ?? {}
      return { userId, name, jobNumber }
    }),
  }))
}

/** Courses that the user has issued and that can still be learned, a package as one. */
const countOpen = (_: unknown, me: Me) => issuedWhere(by(me, { isExpired: 0 })).length

export const issuingHandlers: Handlers<Only<typeof learning, Names>> = {
  'POST /LearningDistribution/add'(order, me) {
    // An order for the library has another shape and is handed on whole, before any of the checks
    // for courses below.
    if ('learningDistribution' in order) return issueItems(order, me)
    const { knowledgeBaseId, distributionUsers, ...sent } = order
    const { id, fileType } = findCourse(knowledgeBaseId)
    const endTime = String(sent.endTime)
    const minDuration = Number(sent.minDuration)
    // The limits of the duration depend on the kind of file, so the course has to be found first.
    const fault = durationFault(fileType, minDuration)
    if (fault) refuse(fault)
    // Days written as year, month, day compare correctly as text. Today itself is refused too: the
    // earliest end is tomorrow.
    if (endTime <= today()) refuse('学习截止时间必须晚于今天')
    const userIds = receiversAmong(
      distributionUsers.map(({ userId }) => userId),
      me,
    )
    // The end is stored as the last second of the chosen day, so that whole day still counts.
    issueLearning({ items: [{ id, kind: 'course' }], userIds, endTime: `${endTime} 23:59:59`, minDuration }, me)
  },

  'GET /LearningDistribution/findById'({ id }, me) {
    const issue = findDistribution(id, me)
    // A learner reads here how long he has to wait, and starts to count.
    openIssued(id, issue.itemId, me)
    return { ...issue, knowledgeBaseId: issue.itemId, isPackage: Number(!!issue.packageId) }
  },

  'GET /LearningDistribution/myIssuedPage'({ groupPackage, ...sent }, me) {
    // Anything but 1, also a missing value, gives one row per course.
    const joined = groupPackage === 1
    const page = slice(issuedWhere(by(me, sent), sent.blurry, joined), sent)
    return mapPage(page, rows => describedIssues(rows, me.id, joined))
  },

  'GET /LearningDistribution/page'({ currentUserId, ...sent }, me) {
    // This address serves two lists: without currentUserId the answer comes from the library. The
    // id is just a switch; the rows are those of the user who asks.
    if (!currentUserId) return itemsIssuedBy(sent, me) as PageResult<never>
    const page = slice(issuedWhere(by(me, sent), sent.blurry, false), sent)
    return mapPage(page, rows => describedIssues(rows, me.id, false))
  },

  'GET /LearningDistribution/myIssuedList'({ groupPackage, ...sent }, me) {
    const joined = groupPackage === 1
    return withPeople(describedIssues(issuedWhere(by(me, sent), sent.blurry, joined), me.id, joined))
  },

  'GET /LearningDistribution/list'({ id = '' }, me) {
    // Looks the issue up first, since its kind decides whether there is anything to describe.
    const issue = findDistribution(id, me)
    // Items of the library have lists of their own.
    return withPeople(describedIssues(issue.kind === 'course' ? [[issue.id]] : [], me.id, false))
  },

  'GET /LearningDistribution/pageByKnowledgeBaseId'({ knowledgeBaseId, orgId, blurry, ...sent }, me) {
    // Everything within the user's own district. The units asked for are cut down to it, so an
    // orgId from elsewhere matches nothing instead of showing foreign issues.
    const reach = new Set(scopeOf(districtOf(me.orgId).id))
    const named = idsByName(blurry)
    // Refers to the distribution of the outer query: true where at least one receiver has a
    // matching name.
    const toNamed = db
      .select({ id: distributionUsers.userId })
      .from(distributionUsers)
      .where(and(eq(distributionUsers.distributionId, distributions.id), inArray(distributionUsers.userId, named)))
    // The search text finds an issue by its issuer or by a receiver, and blank text does not
    // filter. The last day gets 23:59:59 so that it is included whole; without an end the
    // expression stays undefined.
    const where = and(
      eq(distributions.itemId, knowledgeBaseId),
      inArray(
        distributions.orgId,
        scopeOf(orgId ?? me.orgId).filter(id => reach.has(id)),
      ),
      notBefore(distributions.createdTime, sent.issuedTimeBegin),
      notAfter(distributions.createdTime, sent.issuedTimeEnd && `${sent.issuedTimeEnd} 23:59:59`),
      blurry?.trim() ? or(inArray(distributions.issuedBy, named), exists(toNamed)) : undefined,
    )
    // The id as second key keeps issues of the same second in a fixed order, so none is shown
    // twice or lost between pages. The `true` further down names everybody who received the
    // course, including people who no longer count.
    return mapPage(
      pageOf(distributions, where, sent, [desc(distributions.createdTime), desc(distributions.id)]),
      rows =>
        withPeople(
          describedIssues(
            rows.map(({ id }) => [id]),
            me.id,
            false,
          ),
          true,
        ).map(({ id, createdTime, issuedByName, distributionUsers }) => ({
          id,
          issuedTime: createdTime,
          issuedByName,
          unames: tellApart(distributionUsers).join(','),
        })),
    )
  },

  'GET /LearningDistribution/countByProperties': countOpen,
  'GET /ReDistributionResource/countByResource': countOpen,
}
