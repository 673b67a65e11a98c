/*
 * Builds a small world of its own and checks which rows the lists, rankings and reports show, and
 * in which order. The setup runs once at the top: demo rows are cleared, then courses, issues,
 * signatures, study times and collections are written with fixed times around 13 May 2027.
 * Expected values can therefore be worked out by hand from the tables below. The tests run in
 * order on the same data, and later ones issue more, move people to another team or add
 * signatures, so moving a test can change its numbers.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import type { Endpoints } from '../../../contract/endpoints'
import { client, db } from '../../core/database'
import { idAt } from '../../core/demo'
import type { Report } from '../../core/reportLayout'
import { moveTo, testServer } from '../../testing'
import { findUser } from '../directory/service'
import { issueLearning } from '../issuedLearning/service'
import { distributions, learningSignatures, studies } from '../issuedLearning/tables'
import { courses } from './tables'

/**
 * vi.mock is lifted above the imports, so the function it hands out has to be hoisted as well or
 * it would not exist yet. The mock keeps each report it is given, which lets a test read the
 * content instead of a finished file.
 */
const storeReport = vi.hoisted(() => vi.fn<(report: Report) => Promise<string>>(async () => '/files/report.pdf'))
// The rest of the module stays real; just the step that stores the file is replaced.
vi.mock('../../core/reports', async original => ({ ...(await original<object>()), storeReport }))
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-13T10:00:00+08:00') })
const { get, call } = await testServer()

const tables = ['course', 'course_collect', 'distribution', 'distribution_user', 'study', 'learning_signature']
// The demo rows are deleted after the server has started, so that the exact lists and counts below
// depend on nothing but this setup.
for (const table of tables) client.exec(`DELETE FROM ${table}`)
const type = (number: number) => `course-type-district-1-${number}`

/** The only courses of the mine; the last one is not published. */
const all: [name: string, orgId: string, knowledgeBaseTypeId: string, author: string][] = [
  ['甲课', 'district-1', type(1), '张工'],
  ['乙课', 'team-1-1', type(1), '李工'],
  ['丙课', 'district-1', type(2), '张工'],
  ['丁课', 'center', 'none', '王工'],
  ['戊课', 'district-1', type(3), '张工'],
]
/**
 * The short names stand for ids and follow the order of the table above. The fifth course has
 * none, as it serves to show that an unpublished course stays out.
 */
const [甲, 乙, 丙, 丁] = ['course-1', 'course-2', 'course-3', 'course-4'] as const
for (const [index, [name, orgId, knowledgeBaseTypeId, author]] of all.entries()) {
  // The courses lie one day apart, from 1 to 5 May, so an order by time has a single right answer.
  const createdTime = `2027-05-0${index + 1} 08:00:00`
  const isPublish = Number(name !== '戊课')
  db.insert(courses)
    .values({
      ...{ id: `course-${index + 1}`, name, orgId, knowledgeBaseTypeId, author, createdTime, isPublish },
      publishedSince: isPublish ? createdTime : '',
    })
    .run()
}

/** Issues courses, several of them under a title, and answers the ids. */
function issue(issuer: string, items: string[], people: string[], day: string, lastDay: string, title = ''): string[] {
  // Calls the service directly because it takes the time of issue as an argument. An issue can
  // thus lie in the past, or even be over, which the endpoint refuses.
  issueLearning(
    {
      ...{ title, endTime: `${lastDay} 23:59:59`, userIds: people.map(who => `user-${who}`) },
      items: items.map(id => ({ id, kind: 'course' })),
    },
    findUser(`user-${issuer}`)!,
    `${day} 08:00:00`,
  )
  // The new rows are found again by their time of issue. Each call therefore needs a day of its
  // own, or the ids of another issue would come back too.
  const made = db
    .select()
    .from(distributions)
    .where(eq(distributions.createdTime, `${day} 08:00:00`))
  return made.all().map(({ id }) => id)
}
const [single] = issue('C1001', [甲], ['A1001', 'A1002'], '2027-05-10', '2027-06-30') as [string]
/**
 * Ended on 12 May, one day before the present of these tests, so it is the expired case.
 */
