/*
 * Checks the exact contents and order of the library's lists, and the counts that issuers and
 * learners read. The clock is fixed before the server is set up, some rows are then changed so
 * that sorting shows, and the package that most tests ask about is looked up once. The last three
 * tests disable people, issue more and withdraw an item without undoing it, so they must stay
 * behind those that count on the first state.
 */
import { expect, test, vi } from 'vitest'
import type { Endpoints } from '../../../contract/endpoints'
import type { IssuedItems } from '../../../contract/library/records'
import { client } from '../../core/database'
import { testServer } from '../../testing'

// The day is part of what is expected, as in the title 2027-05-13事故案例 of a package issued without
// one. The offset fixes the moment, wherever the tests run.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-13T10:00:00+08:00') })
const { get, call } = await testServer()

// The order of each list is another one than that in which its items were made.
client.exec("UPDATE library_item SET publish_time = '2027-05-12 10:00:00' WHERE id = 'library-expertise-3'")
// With 3 this item comes after library-expertise-2 in the recommended list, which therefore reads
// 21.
client.exec("UPDATE library_item SET recommended = 3 WHERE id = 'library-expertise-1'")
// Withdrawn, so 7 is missing from the numbers expected below.
client.exec("UPDATE library_item SET is_publish = 0, published_since = '' WHERE id = 'library-expertise-7'")
// 1 - place swaps the places 0 and 1 in one statement, and the condition leaves the third chapter
// where it is. The chapters then read 213.
client.exec("UPDATE library_chapter SET place = 1 - place WHERE expertise_id = 'library-expertise-2' AND place < 2")

const issuedBy = async (who: string, query = {}) =>
  (await get(who, 'GET /LearningDistribution/page', query)).content as unknown as IssuedItems[]
/**
 * Looked up by its title before any test runs, so that packages issued later cannot take its
 * place.
 */
const [{ id: distributionId }] = (await issuedBy('C1001', { blurry: '学习周' })) as [IssuedItems]

const experts = 'GET /Expertise/pageQuery'
const section = 'library-category-1-1'
// The numbers are the last parts of the ids in the order of the answer, so one string checks both
// what is found and how it is sorted. 3124 and 568 are the two file types of the full list
// 3124568, each in the same order as there.
test.each<[name: keyof Endpoints, who: string, numbers: string, query: object]>([
  [experts, 'A1001', '3124568', {}],
  [experts, 'A1001', '3124', { fileType: 0 }],
  [experts, 'A1001', '568', { fileType: 1 }],
  [experts, 'A1001', '35', { categoryId: section }],
  [experts, 'A1001', '35', { blurry: '机电科' }],
  [experts, 'A1001', '2', { blurry: '安全系列' }],
  ['GET /Expertise/recommendedList', 'A1001', '21', { fileType: 0 }],
  ['GET /Expertise/recommendedList', 'A1001', '56', { fileType: 1 }],
  ['GET /DocCategory/query', 'A1001', '012', { type: 0 }],
  ['GET /SubExpertise/query', 'A1001', '213', { expertiseId: 'library-expertise-2' }],
  ['GET /SubExpertise/query', 'A1001', '21', { expertiseId: 'library-expertise-2', isPublish: 1 }],
  ['GET /ReDistributionResource/myIssuedExpertisePage', 'C1001', '126', { distributionId }],
  ['GET /ReDistributionResource/myIssuedExpertisePage', 'C1001', '2', { distributionId, blurry: '系列' }],
  ['GET /ReDistributionResource/issuedForMeAccidentCasesPage', 'A1001', '124', { distributionId }],
])('%s: %s finds %s by %j', async (name, who, numbers, query) => {
  // Some endpoints answer with a plain array, others with a page that has its rows in content.
  const found = (await get(who, name, query)) as { id: string }[] | { content: { id: string }[] }
  const rows = Array.isArray(found) ? found : found.content
  // library-chapter-2-1 becomes 1. Joined without a separator, the numbers are clear only as long
  // as they have one digit.
  expect(rows.map(({ id }) => id.split('-').at(-1)).join('')).toBe(numbers)
})

/**
 * Compares the end of the address alone, since the host may differ.
 */
