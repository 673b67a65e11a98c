/*
 * Drives the learning endpoints through a test server and checks what issuer and learner read back
 * after a course is issued, opened, studied and signed. Time is the main input: Date is faked, and
 * the tests move it between opening a course and reporting or signing it, because the server
 * measures a stay by that clock. The tests share one database and one clock and leave their rows
 * behind, so a course withdrawn in one test is still withdrawn in the next. The two tests that
 * jump to other days put the clock back at their end.
 */
import { and, desc, eq, like } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { LEFT } from '../../../contract/core/endpoint'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { storeFile } from '../../core/demo'
import { moveTo, testServer } from '../../testing'
import { findUser } from '../directory/service'
import { standings } from '../issuedLearning/service'
import { distributions, distributionUsers, learningSignatures, studies } from '../issuedLearning/tables'
import { courses } from './tables'

// Only Date is faked, so real timers still carry the server's asynchronous work. The start is
// rounded up to a whole second because times are stored to the second: 12:00:00.400 becomes
// 12:00:01.000, and later differences come out as whole seconds.
vi.useFakeTimers({ toFake: ['Date'], now: Math.ceil(Date.now() / 1000) * 1000 })
/**
 * `get` answers the data itself, while `call` answers the envelope with code and msg, which is
 * what a test of a refusal needs.
 */
const { call, get } = await testServer()

/**
 * Date.now() is already the faked time, so calls add up: 20 and then 30 seconds leave the clock 50
 * seconds on. Nothing really waits, and between calls the clock stands still.
 */
const later = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)
/** Opens a course, alone or as it was issued, and stays for a while. */
async function learn(who: string, id: string, seconds: number, distributionId?: string) {
  // The course has to be opened before the clock moves, since the stay is counted from the
  // opening.
  await get(who, 'GET /KnowledgeBase/findByIdWithIsSign', { id, distributionId })
  later(seconds)
}

/** What somebody has drawn. */
const drawn = (name: string) => storeFile(`${name}.png`, 'signature')
const SINGLE = 'course-district-1-3'
const SERIES = 'course-district-1-6'
const add = 'POST /LearningDistribution/add'
/**
 * A1001 is listed twice on purpose: the issue must still count two people, which the first
 * progress check reads as '0/2'. The duration is a string here and a number in other tests, and
 * both forms are accepted.
 */
const order = {
  knowledgeBaseId: SINGLE,
  endTime: '2099-01-31',
  minDuration: '60',
  distributionUsers: [{ userId: 'user-A1001' }, { userId: 'user-A1002' }, { userId: 'user-A1001' }],
}

/** Issues a course to A1001 and A1002, and answers the issue. */
async function issue(knowledgeBaseId: string) {
  await get('C1001', add, { ...order, knowledgeBaseId })
  // The id is read back from the issuer's own list. Taking the first row relies on the newest
  // issue standing first.
  const { content } = await get('C1001', 'GET /LearningDistribution/myIssuedPage', { isExpired: 0, groupPackage: 1 })
  return content[0]!.id
}

/** Everything that tells how far A1001 and his colleague are. */
async function progressOf(id: string, part: object) {
  // Asks five endpoints about the same issue, so a test sees at once when issuer and learner are
  // told different things. `part` names the course or chapter for the two lists of people; the
  // other three look at the issue as a whole.
  const [issued] = await get('C1001', 'GET /LearningDistribution/myIssuedList', { id })
  // The large page keeps the row from falling onto a second page, where the lookup below would not
  // find it.
  const { content } = await get('A1001', 'GET /LearningDistribution/forMePage', {
    size: 100,
    currentUserId: 'user-A1001',
  })
  const waiting = await get('A1001', 'GET /LearningDistribution/forMeList', { isBacklog: 1 })
  const learned = await get('C1001', 'GET /ReUserLearning/learnedPage', { distributionId: id, ...part })
  const others = await get('C1001', 'GET /ReUserLearning/unLearnPage', { distributionId: id, ...part })
  return {
    people: `${issued!.userLearnedNum}/${issued!.userNum}`,
    state: content.find(row => row.id === id)!.curUserLearnedStatus,
    isWaiting: waiting.some(row => row.id === id),
    learned: learned.content.map(({ jobNumber }) => jobNumber),
    others: others.content.map(({ jobNumber }) => jobNumber),
  }
}

