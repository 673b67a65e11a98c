/*
 * Plays issuing, studying, commenting and collecting through the endpoints, as different people.
 * The tests share one server and one database, and several take the newest package of user-C1001
 * or of a learner as their own, so they depend on running in this order. A test that changes
 * shared rows either puts them back or leaves them changed for those that follow. In the helpers,
 * get hands over the data of an answer, while call keeps the code and msg that refusals are
 * checked by.
 */
import { and, eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { libraryKinds } from '../../../contract/library/kinds'
import type { IssuedItems } from '../../../contract/library/records'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { libraryChapters, libraryItems } from './tables'

// Only Date is replaced, so real timers go on working for the server. The clock stands still until
// study moves it, and today() cannot change between sending a deadline and checking it.
vi.useFakeTimers({ toFake: ['Date'] })
const { get, call } = await testServer()

const receivers = ['user-A1001', 'user-A1002'].map(userId => ({ userId }))
/**
 * Sends an order as C1001. The lists come last and are keyed by kind, and the deadline is three
 * days ahead unless a test gives another. The issuedBy in the body names somebody else, yet the
 * package turns up among those of C1001, because the session decides who issued it.
 */
const issue = (lists: object, people = receivers, endTime = addDays(today(), 3)) =>
  call('C1001', 'POST /LearningDistribution/add', {
    learningDistribution: { id: '', title: '2026-01-01事故案例', endTime, issuedBy: 'user-B1001' },
    reDistributionUserList: people,
    ...lists,
  })
/**
 * The page has the newest package first. Packages made while the clock stands still share their
 * second, so this relies on the tie being broken by the order of insertion. The cast is needed
 * because the endpoint also lists courses.
 */
const issued = async () =>
  (await get('C1001', 'GET /LearningDistribution/page', { issuedBy: 'user-C1001' }))
    .content[0] as unknown as IssuedItems
/**
 * Opens the list, lets the clock run for the reported time, then reports it. A duration of 95
 * moves the clock by 95000 milliseconds, so the server sees as much time go by as the learner
 * claims. With 0 no time passes, and it still counts as a visit.
 */
async function study(who: string, fileId: string, distributionId: string, studyDuration = 0) {
  await get(who, 'GET /ReDistributionResource/issuedForMeAccidentCasesPage', { distributionId })
  vi.setSystemTime(Date.now() + studyDuration * 1000)
  return get(who, 'POST /ReUserLearning/add', { timerId: 7, fileId, distributionId, studyDuration, resourceType: 2 })
}
/**
 * The newest package that this person received, with the counts narrowed to himself.
 */
const forMe = async (who: string) => (await get(who, 'GET /LearningDistribution/fromMePageQuery')).content[0]!

test('in a new installation it took people some time to learn', async () => {
  // Nothing has been issued by a test yet, so this is a package that the installation came with.
  // The later tests push it from the first place.
  const { id, learningUserNum } = await issued()
  expect(learningUserNum).toBeGreaterThan(0)
  const query = { distributionId: id, fileId: 'library-accidentCases-1' }
  const learners = await get('C1001', 'GET /ReUserLearning/query', query)
  // Learners come in the order of their job numbers, so the durations rise here only by the data,
  // not by a sorting.
  expect(learners.map(({ studyDuration }) => studyDuration)).toEqual([112, 129, 146])
})

test('an issued case is learned once it was opened, for its learner and its issuer', async () => {
  const fileId = 'library-accidentCases-1'
  // The same people and items twice, as from an impatient finger.
  const list = [{ id: fileId, name: '改过的标题' }, { id: fileId }]
  expect(await issue({ accidentCasesList: list }, [...receivers, ...receivers])).toMatchObject({ code: 0 })
  const { id } = await issued()
  // Both entries of the list have the same id and become one item, hence fileNum 1. The four
  // receivers sent are two people, hence userNum 2.
  expect(await issued()).toMatchObject({
    title: '2026-01-01事故案例',
    endTime: addDays(today(), 3),
    fileNum: 1,
    learningFileNum: 1,
    userNum: 2,
    numOfUser: 2,
    learningUserNum: 0,
  })
  expect(await forMe('A1001')).toMatchObject({ id, learningUserNum: 0 })
  const [item] = (
    await get('A1001', 'GET /ReDistributionResource/issuedForMeAccidentCasesPage', { distributionId: id })
  ).content
  expect(await get('A1001', 'GET /LearningDistribution/list', { id: item!.distributionResourceId })).toEqual([])
  const [news] = (await get('A1001', 'GET /StationMessage/pageQuery', { type: 2 })).content
  expect(news!.context).toMatch(/《“4·17”顶板事故》.*我的学习/)

  // Reads the stored moment directly from the table. The package has one item, so there is a
  // single row for this learner.
  const learnedTime = () =>
    db
      .select({ time: distributionUsers.learnedTime })
      .from(distributionUsers)
      .innerJoin(distributions, eq(distributions.id, distributionUsers.distributionId))
      .where(and(eq(distributions.packageId, id), eq(distributionUsers.userId, 'user-A1001')))
      .get()!.time
  // A visit of 0 seconds already makes the item learned. The second visit, 95 seconds later by the
  // clock, must add its duration without moving the moment at which it was learned.
  await study('A1001', fileId, id)
  const before = learnedTime()
  await study('A1001', fileId, id, 95)
  expect(learnedTime()).toBe(before)
  // Nobody issued it to the leader: his visit is none of its learners'.
  await study('C1001', fileId, id, 20)
  // The issuer's count adds up his receivers, of whom one has learned the item. A learner's count
  // covers himself alone, so it is 1 for A1001 and 0 for A1002.
  expect([(await issued()).learningUserNum, (await forMe('A1001')).learningUserNum]).toEqual([1, 1])
  expect((await forMe('A1002')).learningUserNum).toBe(0)
  const rows = 'GET /ReDistributionResource/issuedForMeAccidentCasesPage'
  const row = async (who: string) => (await get(who, rows, { distributionId: id })).content[0]
  expect(await row('A1001')).toMatchObject({ id: fileId, distributionId: id, learningUserNum: 1 })
  // The order carried another name for this item. Only its id is taken over, so the learner reads
  // the title that the library has.
  expect(await row('A1002')).toMatchObject({ name: '“4·17”顶板事故', learningUserNum: 0 })
  // The two visits add up to 0 + 95 seconds. The query does not filter by receiver, so the
  // leader's 20 seconds stay out only because no study was kept for him under this issue.
  expect(await get('C1001', 'GET /ReUserLearning/query', { distributionId: id, fileId, blurry: '' })).toMatchObject([
    { userId: 'user-A1001', studyDuration: 95 },
  ])
  expect(await get('C1001', 'GET /ReDistributionUser/query', { distributionId: id, fileId })).toHaveLength(2)
})

test('a series is learned with the last of its published chapters', async () => {
  await issue({ expertiseList: [{ id: 'library-expertise-2' }] })
  const { id: distributionId } = await issued()
  const chapters = () =>
    get('A1001', 'GET /SubExpertise/query', { expertiseId: 'library-expertise-2', distributionId, isPublish: 1 })
  // Two chapter counts followed by the count of the whole package, so [1, 0, 0] means that the
  // first chapter is done and the series is not.
  const learned = async () => [
    ...(await chapters()).map(({ learningUserNum }) => learningUserNum),
    (await forMe('A1001')).learningUserNum,
  ]
  // Only published chapters are asked for. The series has one more that is not published, and it
  // must not keep anybody from finishing.
  const [first, last] = await chapters()
  expect(await learned()).toEqual([0, 0, 0])
  await study('A1001', first!.id, distributionId, 30)
  expect(await learned()).toEqual([1, 0, 0])
  await study('A1001', last!.id, distributionId, 30)
  expect(await learned()).toEqual([1, 1, 1])
  // The issuer sees how many people opened each chapter, here A1001 for both.
  const counted = await get('C1001', 'GET /SubExpertise/myIssuedList', {
    expertiseId: 'library-expertise-2',
    distributionId,
  })
  expect(counted.map(({ learningUserNum }) => learningUserNum)).toEqual([1, 1])
})

test('a series is learned, too, when the last chapter that was not opened is withdrawn', async () => {
  const expertiseId = 'library-expertise-2'
  // The same series is issued again. A1001 has opened both chapters under the earlier package, but
  // visits belong to the issue they were made for, so he starts from nothing.
  await issue({ expertiseList: [{ id: expertiseId }] })
  const { id } = await issued()
  const [first, last] = await get('A1001', 'GET /SubExpertise/query', { expertiseId, isPublish: 1 })
  await study('A1001', first!.id, id)
  // Writes to the table directly, so between the two counts nothing happens but the change of the
  // chapter.
  const withdraw = (isPublish: number) =>
    db.update(libraryChapters).set({ isPublish }).where(eq(libraryChapters.id, last!.id)).run()
  expect((await issued()).learningUserNum).toBe(0)
  withdraw(0)
  // The one chapter left has been opened, so A1001 is done without another visit. A1002 has opened
  // nothing, and a shorter series does not make him a learner.
  expect([(await issued()).learningUserNum, (await forMe('A1001')).learningUserNum]).toEqual([1, 1])
  expect((await forMe('A1002')).learningUserNum).toBe(0)
  // The chapter is published again because the tests share these rows.
  withdraw(1)
})

test('what is withdrawn after it was issued counts for nobody', async () => {
  const [gone, kept] = ['library-docLearning-5', 'library-docLearning-6']
  await issue({ docLearningList: [{ id: gone }, { id: kept }] })
  const { id } = await issued()
  for (const fileId of [gone, kept]) await study('A1001', fileId, id)
  // learningUserNum counts pairs of item and learner, so one person with two items learned gives
  // 2.
  expect(await issued()).toMatchObject({ fileNum: 2, learningUserNum: 2 })

  db.update(libraryItems).set({ isPublish: 0 }).where(eq(libraryItems.id, gone)).run()
  // A visit to a withdrawn item is taken, but must not raise the count: of three visits only that
  // of A1001 to the kept item still counts.
  await study('A1002', gone, id, 10)
  expect(await issued()).toMatchObject({ fileNum: 1, learningFileNum: 1, learningUserNum: 1 })
  expect(await forMe('A1001')).toMatchObject({ fileNum: 1, learningUserNum: 1 })
  const page = await get('C1001', 'GET /ReDistributionResource/myIssuedDocLearningPage', { distributionId: id })
  expect(page.content.map(row => row.id)).toEqual([kept])
  // Having learned it does not help: a withdrawn item cannot be opened any more.
  expect(await call('A1001', 'GET /DocLearning/findById', { id: gone })).toMatchObject({ msg: '该内容不存在或已下架' })
})

// Each row holds the end of the test's name, the arguments for issue and the message expected.
// Arguments left out fall back to the two receivers and the deadline in three days, so a row
// differs from a good order in one point. The deadline must lie after today, so today itself is
// refused like yesterday.
test.each<[string, Parameters<typeof issue>, string]>([
  ['without an item', [{}], '请选择要下发的学习内容'],
  ['without people', [{ docLearningList: [{ id: 'library-docLearning-1' }] }, []], '请选择下发成员！'],
  ['of another kind', [{ docLearningList: [{ id: 'library-expertise-1' }] }], '该内容不存在或已下架'],
  [
    'to people of another unit',
    [{ docLearningList: [{ id: 'library-docLearning-1' }] }, [{ userId: 'user-C1004' }]],
    `${findUser('user-C1004')!.name}不在本单位，请核对后再提交`,
  ],
  [
    'for today',
    [{ docLearningList: [{ id: 'library-docLearning-1' }] }, receivers, today()],
    '学习截止时间必须晚于今天',
  ],
  [
    'for yesterday',
    [{ docLearningList: [{ id: 'library-docLearning-1' }] }, receivers, addDays(today(), -1)],
    '学习截止时间必须晚于今天',
  ],
])('nothing is issued %s', async (_, order, msg) => {
  const before = await issued()
  expect(await issue(...order)).toMatchObject({ msg })
  // An order that got through would have put a package with another id in the first place.
  expect(await issued()).toEqual(before)
})

test('only those whom it concerns read what was issued', async () => {
  // This is the package with the two documents that was issued to A1001 and A1002, as the refused
  // orders after it left nothing behind. An older package may have A1003 among its receivers, so
  // the expectations below hold only in this order.
  const { id: distributionId } = await issued()
  const read = (who: string) =>
    call(who, 'GET /ReDistributionResource/issuedForMeSkillDisclosePage', { distributionId })
  // The package holds no item of the kind asked for, which is no error for those who may read it.
  // The second argument of expect names the person when a check fails.
  for (const who of ['C1001', 'A1001']) expect((await read(who)).code, who).toBe(0)
  for (const who of ['A1003', 'C1004', 'B1001']) expect((await read(who)).msg, who).toBe('您没有此操作的权限')
})

test('courses and library items keep apart in the lists that they share', async () => {
  // A size of 100 brings the rows onto one page, so that a stray one of the other sort would show.
  const courses = await get('C1001', 'GET /LearningDistribution/page', { currentUserId: 'user-C1001', size: 100 })
  expect(courses.content.every(({ knowledgeBaseBo }) => knowledgeBaseBo.name)).toBe(true)
  const items = await get('A1001', 'GET /LearningDistribution/forMePage', { userId: 'user-A1001', size: 100 })
  expect(items.content.every(row => 'learningUserNum' in row && !row.knowledgeBaseBo)).toBe(true)
  const todos = await get('A1001', 'GET /LearningDistribution/forMeList', { userId: 'user-A1001' })
  expect(todos.map(({ id }) => id)).not.toContain(items.content[0]!.id)
})

test('lists take their filters as they come', async () => {
  const list = 'GET /Expertise/pageQuery'
  // A parameter may come twice, as isPublish does, or empty, as categoryId and blurry do. Empty
  // ones do not narrow the list.
  const videos = await get('A1001', list, { fileType: 0, isPublish: [1, 1], categoryId: '', blurry: '' })
  expect(videos.content.every(({ fileType }) => fileType === 0)).toBe(true)
  const collected = async (sortBy: string) =>
    (await get('A1001', list, { fileType: 1, sortBy })).content.map(({ collectNum }) => collectNum)
  // Only the numbers are compared, so items with equal numbers may stand in either order. The copy
  // is needed because sort changes its array, which would then be compared with itself.
  const rising = await collected('u.collection_num asc')
  expect(rising).toEqual([...rising].sort((a, b) => a - b))
  expect(await collected('u.collection_num desc')).toEqual(rising.toReversed())
  // Text that is none of the known orders leaves the list with as many rows as before.
  expect(await collected('1; drop table library_item')).toHaveLength(rising.length)
})

test('a comment belongs to its item alone, as it was typed', async () => {
  const sourceId = 'library-chapter-2-1'
  // Markup must come back character for character. The server does not rewrite it, so whoever
  // shows a comment has to show it as text.
  const body = '<img src=x onerror=alert(1)> 看懂了'
  await get('A1001', 'POST /Comment/add', { sourceId, sourceType: '', body })
  expect((await get('C1001', 'GET /Comment/query', { sourceId }))[0]).toMatchObject({ body })
  // The comment was made on a chapter. Neither the next chapter of the same series nor the series
  // itself may show it.
  for (const other of ['library-chapter-2-2', 'library-expertise-2'])
    expect(
      (await get('C1001', 'GET /Comment/query', { sourceId: other })).map(comment => comment.body),
      other,
    ).not.toContain(body)
  // Refused are an empty text, one of 501 characters and a source that does not exist.
  for (const sent of [
    { sourceId, body: '' },
    { sourceId, body: '长'.repeat(501) },
    { sourceId: 'nothing', body },
  ])
    expect((await call('A1001', 'POST /Comment/add', sent)).code).not.toBe(0)
})

test.each(Object.values(libraryKinds))('$label: collecting twice takes an item out again', async ({ family }) => {
  // Later reads take the first item again, so collecting must not move it in the list.
  const id = (await get('A1001', `GET /${family}/pageQuery`)).content[0]!.id
  const now = async () => (await get('A1001', `GET /${family}/pageQuery`)).content[0]!
  const before = await now()
  const first = await get('A1001', `GET /${family}/collect`, { id })
  // Works from whatever state the item is in. One not yet collected goes from n to n + 1 and back
  // to n; one already collected goes to n - 1 first.
  expect(first).toBe(!before.collect)
  expect(await now()).toMatchObject({ collect: first, collectNum: before.collectNum + (first ? 1 : -1) })
  expect(await get('A1001', `GET /${family}/collect`, { id })).toBe(before.collect)
  expect(await now()).toEqual(before)
})

test('who says what he wants gets it, however often he asks', async () => {
  const { id: itemId } = (await get('A1001', 'GET /Expertise/pageQuery')).content[0]!
  const { id: sourceId } = (await get('A1001', 'GET /ActivityPhotos/pageQuery')).content[0]!
  const { id: momentId, liked } = (await get('A1001', 'GET /SplendidMoment/query', { sourceId }))[0]!
  const states = async () => [
    (await get('A1001', 'GET /Expertise/pageQuery')).content[0]!.collect,
    (await get('A1001', 'GET /SplendidMoment/query', { sourceId }))[0]!.liked,
  ]
  // With isOn the call sets a state instead of turning it over, so sending the same value twice
  // must change nothing the second time. The last value is the one the moment had at first, which
  // leaves its like as it was.
  for (const isOn of [true, true, false, false, liked]) {
    await get('A1001', 'GET /Expertise/collect', { id: itemId, isOn })
    await get('A1001', 'GET /SplendidMoment/giveAlike', { id: momentId, isOn })
    expect(await states()).toEqual([isOn, isOn])
  }
})
