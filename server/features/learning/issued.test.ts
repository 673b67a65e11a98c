import { and, eq, ne } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { testServer } from '../../testing'
import { distributionUsers as receipts, learningSignatures } from '../issuedLearning/tables'
import { chapters } from './tables'

const { get } = await testServer()
const list = 'GET /LearningDistribution/myIssuedList'

test('a package is one row or its courses, and its people count once', async () => {
  const all = await get('B1001', list, { groupPackage: 1, isExpired: 0 })
  const issued = all.find(({ isPackage }) => isPackage === 1)!
  const courses = await get('B1001', list, { packageId: issued.packageId, blurry: '', groupPackage: 0 })
  expect(courses).toHaveLength(issued.fileNum)
  expect(new Set(courses.map(({ knowledgeBaseId }) => knowledgeBaseId)).size).toBe(issued.fileNum)
  for (const course of courses)
    expect(course).toMatchObject({ title: issued.title, fileNum: issued.fileNum, userNum: issued.userNum })
  expect(new Set(issued.distributionUsers.map(({ userId }) => userId)).size).toBe(issued.userNum)

  const last = courses.at(-1)!
  expect(await get('B1001', list, { id: last.id, currentUserId: 'user-B1001' })).toEqual([last])
})

test('only the issuer finds an issue by its id', async () => {
  const [issue] = await get('C1001', list, { groupPackage: 1 })
  expect(await get('C1001', list, { id: issue!.id })).toHaveLength(1)
  expect(await get('B1001', list, { id: issue!.id, issuedBy: 'user-C1001' })).toEqual([])
})

test('a chapter that is withdrawn keeps no series open, for its learner and its issuer', async () => {
  const knowledgeBaseId = 'course-district-1-6'
  const distributionUsers = ['user-A1001', 'user-A1002'].map(userId => ({ userId }))
  const order = { knowledgeBaseId, endTime: '2099-01-31', minDuration: 60, distributionUsers }
  await get('C1001', 'POST /LearningDistribution/add', order)
  const distributionId = (await get('C1001', list, {}))[0]!.id
  const [first] = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId, isPublish: 1 })
  const receipt = { distributionId, userId: 'user-A1001' }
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
  expect([await learned(), await isWaiting()]).toEqual([[], true])
  db.update(chapters)
    .set({ isPublish: 0 })
    .where(and(eq(chapters.knowledgeBaseId, knowledgeBaseId), ne(chapters.id, first!.id)))
    .run()
  expect([await isWaiting(), await learned()]).toEqual([false, ['A1001']])
})