test('the learners of the demo enterprise are as far as their records say', () => {
  const stored = db.select().from(distributionUsers).all()
  // Issue and user together form the key, because one person can hold many issues and one issue
  // has many people.
  const found = new Map(standings(undefined).map(row => [`${row.issue.id} ${row.userId}`, row]))
  // Three different states have to occur in the stored rows. Otherwise the comparison below could
  // pass without having touched one of the cases.
  expect(new Set(stored.map(({ state }) => state)).size).toBe(3)
  for (const { distributionId, userId, state, learnedTime } of stored)
    expect(found.get(`${distributionId} ${userId}`), distributionId).toMatchObject({ state, learnedTime })
})

test('issuer and learner read the same progress of a course', async () => {
  const id = await issue(SINGLE)
  const part = { knowledgeBaseId: SINGLE }
  const signature = { distributionId: id, type: 0, knowledgeBaseId: SINGLE, signatureUrl: drawn('a') }
  expect(await progressOf(id, part)).toEqual({
    people: '0/2',
    state: 0,
    isWaiting: true,
    learned: [],
    others: ['A1001', 'A1002'],
  })

  // Another course that was opened from within it.
  await get('A1001', 'POST /ReUserLearning/add', { knowledgeBaseId: SERIES, distributionId: id, studyDuration: 5 })
  // The report named this issue but the wrong course, so nobody has begun and the state stays 0.
  expect(await progressOf(id, part)).toMatchObject({ people: '0/2', state: 0 })

  // A report of 0 seconds is enough to begin. From here on `people` says 1/2 while the learned
  // list is still empty: that number counts those who have begun, not those who have signed.
  await get('A1001', 'POST /ReUserLearning/add', { ...part, distributionId: id, studyDuration: 0 })
  const begun = { people: '1/2', learned: [], others: ['A1001', 'A1002'] }
  expect(await progressOf(id, part)).toEqual({ ...begun, state: 2, isWaiting: true })

  const sign = () => call('A1001', 'POST /ReUserLearning/addSignature', signature)
  // Reporting study time does not replace opening the course, so the signature is still refused.
  expect((await sign()).msg).toBe('请先打开课程学习')
  await learn('A1001', SINGLE, 20, id)
  await learn('A1001', SINGLE, 30, id)
  // Two stays of 20 and 30 seconds make 50 of the 60 required, which leaves the 10 named in the
  // message. The stays add up although the course was opened again in between.
  expect((await sign()).msg).toBe('未达到最短学习时长，请再学习10秒')
  later(10)
  // The answer got lost on the way.
  for (let turn = 0; turn < 2; turn++) expect((await sign()).code).toBe(0)
  // Signing twice must not show A1001 twice or raise the count. State 1 goes with being off the
  // waiting list, and A1002 remains as the only one who has not learned it.
  expect(await progressOf(id, part)).toEqual({
    people: '1/2',
    learned: ['A1001'],
    others: ['A1002'],
    state: 1,
    isWaiting: false,
  })
  expect(await get('A1001', 'GET /KnowledgeBase/findByIdWithIsSign', { id: SINGLE, distributionId: id })).toMatchObject(
    { isSignature: true },
  )

  // A1002 stays the full 60 seconds first, so time cannot be the reason for the refusal. The
  // drawing is the one A1001 has already signed with.
  await learn('A1002', SINGLE, 60, id)
  expect((await call('A1002', 'POST /ReUserLearning/addSignature', signature)).msg).toBe('请使用本人的签名')
  expect(await call('A1003', 'POST /ReUserLearning/addSignature', signature)).toMatchObject({
    code: 1,
    msg: '该课程未下发给您',
  })
})

