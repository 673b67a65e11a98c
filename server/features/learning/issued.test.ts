import { expect, test } from 'vitest'
import { testServer } from '../../testing'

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
