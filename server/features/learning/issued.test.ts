/*
 * Checks the lists of issued courses and of their learners through the endpoints, on a test server
 * with demo data. The tests share one server and one database, so what one of them issues or
 * changes stays there for the next. Two of them issue courses of their own and find them again at
 * the head of the issuer's list, which is sorted newest first. States that would take days or
 * other people to reach are written straight into the tables.
 */
import { and, eq, ne } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { client, db } from '../../core/database'
import { addDays, now, today } from '../../core/dates'
import { testServer } from '../../testing'
import { distributions, distributionUsers as receipts, learningSignatures } from '../issuedLearning/tables'
import { chapters } from './tables'

const { get } = await testServer()
const list = 'GET /LearningDistribution/myIssuedList'

test('a package is one row or its courses, and its people count once', async () => {
  // Relies on demo data in which B1001 has issued a package that is still open.
  const all = await get('B1001', list, { groupPackage: 1, isExpired: 0 })
  const issued = all.find(({ isPackage }) => isPackage === 1)!
  // Without grouping, the same package comes back as one row per course, so the number of rows has
  // to equal fileNum.
  const courses = await get('B1001', list, { packageId: issued.packageId, blurry: '', groupPackage: 0 })
  expect(courses).toHaveLength(issued.fileNum)
  expect(new Set(courses.map(({ knowledgeBaseId }) => knowledgeBaseId)).size).toBe(issued.fileNum)
  for (const course of courses)
    expect(course).toMatchObject({ title: issued.title, fileNum: issued.fileNum, userNum: issued.userNum })
  // A package's people are counted distinct over its courses; counting receipts would give each
  // person once per course.
  expect(new Set(issued.distributionUsers.map(({ userId }) => userId)).size).toBe(issued.userNum)

  const last = courses.at(-1)!
  expect(await get('B1001', list, { id: last.id, currentUserId: 'user-B1001' })).toEqual([last])
})

// The `issuedBy` that is sent does not matter, since the condition is built from the user who
// asks.
test('only the issuer finds an issue by its id', async () => {
  const [issue] = await get('C1001', list, { groupPackage: 1 })
  expect(await get('C1001', list, { id: issue!.id })).toHaveLength(1)
  expect(await get('B1001', list, { id: issue!.id, issuedBy: 'user-C1001' })).toEqual([])
})

test('a chapter that is withdrawn keeps no series open, for its learner and its issuer', async () => {
  // The sixth demo lesson: it has three chapters, all published because the lesson has a video.
  const knowledgeBaseId = 'course-district-1-6'
  const distributionUsers = ['user-A1001', 'user-A1002'].map(userId => ({ userId }))
  const order = { knowledgeBaseId, endTime: '2099-01-31', minDuration: 60, distributionUsers }
  await get('C1001', 'POST /LearningDistribution/add', order)
  const distributionId = (await get('C1001', list, {}))[0]!.id
  const [first] = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId, isPublish: 1 })
  const receipt = { distributionId, userId: 'user-A1001' }
  // Signs for one chapter directly in the table, which leaves the receipt's state alone; the
  // update below therefore sets it by hand.
  db.insert(learningSignatures)
    .values({ ...receipt, partId: first!.id, signatureUrl: '/files/a.png', createdTime: now() })
    .run()
  db.update(receipts)
    .set({ state: LearnedState.learning })
    .where(and(eq(receipts.distributionId, distributionId), eq(receipts.userId, receipt.userId)))
    .run()

  const learned = async () =>
    (await get('C1001', 'GET /ReUserLearning/learnedPage', { distributionId })).content.map(row => row.jobNumber)
  const isWaiting = async () =>
    (await get('A1001', 'GET /LearningDistribution/forMeList')).some(({ id }) => id === distributionId)
  // One of three chapters is signed, so the series is still open on both sides.
  expect([await learned(), await isWaiting()]).toEqual([[], true])
  // Withdraws the two unsigned chapters, after which the signed one is all that remains to be
  // learned.
  db.update(chapters)
    .set({ isPublish: 0 })
    .where(and(eq(chapters.knowledgeBaseId, knowledgeBaseId), ne(chapters.id, first!.id)))
    .run()
  expect([await isWaiting(), await learned()]).toEqual([false, ['A1001']])
})

test('a course does not wait for people who have left, and keeps them if it was over before', async () => {
  const distributionUsers = ['user-A1004', 'user-A1005', 'user-A1006'].map(userId => ({ userId }))
  const order = { knowledgeBaseId: 'course-district-1-3', endTime: '2099-01-31', minDuration: 60, distributionUsers }
  // Two equal orders, so it does not matter which of them is then moved into the past.
  for (const _ of [1, 2]) await get('C1001', 'POST /LearningDistribution/add', order)
  const [open, over] = (await get('C1001', list, {})).map(({ id }) => id) as [string, string]
  db.update(distributions)
    .set({ endTime: `${addDays(today(), -1)} 23:59:59` })
    .where(eq(distributions.id, over))
    .run()
  // Also makes sure that the issuer's list and the page of those who still have to learn agree on
  // the number of people.
  const waiting = async (distributionId: string) => {
    const { content } = await get('C1001', 'GET /ReUserLearning/unLearnPage', { distributionId })
    const [issue] = await get('C1001', list, { id: distributionId })
    expect([issue!.userNum, issue!.distributionUsers.length]).toEqual([content.length, content.length])
    return content.map(({ jobNumber }) => jobNumber)
  }
  // Both changes happen after the end of `over`, which was set to yesterday, so they must not
  // touch its people. In `open` the disabled user drops out, while the one who changed teams
  // stays.
  client.exec("UPDATE user SET is_disabled = 1 WHERE id = 'user-A1004'")
  client.exec("UPDATE user SET org_id = 'team-1-2' WHERE id = 'user-A1005'")
  // Sorted here because the page is ordered by team first, and A1005 is now in another one.
  expect((await waiting(open)).sort()).toEqual(['A1005', 'A1006'])
  expect((await waiting(over)).sort()).toEqual(['A1004', 'A1005', 'A1006'])
})