test('a series is learned chapter by chapter', async () => {
  const id = await issue(SERIES)
  const published = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId: SERIES, isPublish: 1 })
  const [first, second] = published.map(chapter => chapter.id)
  await get('A1001', 'POST /ReUserLearning/subLearning', {
    subKnowledgeBaseId: first,
    distributionId: id,
    knowledgeBaseId: '',
    studyDuration: 30,
  })
  // Studying a chapter puts the whole series into state 2, but without a signature the chapter has
  // no learner yet.
  expect(await progressOf(id, { subKnowledgeBaseId: first })).toMatchObject({ state: 2, learned: [] })

  // The series is opened once, with no time passing, so the first chapter below still lacks its
  // full minute.
  await learn('A1001', SERIES, 0, id)
  // Each chapter demands its own 60 seconds. The minute spent before the previous signature is
  // used up, so the message names 60 again in every round, and the series stays in state 2 until
  // its last chapter is signed.
  for (const chapter of published) {
    expect(await progressOf(id, {})).toMatchObject({ state: 2 })
    const signature = { distributionId: id, type: 1, knowledgeBaseId: chapter.id, signatureUrl: drawn('a') }
    expect((await call('A1001', 'POST /ReUserLearning/addSignature', signature)).msg).toContain('请再学习60秒')
    later(60)
    await get('A1001', 'POST /ReUserLearning/addSignature', signature)
    if (chapter.id === first)
      expect(await progressOf(id, { subKnowledgeBaseId: second })).toMatchObject({ learned: [] })
    expect(await progressOf(id, { subKnowledgeBaseId: chapter.id })).toMatchObject({ learned: ['A1001'] })
  }
  expect(await progressOf(id, {})).toMatchObject({ state: 1, isWaiting: false, learned: ['A1001'] })
  const signedBy = async (who: string) =>
    (await get(who, 'GET /SubKnowledgeBase/list', { knowledgeBaseId: SERIES, distributionId: id, isPublish: 1 })).map(
      ({ isSignature }) => isSignature,
    )
  // Builds one list per person with a flag for each published chapter: for two chapters this would
  // be [[true, true], [false, false]]. A1002 got the same issue and must not see the signatures of
  // A1001.
  expect([await signedBy('A1001'), await signedBy('A1002')]).toEqual([true, false].map(is => published.map(() => is)))
})

test('what was issued stands in every month in which it has to be learned', async () => {
  const id = await issue(SINGLE)
  // The course is dated back to May 2020, so that it was already published when the issue below
  // begins in January 2021.
  db.update(courses).set({ publishedSince: '2020-05-01 08:00:00' }).where(eq(courses.id, SINGLE)).run()
  db.update(distributions)
    .set({ createdTime: '2021-01-20 08:00:00', endTime: '2021-04-01 23:59:59' })
    .where(eq(distributions.id, id))
    .run()
  const months = async () => {
    const found = []
    // One month before and one after the issue are asked as well, to show both borders. January
    // counts from the 20th and April for its first day alone, so touching a month is enough.
    for (const yearMonth of ['2020-12', '2021-01', '2021-02', '2021-03', '2021-04', '2021-05']) {
      const query = { yearMonth, currentUserId: 'user-A1001', size: 100 }
      const { content } = await get('A1001', 'GET /LearningDistribution/forMePage', query)
      if (content.some(row => row.id === id)) found.push(yearMonth)
    }
    return found
  }
  expect(await months()).toEqual(['2021-01', '2021-02', '2021-03', '2021-04'])

  const signature = { distributionId: id, userId: 'user-A1001', partId: SINGLE, signatureUrl: '' }
  // Written straight into the table, because the endpoint would stamp the present time. Once
  // signed on 10 February, the issue ends with that month, and March and April drop out.
  db.insert(learningSignatures)
    .values({ ...signature, createdTime: '2021-02-10 09:00:00' })
    .run()
  expect(await months()).toEqual(['2021-01', '2021-02'])
})

test('the time spent on a course that is withdrawn while it plays is kept', async () => {
  const id = 'course-district-1-4'
  const day = { createdTime: today(), isAutonomic: 1, size: 100 }
  const minutes = async () => {
    const { content } = await get('A1003', 'GET /ReUserLearning/knowledgeBasePage', day)
    // Without a row for the day there is no study time yet, which counts as 0 so that the
    // difference below still works.
    return content.find(({ knowledgeBaseId }) => knowledgeBaseId === id)?.totalStudyDuration ?? 0
  }
  const before = await minutes()
  await learn('A1003', id, 120)
  // The course is withdrawn between opening and reporting. It stays so for the tests that follow,
  // and one of the refused orders below names this same course.
  db.update(courses).set({ isPublish: 0 }).where(eq(courses.id, id)).run()
  await get('A1003', 'POST /ReUserLearning/add', { knowledgeBaseId: id, studyDuration: 120 })
  // 120 seconds are answered as 2 minutes. The comparison is approximate because minutes are
  // fractions of seconds.
  expect((await minutes()) - before).toBeCloseTo(2, 4)
  const { content } = await get('A1003', 'GET /KnowledgeBase/page', { orgId: 'district-1', size: 100 })
  expect(content.some(course => course.id === id)).toBe(false)
})

