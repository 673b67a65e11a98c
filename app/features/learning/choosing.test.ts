// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi, type MockInstance } from 'vitest'
import {
  afresh,
  answerWith,
  nameTexts,
  open,
  questions,
  record,
  sent,
  startWholeApp,
  tap,
  type Fields,
} from '../../../tests/wholeApp'
import { search } from '../../../tests/visits'
import { seen } from '../../components/testing'
import { back, relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { soon, top } from '../../testing'

const study = '/pagesD/qualityImprovement'

// The course is laid down once with type 1, which makes it a series, and the chapter test below
// relies on that.
beforeAll(() => {
  nameTexts()
  startWholeApp()
  record('/KnowledgeBase/findByIdWithIsSign', { id: 'course', source: 0, type: 1, isSignature: false })
})
beforeEach(() => {
  relaunch('/start')
  afresh()
})
/**
 * Held outside the test, so the clock is put back even when an expectation fails halfway. It stays
 * undefined until the chapter test sets it, hence the `?.`.
 */
let clock: MockInstance | undefined
afterEach(() => clock?.mockRestore())

/** Two records of a kind, the second of which is chosen, and what is asked with it then. */
test.each<[page: string, path: string, taps: string[], asks: string, filter: Fields]>([
  [`${study}/person/index`, '/KnowledgeBaseType/findListWithNonEmptyFile', ['机电'], '/KnowledgeBase/page', {}],
  ['/pagesC/vpagesD/collection/myCollection', '/KnowledgeBaseType/list', ['机电'], '/KnowledgeCollect/page', {}],
  [`${study}/group/exam/index`, '/ExaminationPaperType/list', ['机电'], '/ExaminationPaper/queryUserPaperPage', {}],
  [
    `${study}/group/exam/index`,
    '/ExaminationPaperType/list',
    ['机电', '已过期'],
    '/ExaminationPaper/queryUserPaperPage',
    { queryStatus: '2' },
  ],
  [`${study}/person/exam/index`, '/ExaminationPaperType/list', ['机电'], '/ExaminationPaper/queryUserPaperPage', {}],
  ['/pagesC/vpage/study/index', '/DocCategory/query', ['文件学习', '安全', '机电'], '/DocLearning/pageQuery', {}],
  ['/pagesB/vpageC/expertise/videoList', '/DocCategory/query', ['全部', '机电'], '/Expertise/pageQuery', {}],
  [`${study}/person/courseManagementDetails`, '/SubKnowledgeBase/list', ['2 机电'], '/ReUserLearning/learnedPage', {}],
  ['/pagesC/vpagesC/expertise/subVideoDetail', '/SubExpertise/query', ['2. 机电'], '/SubExpertise/findById', {}],
  ['/pagesC/vpagesC/expertise/subVideoDetail', '/SubExpertise/query', ['2. 机电'], '/Comment/query', {}],
])('on %s the second of what %s brings is chosen with %j: %s', async (page, path, taps, asks, filter) => {
  // The recorded row serves as a template, so whatever else a page reads from it stays filled in.
  // The text goes under both `name` and `label`, which lets one pair of records serve every path
  // in the table.
  const row = record(path)
  const named = (id: string, name: string) => ({ ...row, id, name, label: name })
  // Must stand before the page opens. Since 机电 comes second, a page that merely sent its first
  // entry would not pass.
  answerWith(path, [named('first', '安全'), named('second', '机电')])
  await open(page, { id: 'the id' })
  await tap(...taps)
  // Only the values are searched, because the table does not say under which key a page sends the
  // chosen id.
  await soon(() => expect(Object.values(questions[asks]!)).toContain('second'))
  expect(questions[asks]).toMatchObject(filter)
  // Puts the single record back, as several rows of the table share a path.
  answerWith(path, [row])
})

test('each chapter of a series has to be learned for its time, and shows who has signed for it', async () => {
  record('/User/findById', { signatureUrl: '/files/me.png' })
  record('/LearningDistribution/findById', { minDuration: 90 })
  const chapter = { ...record('/SubKnowledgeBase/list'), source: 0, isSignature: false, signatureUrl: '' }
  answerWith('/SubKnowledgeBase/list', [
    { ...chapter, id: 'first', name: '首章' },
    { ...chapter, id: 'second', name: '末章' },
  ])
  await open(`${study}/person/videoDetail`, { id: 'course', distributionId: 'issue' })
  expect(seen()).toContain('学习签到倒计时')
  // The real function is kept before the spy replaces it; calling `Date.now()` inside the mock
  // would call the mock again without end. The shift of 90,000 ms equals the `minDuration` of 90
  // seconds, so the countdown is over at once.
  const now = Date.now
  clock = vi.spyOn(Date, 'now').mockImplementation(() => now() + 90_000)
  await tap('学习签到', '确定')
  await soon(() => expect(seen()).toContain('查看签名 ✗ 已学习'))
  expect(questions['/KnowledgeBase/page']).toMatchObject({ neId: 'course' })
  await tap('全部', '第02集 末章')
  await soon(() => expect(seen()).not.toContain('共2集'))
  // The clock is still 90 seconds ahead here, so this countdown can only be running if the time is
  // measured from the opening of the chapter and not from that of the course.
  expect(seen()).toContain('学习签到倒计时')
  expect(seen()).not.toContain('查看签名')
  await tap('1 首章')
  expect(seen()).toContain('查看签名 ✗ 已学习')
  // The signature carries the id of the chapter, not 'course', and going to the second chapter and
  // back sends nothing more.
  expect(sent.map(({ body }) => (body as Fields).knowledgeBaseId)).toEqual(['first'])
})

test('the people who are to learn a course stay chosen, and are taken back by the way back', async () => {
  const person = { ...record('/User/findAllByOrgId'), orgId: 'own team', orgNames: '一队', orgShortNames: '一队' }
  answerWith(
    '/User/findAllByOrgId',
    ['甲', '乙', '丙'].map(name => ({ ...person, id: name, name, jobNumber: name, orgName: '早班' })),
  )
  await open(`${study}/person/Issued`, { id: 'course' })
  // The team brings in all three, then 丙 is taken out again: 3 - 1 = 2. The way back has to keep
  // that choice without 确认.
  await tap('学习人员', '选择早班', '丙-', '返回')
  await soon(() => expect(seen()).toContain('甲等2人'))
  await tap('学习人员')
  await soon(() => expect(top().textContent).toContain('确认（2）'))
  // Starts from 甲 and 乙, so tapping 甲 removes him and leaves 乙 alone.
  await tap('展开早班', '甲-', '确认（1）')
  await soon(() => expect(seen()).toContain('学习人员 乙'))
})

test('what was searched before can be forgotten', async () => {
  storage.set('searchHistoryList', ['顶板', '瓦斯'])
  await open('/pagesC/vpagesC/search')
  expect(seen()).toContain('顶板 瓦斯')
  await tap('清空最近搜索')
  expect(seen()).not.toContain('顶板')
  expect(storage.get('searchHistoryList')).toBeFalsy()
  expect(stack.at(-1)!.page.path).toBe('/pagesC/vpagesC/search')
})

test('a deadline can be taken back', async () => {
  await open('/pagesC/vpagesC/deliveryPerson', { id: 'item', type: '4' })
  await tap('选择时间', '确定')
  // 非必选 stands there only while no deadline is set, so its absence proves that the date was taken
  // before it is cleared.
  expect(seen()).not.toContain('非必选')
  await tap('清除日期')
  expect(seen()).toContain('非必选')
})

test('what the library was searched for holds until another page is opened', async () => {
  await open('/pagesC/vpage/study/index')
  await tap('请输入搜索内容')
  await soon(() => expect(top().textContent).toContain('最近搜索'))
  await search('顶板')
  await soon(() => expect(questions['/SkillDisclose/pageQuery']).toMatchObject({ blurry: '顶板' }))
  expect(storage.get('searchHistoryList')).toEqual(['顶板'])
  // Any other page would do here; what counts is that the library is covered and then returned to.
  await open(`${study}/person/search`)
  back()
  await soon(() => expect(questions['/SkillDisclose/pageQuery']).not.toHaveProperty('blurry'))
  expect(seen()).toContain('请输入搜索内容')
})

test('whoever comes back to a package begins with what he has not learned', async () => {
  // Status 1 means learned, so this record belongs under neither of the two tabs that are checked.
  // The tick in front of a label marks the chosen tab.
  record('/LearningDistribution/forMePage', { curUserLearnedStatus: 1 })
  await open(`${study}/person/packageList`, { packageId: 'package' })
  await tap('学习中')
  expect(seen()).toContain('✓ 学习中')
  await open(`${study}/person/search`)
  back()
  await soon(() => expect(seen()).toContain('✓ 未学习'))
})