const [over] = issue('C1001', [乙], ['A1001'], '2027-05-06', '2027-05-12') as [string]
const people = ['A1010', 'C1001', 'A1001']
/**
 * Two courses under one title form a package. The people are given in an order that differs from
 * the one in which the lists must show them.
 */
const [first] = issue('B1001', [丙, 丁], people, '2027-05-11', '2027-05-20', '一组') as [string]
const { packageId } = db
  .select()
  .from(distributions)
  .all()
  .find(({ id }) => id === first)!

const learnedTime = '2027-05-12 10:00:00'
const receipt = { distributionId: single, userId: 'user-A1001' }
// The signature and the state of the learner are written separately, since the signing endpoint is
// bypassed. Both carry the same time and have to agree, or the lists would contradict each other.
db.insert(learningSignatures)
  .values({ ...receipt, partId: 甲, signatureUrl: '', createdTime: learnedTime })
  .run()
client
  .prepare('UPDATE distribution_user SET state = ?, learned_time = ? WHERE distribution_id = ? AND user_id = ?')
  .run([LearnedState.learned, learnedTime, single, receipt.userId])

/** What people have studied, in minutes. */
const studied: [who: string, item: string, time: string, minutes: number, distributionId?: string][] = [
  ['A1001', 甲, '2027-05-12 10:00:00', 2, single],
  ['A1001', 乙, '2027-05-13 08:00:00', 1],
  ['A1001', 乙, '2027-05-13 09:00:00', 1],
  ['A1001', 丙, '2027-04-30 08:00:00', 5],
  ['A1002', 丙, '2027-05-13 08:00:00', 5],
  ['A1010', 甲, '2027-05-13 08:00:00', 3],
]
// The table is in minutes and the column in seconds, so 2 minutes are stored as 120.
for (const [who, itemId, createdTime, minutes, distributionId] of studied)
  db.insert(studies)
    .values({
      ...{ id: idAt(createdTime), userId: `user-${who}`, itemId, createdTime, distributionId },
      studyDuration: minutes * 60,
    })
    .run()
// What the library has is no course.
db.insert(studies)
  .values({
    ...{ id: 'library', userId: 'user-A1001', kind: 'docLearning', itemId: 'library-docLearning-1' },
    ...{ createdTime: '2027-05-13 08:30:00', studyDuration: 600 },
  })
  .run()

for (const [day, knowledgeBaseId] of [
  ['11', 甲],
  ['12', 乙],
  ['13', 丙],
] as const) {
  // The endpoint stamps the present time, so the clock is moved to give the three collected
  // courses different days.
  moveTo(`2027-05-${day}T09:00`)
  await get('A1001', 'GET /KnowledgeCollect/collect', { knowledgeBaseId })
}
moveTo('2027-05-13T10:00')
// A second person collects a course as well, so that the collection of A1001 is shown to be his
// own.
await get('A1002', 'GET /KnowledgeCollect/collect', { knowledgeBaseId: 甲 })

const me = { currentUserId: 'me' }
const issuedBy = 'GET /LearningDistribution/myIssuedPage'
const forMe = 'GET /LearningDistribution/forMePage'
const own = 'GET /ReUserLearning/knowledgeBasePage'