// Each row spoils one field of a valid order and expects the message that is also its title. The
// longest duration depends on the course: 3601 is just over the limit of one, 601 just over that
// of another. An end of today is already too early.
test.each<[string, object]>([
  ['请选择下发成员！', { distributionUsers: [] }],
  ['学习截止时间必须晚于今天', { endTime: today() }],
  ['最短学习时长必须大于0', { minDuration: 0 }],
  ['最短学习时长不能超过3600 S', { minDuration: '3601' }],
  ['最短学习时长不能超过600 S', { minDuration: 601, knowledgeBaseId: 'course-district-1-5' }],
  ['课程不存在', { knowledgeBaseId: 'none' }],
  ['该内容不存在或已下架', { knowledgeBaseId: 'course-district-1-4' }],
])('%s', async (msg, wrong) => {
  expect(await call('C1001', add, { ...order, ...wrong })).toMatchObject({ code: 1, msg })
})

test('whoever is not in the unit any more is named, and the form learns who it is', async () => {
  const distributionUsers = ['user-A1001', 'user-B1001'].map(userId => ({ userId }))
  const { name } = findUser('user-B1001')!
  // toEqual is exact, so data must name the missing person alone and not A1001, who was sent along
  // and still belongs to the unit.
  expect(await call('C1001', add, { ...order, distributionUsers })).toEqual({
    ...{ code: LEFT, data: ['user-B1001'] },
    msg: `${name}不在本单位，请核对后再提交`,
  })
})

test('times of a day add up, for people and for teams', async () => {
  const query = { orgId: 'district-1', createdTime: today() }
  const people = await get('B1001', 'GET /ReUserLearning/rankingOfUser', query)
  const inTeams = await get('B1001', 'GET /ReUserLearning/rankingOfOrg', query)
  const times = people.map(({ totalStudyDuration }) => totalStudyDuration)
  // The copy is needed because sort works in place; sorting `times` itself would compare the list
  // with itself.
  expect(times).toEqual([...times].sort((a, b) => b - a))
  expect(times.length).toBeGreaterThan(3)

  // The Set keeps the teams in the order in which they first appear, so the averages stand as the
  // endpoint ranked them. A team whose two people have 4 and 2 minutes stands at 3.
  const averages = [...new Set(inTeams.map(({ orgId }) => orgId))].map(team => {
    const rows = inTeams.filter(({ orgId }) => orgId === team)
    return rows.reduce((sum, row) => sum + row.totalStudyDuration, 0) / rows.length
  })
  expect(averages).toEqual([...averages].sort((a, b) => b - a))
  // People who belong to the district itself are in no team and are left out. The others must
  // appear in both rankings with identical rows.
  for (const row of people.filter(({ orgId }) => orgId !== 'district-1')) expect(inTeams).toContainEqual(row)

  const before = people.find(({ jobNumber }) => jobNumber === 'A1001')
  await learn('A1001', SINGLE, 90)
  await get('A1001', 'POST /ReUserLearning/add', { knowledgeBaseId: SINGLE, studyDuration: 90 })
  const after = await get('B1001', 'GET /ReUserLearning/rankingOfUser', query)
  const { zxDuration } = after.find(({ jobNumber }) => jobNumber === 'A1001')!
  // 90 seconds are 1.5 minutes. A1001 may have been missing from the ranking before, so his
  // earlier value falls back to 0.
  expect(zxDuration - (before?.zxDuration ?? 0)).toBeCloseTo(1.5, 4)
})

test('no more time counts than has passed, and what was learned without a signal counts for its day', async () => {
  // The time works as a prefix: a date picks the whole day, and a date with hour and minute picks
  // that minute.
  const secondsOf = (createdTime: string) =>
    db
      .select()
      .from(studies)
      .where(and(eq(studies.userId, 'user-A1004'), like(studies.createdTime, `${createdTime}%`)))
      .all()
      .map(({ studyDuration }) => studyDuration)
  const report = (studyDuration: number, studiedTime?: string) =>
    get('A1004', 'POST /ReUserLearning/add', { knowledgeBaseId: SINGLE, studyDuration, studiedTime })

  const before = Date.now()
  const [first, second] = [addDays(today(), 1), addDays(today(), 2)]
  moveTo(`${first}T21:50`)
  await report(1e9)
  await learn('A1004', SINGLE, 60)
  // One page above another, and both count.
  await learn('A1004', SERIES, 40)
  await report(40)
  await report(1e9)
  // The first report came when no time had passed and counts 0. Then 60 and 40 seconds went by,
  // 100 since the course was opened: 40 are claimed first, and the excessive claim gets the
  // remaining 60.
  expect(secondsOf(first)).toEqual([0, 40, 60])

  later(600)
  await learn('A1004', SINGLE, 8 * 3600)
  await report(600, `${first} 22:05:00`)
  // The next page asks while reports still arrive.
  await learn('A1004', SERIES, 0)
  await report(1e9, '2020-05-01 08:00:00')
  expect(secondsOf(first)).toEqual([0, 40, 60, 600])
  // The stay began before midnight and lasted 28800 seconds. The report dated 22:05 books 600 on
  // the first day, and the next one gets the other 28200. Its date in 2020 is not taken over, so
  // they count for the day on which it arrives.
  expect(secondsOf(second)).toEqual([8 * 3600 - 600])

  // One phone has no signal for the whole shift, and he goes on with another.
  moveTo(`${second}T08:00`)
  await learn('A1004', SINGLE, 5 * 3600)
  for (let turn = 0; turn < 2; turn++) {
    await learn('A1004', SERIES, 300)
    await report(300)
    later(3600)
  }
  await report(3600, `${second} 09:00:00`)
  // The late report of one hour counts in full, and at the time it names, although newer reports
  // for the same course came in before it.
  expect(secondsOf(`${second} 09:00`)).toEqual([3600])
  vi.setSystemTime(before)
})

