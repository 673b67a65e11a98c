/*
 * Follows what people read while chapters, courses and library items are published and withdrawn
 * during an issue that is already running. The flags are changed directly in the tables; learner,
 * issuer and daily assessment are then asked through the endpoints and have to agree. The clock is
 * moved from day to day in March 2027, because what counts depends on when somebody signed and
 * when the issue ended. Each test sets its own day, while the rows of earlier tests remain.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { storeFile } from '../../core/demo'
import { moveTo, testServer } from '../../testing'
import { libraryItems } from '../library/tables'
import { chapters, courses } from './tables'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-10T08:00:00+08:00') })
const { get } = await testServer()

const { open, learning, learned } = LearnedState
const SERIES = 'course-district-1-6'
const people = ['user-A1001', 'user-A1002'].map(userId => ({ userId }))
/**
 * The day is put into the date as it stands, so it needs two digits, as 10 to 21 have.
 */
const on = (day: number, time = '08:00') => moveTo(`2027-03-${day}T${time}`)
const publish = (id: string, isPublish: number) =>
  db.update(chapters).set({ isPublish }).where(eq(chapters.id, id)).run()

/** How many of how many had been learned by the end of a day, as the leader reads it. */
async function dayOf(day: number, title: string, jobNumber = 'A1001') {
  const asked = { membersId: `user-${jobNumber}`, assessDate: `2027-03-${day}` }
  const { learningDistribution } = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', asked)
  // On a day on which the issue does not count there is no row, and the answer is undefined. That
  // is different from '0/1', which says that something was owed and not learned.
  const row = learningDistribution?.learningList.find(row => row.title === title)
  return row && `${row.alreadyLearnNum}/${row.fileNum}`
}

/** A1001 learns a chapter of a series. */
async function sign(series: string, chapter: string, distributionId: string) {
  await get('A1001', 'GET /KnowledgeBase/findByIdWithIsSign', { id: series, distributionId })
  // One minute is more than the minimum of 1 second in the orders below, so time is never the
  // reason why a signature fails here.
  vi.setSystemTime(Date.now() + 60_000)
  const signature = { distributionId, type: 1, knowledgeBaseId: chapter, signatureUrl: storeFile('a.png', 'drawn') }
  await get('A1001', 'POST /ReUserLearning/addSignature', signature)
}

test('chapters are published and withdrawn while people learn, and everybody reads the same of it', async () => {
  const order = { knowledgeBaseId: SERIES, endTime: '2027-03-20', minDuration: 1, distributionUsers: people }
  const all = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId: SERIES, isPublish: 1 })
  const [first, ...others] = all.map(({ id }) => id) as [string, ...string[]]
  const last = others.at(-1)!
  // The last chapter is withdrawn before the issue, so that publishing it later adds something the
  // learners did not have at the start.
  publish(last, 0)
  await get('C1001', 'POST /LearningDistribution/add', order)
  const [issue] = await get('C1001', 'GET /LearningDistribution/myIssuedList', {})
  const { id: distributionId, title } = issue!
  const dayIn = (day: number) => dayOf(day, title)

  /** Learner, to-dos, issuer and the day of the assessment. */
  const told = async (day: number) => {
    const mine = await get('A1001', 'GET /LearningDistribution/forMePage', { currentUserId: 'user-A1001', size: 100 })
    const todos = await get('A1001', 'GET /LearningDistribution/forMeList')
    const { content } = await get('C1001', 'GET /ReUserLearning/learnedPage', { distributionId })
    return {
      state: mine.content.find(({ id }) => id === distributionId)?.curUserLearnedStatus,
      waits: todos.some(({ id }) => id === distributionId),
      isLearned: content.some(({ jobNumber }) => jobNumber === 'A1001'),
      day: await dayIn(day),
    }
  }
  // The assessment counts the series as one item however many chapters it has, hence '0/1'.
  expect(await told(10)).toEqual({ state: open, waits: true, isLearned: false, day: '0/1' })

  on(11)
  // Signs the chapters that are open, which leaves out the withdrawn last one. That is enough for
  // the series to be learned.
  for (const id of [first, ...others.slice(0, -1)]) await sign(SERIES, id, distributionId)
  const done = { state: learned, waits: false, isLearned: true }
  expect(await told(11)).toEqual({ ...done, day: '1/1' })

  on(13)
  publish(last, 1)
  // The new chapter reopens the series: it is back among the to-dos, and the issuer no longer sees
  // A1001 as having learned it.
  expect(await told(13)).toEqual({ state: learning, waits: true, isLearned: false, day: '0/1' })
  // Nobody begins with a series because it has changed.
  const [changed] = await get('C1001', 'GET /LearningDistribution/myIssuedList', { id: distributionId })
  expect(changed).toMatchObject({ userNum: 2, userLearnedNum: 1 })
  // Days before keep their result.
  expect([await dayIn(10), await dayIn(11), await dayIn(12)]).toEqual(['0/1', '1/1', undefined])

  on(14)
  publish(last, 0)
  // With the chapter gone the old signatures suffice again. The completion still belongs to the
  // 11th, so the 14th has no row.
  expect(await told(14)).toEqual({ ...done, day: undefined })
  on(21)
  publish(last, 1)
  // The issue ended on the 20th. A chapter published on the 21st no longer reopens it.
  expect(await told(20)).toEqual({ ...done, day: undefined })

  // Withdrawn as a whole, it is owed by nobody, and stays learned on its day.
  db.update(courses).set({ isPublish: 0 }).where(eq(courses.id, SERIES)).run()
  expect(await told(11)).toEqual({ ...done, state: undefined, day: '1/1' })
  // A1002 never learned the series, so its withdrawal removes it even from days on which it had
  // been owed.
  expect([await dayOf(10, title, 'A1002'), await dayOf(20, title, 'A1002')]).toEqual([undefined, undefined])
})