// The third column spells the expected courses by the first character of their names, in order.
// For district-1 that is 丁丙乙甲: newest first, with the centre above and the team below, and without
// the unpublished 戊. For team-1-2 the course of the neighbouring team, 乙, is missing.
test.each<[name: keyof Endpoints, who: string, names: string, query: object]>([
  // Those of the units above and below, but not beside.
  ['GET /KnowledgeBase/page', 'A1001', '丁丙乙甲', { orgId: 'district-1' }],
  ['GET /KnowledgeBase/page', 'A1001', '丁丙甲', { orgId: 'team-1-2' }],
  ['GET /KnowledgeBase/page', 'A1001', '乙甲', { knowledgeBaseTypeId: type(1) }],
  ['GET /KnowledgeBase/page', 'A1001', '丙甲', { blurry: '张工' }],
  ['GET /KnowledgeBase/page', 'A1001', '乙', { blurry: '乙' }],
  // What goes with a course: first that of its unit, then that of its type.
  ['GET /KnowledgeBase/page', 'A1001', '丙乙丁', { neId: 甲 }],
  ['GET /KnowledgeCollect/page', 'A1001', '乙甲', { knowledgeBaseTypeId: type(1) }],

  [issuedBy, 'C1001', '甲乙', {}],
  [issuedBy, 'C1001', '甲', { isExpired: 0 }],
  [issuedBy, 'C1001', '乙', { isExpired: 1 }],
  [issuedBy, 'C1001', '乙', { blurry: '乙' }],
  [issuedBy, 'B1001', '丙', { groupPackage: 1, blurry: '一组' }],
  [issuedBy, 'B1001', '丙丁', { groupPackage: 0 }],
  ['GET /LearningDistribution/page', 'C1001', '甲', { ...me, isExpired: 0 }],

  [forMe, 'A1001', '丙甲乙', me],
  [forMe, 'A1001', '丙丁', { ...me, packageId }],
  [forMe, 'A1001', '甲', { ...me, distributionBlurry: '甲' }],
  ['GET /LearningDistribution/forMeList', 'A1001', '丙', {}],
  ['GET /LearningDistribution/forMeList', 'A1002', '甲', {}],
  ['GET /LearningDistribution/forMeList', 'A1002', '', { blurry: '乙' }],

  [own, 'A1001', '乙甲丙', {}],
  [own, 'A1001', '乙丙', { isAutonomic: 1 }],
  [own, 'A1001', '甲', { isAutonomic: 0 }],
  [own, 'A1001', '甲', { createdTime: '2027-05-12' }],
  [own, 'A1001', '丙', { yearMonth: '2027-04' }],
  [own, 'A1001', '丙', { distributionBlurry: '丙' }],
])('%s: %s finds %s by %j', async (name, who, names, query) => {
  const found = (await get(who, name, query)) as unknown[] | { content: unknown[] }
  const rows = Array.isArray(found) ? found : found.content
  // The course sits at a different depth in each kind of row, so its name is searched in the row's
  // JSON, and the first match counts. A package is thereby known by its first course. A row
  // without such a name makes the test fail.
  expect(rows.map(row => /"name":"(.)课"/.exec(JSON.stringify(row))![1]).join('')).toBe(names)
})

test('a course in a collection can be taken out of it', async () => {
  const [collected] = await get('A1001', 'GET /KnowledgeCollect/page', { knowledgeBaseTypeId: type(2) })
  // The two endpoints answer different values for the same collected course: 0 inside the rows of
  // the collection, 1 from findById. Both are held here.
  expect(collected).toMatchObject({ knowledgeBaseId: 丙, knowledgeBaseBo: { isCollect: 0 } })
  expect(await get('A1001', 'GET /KnowledgeBase/findById', { id: 丙 })).toMatchObject({ isCollect: 1 })
})

test('a course that was withdrawn is in nobody’s collection', async () => {
  client.exec(`UPDATE course SET is_publish = 0 WHERE id = '${甲}'`)
  const left = await get('A1001', 'GET /KnowledgeCollect/page', { knowledgeBaseTypeId: type(1) })
  // Published again before the assertion, so that a failure here does not leave the course
  // withdrawn for the tests that follow.
  client.exec(`UPDATE course SET is_publish = 1 WHERE id = '${甲}'`)
  expect(left.map(({ knowledgeBaseId }) => knowledgeBaseId)).toEqual([乙])
})

test('a unit has the types that hold courses, and all of them', async () => {
  const typesOf = async (name: 'findListWithNonEmptyFile' | 'list') =>
    (await get('A1001', `GET /KnowledgeBaseType/${name}`, { orgId: 'district-1' })).map(({ id }) => id)
  // The third type holds nothing but the unpublished course, so it counts as empty in the first
  // list and still appears in the second.
  expect([await typesOf('findListWithNonEmptyFile'), await typesOf('list')]).toEqual([
    [type(1), type(2)],
    [type(1), type(2), type(3)],
  ])
})