test.each([
  ['user-A1006', 0, 600],
  ['user-A1007', 8, 0],
])('what %s learned without a signal and reports %i days later counts %i seconds', async (userId, days, seconds) => {
  // Cuts off 'user-', so 'user-A1006' becomes 'A1006'. The rows use different people, so the time
  // of one cannot help the other.
  const who = userId.slice(5)
  const before = Date.now()
  const report = (studyDuration: number) =>
    get(who, 'POST /ReUserLearning/add', { knowledgeBaseId: SINGLE, studyDuration })
  await learn(who, SINGLE, 600)
  // Meanwhile he goes on with another phone.
  await learn(who, SERIES, 60)
  await report(60)
  // 600 and 60 seconds have passed and 60 are reported, so 600 are still open. Reported at once
  // they count in full; after eight days the same claim is stored with 0.
  later(days * 86_400)
  await learn(who, SERIES, 0)
  await report(600)
  const last = db.select().from(studies).where(eq(studies.userId, userId)).orderBy(desc(studies.id)).get()
  expect(last!.studyDuration).toBe(seconds)
  vi.setSystemTime(before)
})

test('a series tells how many chapters it has, and how many of them can be read', async () => {
  const knowledgeBaseId = 'course-district-1-2'
  const all = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId })
  const open = await get('A1001', 'GET /SubKnowledgeBase/list', { knowledgeBaseId, isPublish: 1 })
  // The series has exactly one chapter that is not published, so the two counts below must differ
  // and cannot be mixed up unnoticed.
  expect(open.length).toBe(all.length - 1)
  expect(await get('A1001', 'GET /KnowledgeBase/findById', { id: knowledgeBaseId })).toMatchObject({
    ...{ chapterNum: all.length, publishedChapterNum: open.length },
  })
  const id = await issue(knowledgeBaseId)
  const { content } = await get('A1001', 'GET /LearningDistribution/forMePage', { currentUserId: 'me', size: 100 })
  // For a learner the same field counts published chapters only, unlike findById above, since he
  // cannot read the others.
  expect(content.find(row => row.id === id)).toMatchObject({ chapterNum: open.length })
})

test('a course goes into the collection and out again', async () => {
  const id = 'course-district-1-2'
  const isCollected = async () => (await get('C1001', 'GET /KnowledgeBase/findById', { id })).isCollect
  const before = await isCollected()
  await get('C1001', 'GET /KnowledgeCollect/collect', { knowledgeBaseId: id })
  // The same call puts in and takes out. Expecting 1 - before works whether or not the course was
  // in the collection at the start.
  expect(await isCollected()).toBe(1 - before)
  await get('C1001', 'GET /KnowledgeCollect/collect', { knowledgeBaseId: id })
  expect(await isCollected()).toBe(before)
})

test('whoever studies a course several times is one learner', async () => {
  const learners = async () => (await get('A1009', 'GET /KnowledgeBase/findById', { id: SINGLE })).userLearnedNum
  // Earlier studies of A1009 are removed first. Had he been counted already, the number could not
  // rise by one.
  db.delete(studies)
    .where(and(eq(studies.userId, 'user-A1009'), eq(studies.itemId, SINGLE)))
    .run()
  const before = await learners()
  for (const studyDuration of [1, 2]) {
    await learn('A1009', SINGLE, 10)
    await get('A1009', 'POST /ReUserLearning/add', { knowledgeBaseId: SINGLE, studyDuration })
  }
  expect(await learners()).toBe(before + 1)
})
