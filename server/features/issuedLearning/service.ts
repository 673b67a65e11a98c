import { and, eq, gte, or } from 'drizzle-orm'
import { LearnedState, type ItemKind } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { now, secondsSince } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { checkSignature, isWithin } from '../directory/service'
import { isCounted } from './counted'
import { advance, standings } from './standings'
import { timeSpent } from './studyTime'
import { distributions, distributionUsers, learningSignatures, studies } from './tables'

export { isCounted } from './counted'
export { issueLearning, receiversAmong } from './issuing'
export { learningOn } from './learningDay'
export { stateOfAll } from './standing'
export { advance, partsNow, settle, standings, stillLeft } from './standings'
export { openItem } from './studyTime'

/** What is studied. */
export interface Item {
  id: string
  kind: ItemKind
}

export type Distribution = typeof distributions.$inferSelect

/** What was issued to somebody, by its own id or by that of the package with the item in it. */
const issuedTo = (userId: string, id: string, itemId: string): Distribution | undefined =>
  db
    .select({ issue: distributions })
    .from(distributions)
    .innerJoin(
      distributionUsers,
      and(eq(distributionUsers.distributionId, distributions.id), eq(distributionUsers.userId, userId)),
    )
    .where(or(eq(distributions.id, id), and(eq(distributions.packageId, id), eq(distributions.itemId, itemId))))
    .get()?.issue

const receiptOf = (distributionId: string, userId: string) =>
  and(eq(distributionUsers.distributionId, distributionId), eq(distributionUsers.userId, userId))

const signedBy = (distributionId: string, userId: string) =>
  and(eq(learningSignatures.distributionId, distributionId), eq(learningSignatures.userId, userId))

interface Visit {
  distributionId?: string
  chapterId?: string
  studyDuration: number
  /** When it ended, if it could not be reported at once. */
  studiedTime?: string
}

/**
 * Keeps the time that somebody has spent. What is opened from within issued learning, but was not
 * issued itself, counts as time for it and does not bring it forward.
 */
export function recordStudy(
  item: Item,
  { distributionId, chapterId, studyDuration, studiedTime }: Visit,
  me: Me,
): void {
  const issue = distributionId ? issuedTo(me.id, distributionId, item.id) : undefined
  const { id: itemId, kind } = item
  db.insert(studies)
    .values({
      id: newId(),
      userId: me.id,
      kind,
      itemId,
      chapterId,
      distributionId: issue?.id,
      ...timeSpent(studyDuration, studiedTime, me),
    })
    .run()
  if (issue?.itemId === itemId) advance(receiptOf(issue.id, me.id))
}

/** Notes that a receiver has begun with what was issued to him. */
export function openIssued(distributionId: string, itemId: string, me: Me): void {
  const issue = issuedTo(me.id, distributionId, itemId)
  if (!issue) return
  db.update(distributionUsers)
    .set({ openedTime: now() })
    .where(and(receiptOf(issue.id, me.id), eq(distributionUsers.openedTime, '')))
    .run()
}

/**
 * The minimum of time runs from the first opening, and anew from each signature: the phone counts it down in the same
 * way.
 */
function mustHaveLearned({ id, minDuration }: Distribution, signatures: { createdTime: string }[], me: Me): void {
  const { openedTime } = db.select().from(distributionUsers).where(receiptOf(id, me.id)).get()!
  if (!openedTime) refuse('请先打开课程学习')
  const since = [openedTime, ...signatures.map(({ createdTime }) => createdTime)].sort().at(-1)!
  const missing = (minDuration || 60) - secondsSince(since)
  if (missing > 0) refuse(`未达到最短学习时长，请再学习${missing}秒`)
}

/** Signs for a part of what was issued. A second signature for the same part changes nothing. */
export function signLearning(
  item: Pick<Item, 'id'>,
  partId: string,
  distributionId: string,
  signatureUrl: string,
  me: Me,
): void {
  const issue = issuedTo(me.id, distributionId, item.id)
  if (issue?.itemId !== item.id) return refuse('该课程未下发给您')
  const signatures = db.select().from(learningSignatures).where(signedBy(issue.id, me.id)).all()
  if (signatures.some(signature => signature.partId === partId)) return
  mustHaveLearned(issue, signatures, me)
  checkSignature(signatureUrl, me)
  db.insert(learningSignatures)
    .values({ distributionId: issue.id, userId: me.id, partId, signatureUrl, createdTime: now() })
    .run()
  advance(receiptOf(issue.id, me.id))
}

/** Issued learning is open to those who gave it, to those who got it, and to the units above. */
export function findDistribution(id: string, me: Me): Distribution {
  const issue = must(db.select().from(distributions).where(eq(distributions.id, id)).get(), '该学习内容不存在')
  const isOpen = issue.issuedBy === me.id || isWithin(issue.orgId, me.orgId) || issuedTo(me.id, id, issue.itemId)
  return must(isOpen && issue, '您没有此操作的权限')
}

/** The signatures that somebody has given under issued learning, by what they are for. */
export function signaturesOf(distributionId: string | undefined, userId: string): Map<string, string> {
  if (!distributionId) return new Map()
  const { partId, signatureUrl } = learningSignatures
  const rows = db
    .select({ partId, signatureUrl })
    .from(learningSignatures)
    .where(signedBy(distributionId, userId))
    .all()
  return new Map(rows.map(row => [row.partId, row.signatureUrl]))
}

/** What can still be learned. */
export const isOpen = () => or(eq(distributions.endTime, ''), gte(distributions.endTime, now()))!

/** The people to whom something was issued, split by whether they have learned it, or one chapter of it. */
export function receiversOf({ id }: Distribution, chapterId?: string): { learned: string[]; others: string[] } {
  const receivers = standings(and(eq(distributions.id, id), isCounted()))
  const signers = db
    .select({ userId: learningSignatures.userId })
    .from(learningSignatures)
    .where(and(eq(learningSignatures.distributionId, id), eq(learningSignatures.partId, chapterId ?? '')))
    .all()
  const finished = chapterId ? signers : receivers.filter(({ state }) => state === LearnedState.learned)
  const done = new Set(finished.map(({ userId }) => userId))
  const ids = receivers.map(({ userId }) => userId)
  return { learned: ids.filter(userId => done.has(userId)), others: ids.filter(userId => !done.has(userId)) }
}