test('what was issued tells by whom, how many got it, and how many have begun', async () => {
  // The issue went to A1001 and A1002, and only A1001 has studied under it, which gives 2 and 1.
  const [one] = (await get('C1001', issuedBy, { isExpired: 0 })).content
  expect(one).toMatchObject({
    issuedByName: '朱庆丰',
    userNum: 2,
    userLearnedNum: 1,
    isPackage: 0,
    fileNum: 1,
    title: '甲课',
  })
  const [together] = (await get('B1001', issuedBy, { groupPackage: 1 })).content
  // The package counts as one row: its three people are counted once and not per course, while
  // fileNum tells that it holds two.
  expect(together).toMatchObject({ userNum: 3, userLearnedNum: 0, isPackage: 1, fileNum: 2, title: '一组' })
  expect(together!.knowledgeBaseBo).toMatchObject({ issuedNum: 1, isCollect: 0 })
  // Both issuers get 1. Besides his open issue C1001 has one that ended on 12 May, and the two
  // courses of B1001 belong to one package.
  for (const name of ['LearningDistribution/countByProperties', 'ReDistributionResource/countByResource'] as const)
    expect([await get('C1001', `GET /${name}`), await get('B1001', `GET /${name}`)]).toEqual([1, 1])

  const historyOf = async (who: string, query: object) =>
    (await get(who, 'GET /LearningDistribution/pageByKnowledgeBaseId', { knowledgeBaseId: 甲, ...query })).content.map(
      ({ issuedByName, unames }) => [issuedByName, unames],
    )
  const told = [['朱庆丰', '梁宏伟,邓金山']]
  // Both ends of the period are inclusive: the issue of 10 May, 08:00, is found when the period
  // begins and ends on that day. The text is looked for in the names of the issuer and of the
  // receivers.
  for (const [query, expected] of [
    [{}, told],
    [{ issuedTimeBegin: '2027-05-10', issuedTimeEnd: '2027-05-10' }, told],
    [{ issuedTimeBegin: '2027-05-11' }, []],
    [{ issuedTimeEnd: '2027-05-09' }, []],
    [{ blurry: '邓金山' }, told],
    [{ blurry: '朱庆丰' }, told],
    [{ blurry: '袁晓东' }, []],
    [{ orgId: 'team-1-2' }, []],
  ] as const)
    expect(await historyOf('B1001', query), JSON.stringify(query)).toEqual(expected)
  expect(await historyOf('C1004', { orgId: 'team-1-1' })).toEqual([])
})

test('the learners of a course stand by their teams, those who have not learned it first in the report', async () => {
  const namesOf = async (name: 'learnedPage' | 'unLearnPage', distributionId: string) =>
    (await get('B1001', `GET /ReUserLearning/${name}`, { distributionId })).content.map(({ name }) => name)
  // The people were issued as A1010, C1001, A1001 and come back as A1001, C1001, A1010, so the
  // order does not follow the input.
  expect(await namesOf('unLearnPage', first)).toEqual(['梁宏伟', '朱庆丰', '钱长江'])
  expect([await namesOf('learnedPage', single), await namesOf('unLearnPage', single)]).toEqual([['梁宏伟'], ['邓金山']])
  await get('B1001', 'GET /ReUserLearning/exportPdf', { distributionId: single })
  // Reads what was handed to the replaced storeReport. Each table numbers its rows from 1 and has
  // the count of its people in the heading.
  expect(storeReport.mock.lastCall![0]).toMatchObject({
    facts: { 课程: '甲课', 学习截止日期: '2027-06-30', 下发总人数: '2人' },
    tables: [
      { heading: '未学名单（1人）', rows: [[1, 'A1002', '邓金山', '综采一队生产一班']] },
      { heading: '已学名单（1人）', rows: [[1, 'A1001', '梁宏伟', '综采一队生产一班']] },
    ],
  })
  // C1002 neither issued this course nor received it, and is refused.
  expect(await call('C1002', 'GET /ReUserLearning/learnedPage', { distributionId: single })).toMatchObject({
    msg: '您没有此操作的权限',
  })
})