const file = (name: string) => expect.stringMatching(`/files/course-${name}$`)
// The accident case and the document with source 1 have their address in videoUrl or url and leave
// videoLocalUrl or filePath empty, but an item with source 0 may have no file either. For a
// skillDisclose the source is a text. chapterNumNotPub is 2 for the series that has 3 chapters, as
// many as the list above finds with isPublish 1.
test.each<[name: keyof Endpoints, id: string, item: object]>([
  ['GET /AccidentCases/findById', 'accidentCases-1', { caseForm: 0, source: 0, videoLocalUrl: '', videoUrl: '' }],
  ['GET /AccidentCases/findById', 'accidentCases-2', { caseForm: 1, videoLocalUrl: file('wear.mp4'), videoUrl: '' }],
  ['GET /AccidentCases/findById', 'accidentCases-4', { source: 1, videoLocalUrl: '', videoUrl: file('routes.html') }],
  ['GET /DocLearning/findById', 'docLearning-1', { docType: 0, source: 0, filePath: file('handover.docx') }],
  ['GET /DocLearning/findById', 'docLearning-4', { docType: 1, source: 1, filePath: '', url: file('routes.html') }],
  ['GET /DocLearning/findById', 'docLearning-5', { docType: 1, source: 0, filePath: '', orgName: '综采一队生产一班' }],
  ['GET /SkillDisclose/findById', 'skillDisclose-2', { source: '更换机尾3节溜槽，计划用时4小时。' }],
  ['GET /Expertise/findById', 'expertise-2', { type: 1, fileType: 0, chapterNum: 3, chapterNumNotPub: 2 }],
  ['GET /Expertise/findById', 'expertise-5', { type: 0, fileType: 1, chapterNum: 0, chapterNumNotPub: 0 }],
])('%s tells of %s what it is', async (name, id, item) => {
  expect(await get('A1001', name, { id: `library-${id}` })).toMatchObject(item)
})

test('the issuer reads who has learned what, item by item and chapter by chapter, a learner only of himself', async () => {
  const learnersOf = async (fileId: string, blurry = '') =>
    (await get('C1001', 'GET /ReUserLearning/query', { distributionId, fileId, blurry })).map(
      ({ jobNumber, studyDuration }) => [jobNumber, studyDuration],
    )
  // The 272 seconds of A1004 are the sum over the series. 181 of them belong to chapter 2-2, which
  // leaves 91 for the rest. A1003 has not opened that chapter, so he is missing from its list.
  expect(await learnersOf('library-expertise-2')).toEqual([
    ['A1003', 74],
    ['A1004', 272],
  ])
  // Job numbers are found in small letters, too.
  expect(await learnersOf('library-expertise-2', 'a1003')).toEqual([['A1003', 74]])
  expect(await learnersOf('library-chapter-2-2')).toEqual([['A1004', 181]])
  const chapters = await get('C1001', 'GET /SubExpertise/myIssuedList', {
    ...{ distributionId, expertiseId: 'library-expertise-2' },
  })
  // A1004 opened both chapters, A1003 only 2-1. Chapter 2-2 stands first because the places were
  // swapped.
  expect(chapters.map(({ id, learningUserNum }) => [id, learningUserNum])).toEqual([
    ['library-chapter-2-2', 1],
    ['library-chapter-2-1', 2],
  ])
  // Who has begun with a series has not learned it.
  const series = await get('C1001', 'GET /ReDistributionResource/myIssuedExpertisePage', { distributionId })
  // The rows are the series 1, 2 and 6. Only A1004 has opened both published chapters of series 2,
  // so it counts one learner although two have begun.
  expect(series.content.map(({ learningUserNum }) => learningUserNum)).toEqual([0, 1, 0])
  // Without isPublish the third chapter is listed as well. The counts are those of A1003 alone,
  // hence 1 at most.
  const own = await get('A1003', 'GET /SubExpertise/query', { distributionId, expertiseId: 'library-expertise-2' })
  expect(own.map(({ id, learningUserNum }) => [id.at(-1), learningUserNum])).toEqual([
    ['2', 0],
    ['1', 1],
    ['3', 0],
  ])
  const countOf = async (who: string, name: 'myIssued' | 'issuedForMe') =>
    (await get(who, `GET /ReDistributionResource/${name}AccidentCasesPage`, { distributionId })).content.map(
      ({ learningUserNum }) => learningUserNum,
    )
  // The issuer sees three learners of the first case. The same field tells A1002 that he is one of
  // them and A1001 that he is not.
  expect([
    await countOf('C1001', 'myIssued'),
    await countOf('A1001', 'issuedForMe'),
    await countOf('A1002', 'issuedForMe'),
  ]).toEqual([
    [3, 0, 0],
    [0, 0, 0],
    [1, 0, 0],
  ])
})