test('what was withdrawn leaves the lists of its learners, and counts on no day', async () => {
  // Goes back to the 10th, since the test before ended on the 21st, after the end date used here.
  on(10)
  const [gone, kept] = ['library-docLearning-5', 'library-docLearning-6']
  const issue = async (title: string, ids: string[]) => {
    await get('C1001', 'POST /LearningDistribution/add', {
      learningDistribution: { title, endTime: '2027-03-12' },
      reDistributionUserList: people,
      docLearningList: ids.map(id => ({ id })),
    })
  }
  await issue('一份', [gone])
  await issue('两份', [gone, kept])
  const cards = async () => {
    const { content } = await get('A1001', 'GET /LearningDistribution/fromMePageQuery', { size: 100 })
    // Keeps the two titles of this test, which both end in 份, and leaves out other issues of
    // A1001.
    return content.filter(({ title }) => /份$/.test(title)).map(({ title, fileNum }) => [title, fileNum])
  }
  const days = async (day: number) => [await dayOf(day, '一份'), await dayOf(day, '两份')]
  expect([await cards(), await days(10)]).toEqual([
    [
      ['两份', 2],
      ['一份', 1],
    ],
    ['0/1', '0/2'],
  ])

  on(13)
  db.update(libraryItems).set({ isPublish: 0 }).where(eq(libraryItems.id, gone)).run()
  // Withdrawal also changes past days as long as nothing was learned: the issue with the single
  // item vanishes from the 10th, and the one with two items goes from '0/2' to '0/1'.
  expect([await cards(), await days(10), await days(12)]).toEqual([
    [['两份', 1]],
    [undefined, '0/1'],
    [undefined, '0/1'],
  ])
})

test('the same course has the same number of learners, whether people chose it or have to learn it', async () => {
  on(11)
  const list = { currentUserId: 'user-A1001', size: 100 }
  const issued = (await get('A1001', 'GET /LearningDistribution/forMePage', list)).content
  const chosen = (await get('A1001', 'GET /ReUserLearning/knowledgeBasePage', { ...list, isAutonomic: 1 })).content
  const common = issued.filter(row => chosen.some(({ knowledgeBaseId }) => knowledgeBaseId === row.knowledgeBaseId))
  // Without a course in both lists the loop below would check nothing and still pass.
  expect(common.length).toBeGreaterThan(0)
  for (const { knowledgeBaseId, userLearnedNum } of common)
    expect(chosen.find(row => row.knowledgeBaseId === knowledgeBaseId)).toMatchObject({ userLearnedNum })
})

test('a series whose last open chapters are withdrawn counts among what was learned in the year, until one is published', async () => {
  on(12)
  // Another series is needed, because the first test has left its own withdrawn as a whole.
  const series = 'course-district-2-6'
  const order = { knowledgeBaseId: series, endTime: '2027-03-20', minDuration: 1, distributionUsers: people }
  await get('C1001', 'POST /LearningDistribution/add', order)
  const [issue] = await get('C1001', 'GET /LearningDistribution/myIssuedList', {})
  const [first, ...others] = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId: series, isPublish: 1 })
  // Of the two people only A1001 signs, and only the first chapter, so the series is begun but not
  // learned.
  await sign(series, first!.id, issue!.id)
  const sum = async () => {
    const { months } = await get('A1001', 'POST /ReDistributionResource/countIssuedByYear', { orgId: 'team-1-1' })
    return months['3月']!.learedNum
  }
  // Taken as a base because earlier tests may already have added to March.
  const before = await sum()
  for (const { id } of others) publish(id, 0)
  // With the other chapters withdrawn, the one signed chapter is the whole series, and the sum
  // rises by one without a new signature. Publishing a single chapter takes it back, so the sum
  // follows the present chapters and is not fixed at signing.
  expect(await sum()).toBe(before + 1)
  publish(others[0]!.id, 1)
  expect(await sum()).toBe(before)
})