test('the time of a day, of a week and of a year is that of courses, by choice or because they were issued', async () => {
  // Each row holds the minutes chosen freely, those under an issue, and the sum. On 12 May A1001
  // has 2 under his issue.
  const rankingOf = async (createdTime: string, orgId = 'team-1-1') =>
    (await get('B1001', 'GET /ReUserLearning/rankingOfUser', { orgId, createdTime })).map(row => [
      ...[row.jobNumber, row.zxDuration, row.bxDuration, row.totalStudyDuration],
    ])
  expect(await rankingOf('2027-05-12')).toEqual([['A1001', 0, 2, 2]])
  // A1001 has two freely chosen studies of 1 minute each. The 10 minutes from the library on the
  // same day would have put him first and must not count.
  expect(await rankingOf('2027-05-13', 'district-1')).toEqual([
    ['A1002', 5, 0, 5],
    ['A1010', 3, 0, 3],
    ['A1001', 2, 0, 2],
  ])
  const week = await get('A1001', 'GET /ReUserLearning/queryFromWeek', { orgId: 'team-1-1' })
  // This endpoint answers seconds where the ranking answers minutes. A1001 has 2 + 1 + 1 minutes,
  // so 240; his 5 minutes of 30 April lie outside the week. People without any study are listed
  // with 0.
  expect(week.slice(0, 3).map(({ name, studyDuration }) => [name, studyDuration])).toEqual([
    ['邓金山', 300],
    ['梁宏伟', 240],
    [expect.any(String), 0],
  ])
  // What the library has is issued, too, but is no course. The year before has its own.
  issue('C1001', [甲], ['A1001'], '2026-05-10', '2026-05-20')
  const items = [{ id: 'library-docLearning-1', kind: 'docLearning' as const }]
  issueLearning({ items, userIds: ['user-A1001'], endTime: '', title: '文件' }, findUser('user-C1001')!)
  const year = await get('A1001', 'POST /ReDistributionResource/countIssuedByYear', { orgId: 'team-1-1' })
  // 30 April gives April its one freely chosen course. In May 乙 counts once though A1001 studied
  // it twice, and 丙 of A1002 is the second. The signature of 12 May is the one learned course.
  expect(year).toMatchObject({
    months: {
      '3月': { learedNum: 0, autonomicNum: 0 },
      '4月': { autonomicNum: 1 },
      '5月': { learedNum: 1, autonomicNum: 2 },
    },
    totalIssued: 7,
  })
  const [latest] = (await get('A1001', own, {})).content
  expect(latest).toMatchObject({ knowledgeBaseId: 乙, totalStudyDuration: 2, endTime: '' })
  // By now 甲 has been issued to A1001 twice. The row shows the end of the issue under which he
  // studied, not that of the year before.
  const [issued] = (await get('A1001', own, { isAutonomic: 0 })).content
  expect(issued).toMatchObject({ totalStudyDuration: 2, endTime: '2027-06-30 23:59:59' })
})

test('a day tells what was still to be learned, what was missed on it, and what somebody chose himself', async () => {
  const dayOf = async (assessDate: string) =>
    (await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: 'user-A1001', assessDate }))
      .learningDistribution
  // On 10 May two courses were open: 甲, issued that day, and 乙, issued on the 6th. The package
  // came a day later and does not count yet.
  expect(await dayOf('2027-05-10')).toMatchObject({
    totalLearnNum: 2,
    toLearnNum: 2,
    exceptionFlag: 0,
    learnMyselfNum: 0,
  })
  // The totals count courses, so 甲, 乙 and the two of the package make 4, while the list has one
  // row per title. 乙 ends on this day without having been learned, which raises exceptionFlag.
  expect(await dayOf('2027-05-12')).toMatchObject({
    ...{ totalLearnNum: 4, alreadyLearnNum: 1, toLearnNum: 3, exceptionFlag: 1, learnMyselfNum: 0 },
    learningList: expect.arrayContaining([
      { title: '一组', endTime: '2027-05-20 23:59:59', fileNum: 2, alreadyLearnNum: 0, toLearnNum: 2 },
      { title: '甲课', endTime: '2027-06-30 23:59:59', fileNum: 1, alreadyLearnNum: 1, toLearnNum: 0 },
    ]),
  })
  expect(await dayOf('2027-05-13')).toMatchObject({ totalLearnNum: 3, exceptionFlag: 0, learnMyselfNum: 2 })
})