test('whoever leaves before he has begun is no receiver any more', async () => {
  const receivers = async (blurry = '') =>
    (
      await get('C1001', 'GET /ReDistributionUser/query', {
        ...{ distributionId, fileId: 'library-accidentCases-1', blurry },
      })
    ).map(({ jobNumber }) => jobNumber)
  const all = await receivers()
  expect(all).toEqual(['A1001', 'A1002', 'A1003', 'A1004', 'A1005', 'A1006', 'A1007', 'A1008', 'A1009'])
  expect(await receivers('段铁柱')).toEqual(['A1009'])
  // Both are disabled, but A1002 has learned one of the cases, as the count above shows, and stays
  // a receiver. A1009 had not begun and drops out, so nine become eight here and in userNum.
  client.exec("UPDATE user SET is_disabled = 1 WHERE id IN ('user-A1002', 'user-A1009')")
  expect(await receivers()).toEqual(all.slice(0, -1))
  expect((await issuedBy('C1001', { blurry: '学习周' }))[0]).toMatchObject({ userNum: 8 })
})

test('items without a title and a deadline are named by their day and kind, and whoever gets them is told', async () => {
  // Two items in one order, so that the message has to name the first and give their number.
  const ids = ['library-accidentCases-1', 'library-accidentCases-2']
  // The title is a single blank, which must count as none, and the empty deadline must stay empty.
  const order = {
    learningDistribution: { title: ' ', endTime: '' },
    reDistributionUserList: [{ userId: 'user-A1003' }],
    accidentCasesList: ids.map(id => ({ id })),
  }
  const issued = async () => (await get('C1001', 'GET /AccidentCases/pageQuery')).content[0]!.issuednum
  const before = await issued()
  expect((await issuedBy('C1001', { blurry: '案例' })).map(({ title }) => title)).toEqual(['2027-05-01事故案例'])
  // Issues the same items twice. The first round names A1003 two times, the second names him and
  // C1001, so C1001 also issues to himself.
  for (const userId of ['user-A1003', 'user-C1001']) {
    const reDistributionUserList = [...order.reDistributionUserList, { userId }]
    await get('C1001', 'POST /LearningDistribution/add', { ...order, reDistributionUserList })
  }
  // The two new packages look alike and stay separate. An order is never merged with an earlier
  // one of the same name.
  expect((await issuedBy('C1001')).map(({ title, endTime }) => [title, endTime])).toEqual([
    ['2027-05-13事故案例', ''],
    ['2027-05-13事故案例', ''],
    ['2027-05-12安全学习周', '2027-05-23'],
    ['2027-05-01事故案例', '2027-05-11'],
  ])
  const [news] = (await get('A1003', 'GET /StationMessage/pageQuery', { type: 2 })).content
  expect(news!.context).toBe('您有新的必学内容《“4·17”顶板事故》等2项，可从个人中心的“我的学习”进入学习。')
  // However often somebody gets it, he is one of its people.
  expect(await issued()).toBe(before + 1)
})

test('comments stand under an item with who wrote them, the newest first, until it is withdrawn', async () => {
  const sourceId = 'library-expertise-6'
  // The filter finds this one item, so the answer is an array of one number, and an empty array
  // once the item is gone.
  const commentNum = async () =>
    (await get('A1001', experts, { blurry: '质量标准化' })).content.map(item => item.commentNum)
  const [before] = await commentNum()
  await get('A1001', 'POST /Comment/add', { sourceId, body: '第一' })
  await get('C1001', 'POST /Comment/add', { sourceId, body: '第二' })
  // The clock stands still, so both comments have the same time and the later one must come first
  // all the same.
  const comments = await get('A1001', 'GET /Comment/query', { sourceId })
  expect(comments.slice(0, 2).map(({ nickname, body }) => [nickname, body])).toEqual([
    ['朱庆丰', '第二'],
    ['梁宏伟', '第一'],
  ])
  expect(await commentNum()).toEqual([before! + 2])
  // Only the item is withdrawn, its chapter is not touched. The chapter must be refused
  // nevertheless, and the item must leave the list.
  client.exec(`UPDATE library_item SET is_publish = 0 WHERE id = '${sourceId}'`)
  const chapter = await call('A1001', 'GET /SubExpertise/findById', { id: 'library-chapter-6-1' })
  expect([chapter.msg, await commentNum()]).toEqual(['该内容不存在或已下架', []])
})