test('whoever gets something to learn is told what and until when, and nobody else', async () => {
  const newsOf = async (who: string) =>
    (await get(who, 'GET /StationMessage/pageQuery', { type: 2, size: 100 })).content.map(({ context }) => context)
  // Taken before the issue, so that the issuer's messages can be compared as a whole afterwards:
  // he must not be told about his own order.
  const before = await newsOf('C1001')
  const distributionUsers = [{ userId: 'user-A1003' }]
  const order = { knowledgeBaseId: 甲, endTime: '2027-06-01', minDuration: 90, distributionUsers }
  await get('C1001', 'POST /LearningDistribution/add', order)
  expect((await newsOf('A1003'))[0]).toBe(
    '您有新的必学内容《甲课》，请在2027-06-01前完成，可从待办的“业务待办”进入学习。',
  )
  expect(await newsOf('C1001')).toEqual(before)

  // His time begins when he reads how long he has to wait.
  const [{ id } = { id: '' }] = await get('A1003', 'GET /LearningDistribution/forMeList')
  const signature = { distributionId: id, type: 0, knowledgeBaseId: 甲, signatureUrl: '/files/demo-signature-1.png' }
  const sign = async () => (await call('A1003', 'POST /ReUserLearning/addSignature', signature)).msg
  expect(await sign()).toBe('请先打开课程学习')
  // Reading the issue starts the time just as opening the course does. The clock stands still, so
  // the full 90 seconds are still missing.
  await get('A1003', 'GET /LearningDistribution/findById', { id })
  expect(await sign()).toBe('未达到最短学习时长，请再学习90秒')
})

test('whoever changes teams is named with the one in which he was when a course ended, and as its receiver', async () => {
  // Moves both learners on 13 May. The issue `over` ended the day before, so its list must go on
  // naming the old team.
  client.exec("UPDATE user SET org_id = 'team-1-2' WHERE id IN ('user-A1001', 'user-A1002')")
  const [learner] = (await get('B1001', 'GET /ReUserLearning/unLearnPage', { distributionId: over })).content
  expect(learner).toMatchObject({ name: '梁宏伟', teamName: '综采一队生产一班' })
  // The end date keeps out the issue of 甲 that an earlier test made on 13 May. Of those left, the
  // one of 10 May is newest and stands first.
  const query = { knowledgeBaseId: 甲, issuedTimeEnd: '2027-05-10' }
  const [issued] = (await get('B1001', 'GET /LearningDistribution/pageByKnowledgeBaseId', query)).content
  expect(issued!.unames).toBe('梁宏伟,邓金山')
})

test('whoever has learned one course of a package is amid it', async () => {
  // Signs one of the two courses. The stored state of the learner is left alone, so the answers
  // below have to follow from the signature.
  db.insert(learningSignatures)
    .values({ distributionId: first, userId: 'user-A1010', partId: 丙, signatureUrl: '', createdTime: learnedTime })
    .run()
  const rows = async (query = {}) =>
    (await get('A1010', forMe, { ...me, ...query })).content.map(row => [row.fileNum, row.curUserLearnedStatus])
  // Grouped, the package is one row and in progress; opened by its id, it shows one course learned
  // and one untouched. fileNum stays 2 in each row, as it describes the package.
  expect([await rows(), await rows({ packageId })]).toEqual([
    [[2, LearnedState.learning]],
    [
      [2, LearnedState.learned],
      [2, LearnedState.open],
    ],
  ])
})
