// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { look, play, type Form, type State } from '../../../tests/forms'
import {
  afresh,
  answerWith,
  asked,
  buttonsIn,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  taken,
  tap,
  told,
  WORDS,
  write,
} from '../../../tests/wholeApp'
import { search } from '../../../tests/visits'
import { dayFromNow, today } from '../../core/dates'
import { back, relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { settled, soon, top } from '../../testing'

const study = '/pagesD/qualityImprovement/person'

// Everything recorded here holds for the whole file unless a test records the same path anew, so a
// test that changes a value such as `minDuration` affects those after it.
beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me', orgName: '一班' })
  record('/User/findById', { signatureUrl: '/files/me.png' })
  record('/KnowledgeBase/findById', { id: 'course', fileType: 0 })
  // One person is the template for both lists of people, because some pages ask
  // /User/findAllByOrgId and others /User/query. The job number is left empty, which is why a row
  // is tapped as 'li-', with nothing behind the hyphen.
  const person = record('/User/findAllByOrgId', {
    orgNames: '一队',
    orgShortNames: '一队-一班',
    orgId: 'own team',
    orgName: '一班',
  })
  answerWith(
    '/User/findAllByOrgId',
    ['li', 'wang'].map(id => ({ ...person, id, name: id, jobNumber: '' })),
  )
  answerWith(
    '/User/query',
    ['li', 'wang'].map(id => ({ ...person, id, name: id, jobNumber: '' })),
  )
  record('/Exam/findById', { id: 'question', title: '题目', type: 1, createdBy: 'li' })
  // Not signed yet and without a picture, so that the player still offers to sign. Together with a
  // `minDuration` of one second the button appears almost at once.
  const part = { source: 0, fileType: 0, type: 0, isSignature: false, signatureUrl: '' }
  record('/KnowledgeBase/findByIdWithIsSign', { ...part, id: 'course' })
  record('/LearningDistribution/findById', { minDuration: 1 })
})

// Each entry names what is typed and tapped before sending, and the body that has to come of it.
// In the first, the typed '90' must arrive as the number 90, and a date that is confirmed without
// being moved means tomorrow. In the second, type 0 goes with a course that is signed for as a
// whole; a chapter of a series is sent with type 1, as a later test shows.
test.each<Form>([
  {
    page: `${study}/Issued`,
    query: { id: 'course' },
    texts: { '学习最短时长(s)': '90' },
    taps: ['学习人员', '展开一班', 'li-', '确认（1）', '学习截止时间', '确定'],
    send: ['下发'],
    sends: 'POST /LearningDistribution/add',
    record: {
      knowledgeBaseId: 'course',
      endTime: dayFromNow(1),
      minDuration: 90,
      distributionUsers: [{ userId: 'li' }],
    },
  },
  {
    page: `${study}/videoDetail`,
    query: { id: 'course', distributionId: 'issue' },
    send: ['学习签到', '确定'],
    sends: 'POST /ReUserLearning/addSignature',
    record: { distributionId: 'issue', type: 0, knowledgeBaseId: 'course', signatureUrl: '/files/me.png' },
    lingers: true,
  },
  {
    page: '/pagesC/vpagesA/perDay/correction',
    query: { id: 'question' },
    taps: ['答案不准确'],
    send: ['确定'],
    sends: 'POST /ExamWrong/add',
    record: {
      ...{
        examId: 'question',
        examTitle: '题目',
        examType: 1,
        examCreatedBy: 'li',
        orgId: 'own team',
        orgName: '一班',
      },
      ...{ wrongType: 3, wrongContent: WORDS, status: 0 },
    },
    lingers: true,
  },
  {
    page: '/pagesC/vpagesC/skillDisclose/detail',
    query: { id: 'item' },
    texts: { 评论: '好' },
    send: ['发布'],
    sends: 'POST /Comment/add',
    record: { sourceId: 'item', sourceType: '0', body: '好' },
    lingers: true,
  },
])('a form sends all that was filled in, also after a refusal, and leads on: $sends', play)

// Differs from the team leader's form above in two values: the confirmed date is today instead of
// tomorrow, and the duration is 60 when nothing is typed.
test('members may give a course for today', () =>
  play({
    page: '/pagesD/qualityImprovement/foreman/Issued',
    query: { id: 'course' },
    taps: ['学习人员', '全选', '确认（2）', '学习截止时间', '确定'],
    send: ['下发'],
    sends: 'POST /LearningDistribution/add',
    record: {
      ...{ knowledgeBaseId: 'course', endTime: today(), minDuration: 60 },
      distributionUsers: [{ userId: 'li' }, { userId: 'wang' }],
    },
  }))

test.each([
  ['4', 'expertiseList', '/pagesC/vpagesC'],
  ['2', 'accidentCasesList', '/pagesB/vpageC'],
])(
  'an item of kind %s is issued as what it is, and the page closes whatever becomes of it',
  async (type, list, tree) => {
    // Both codes have to end on the same page with the same single request. Each round opens the
    // page anew, since the round before has closed it.
    for (const code of [1, 0]) {
      await open(`${tree}/deliveryPerson`, { id: 'item', type })
      // Called after opening, so that only what the taps send is compared, and before `reply` is
      // set for this round.
      afresh()
      Object.assign(reply, { code, msg: '' })
      // The two trees label the date field differently. The first 确定 confirms the date, the second
      // sends the form.
      await tap('li', tree.includes('pagesC') ? '选择时间' : '学习截止时间', '确定', '确定')
      // The whole list is compared, so a second request would fail. The item goes out with the id
      // '1' although the page was opened with 'item', so the query is not simply passed on.
      expect(taken()).toEqual([
        {
          name: 'POST /LearningDistribution/add',
          body: {
            reDistributionUserList: [{ userId: 'li' }],
            [list]: [{ id: '1' }],
            learningDistribution: { title: expect.stringContaining(today()), endTime: dayFromNow(1) },
          },
        },
      ])
      expect(stack.at(-1)!.page.path).toBe('/start')
    }
  },
)

test('nobody signs for a course before its time is over', async () => {
  record('/LearningDistribution/findById', { minDuration: 90 })
  await open(`${study}/videoDetail`, { id: 'course', distributionId: 'issue' })
  expect(top().textContent).toContain('学习签到倒计时')
  // 90 seconds are 1 minute 30. The pattern also accepts 29 down to 00, which leaves a slow run
  // half a minute before it fails.
  expect(top().textContent).toMatch(/01分(30|[012]\d)秒/)
  expect(buttonsIn()).not.toContain('学习签到')
})

test.each([
  [`${study}/videoDetail`, { knowledgeBaseId: 'item', subKnowledgeBaseId: '' }],
  [
    '/pagesC/vpagesD/myStudy/issuedForMe/skillDisclose/detail',
    { fileId: 'item', resourceType: 1, distributionResourceId: 'row' },
  ],
])('the time that is spent on %s counts once it closes', async (page, about) => {
  // `afresh()` stands between opening and closing, so the one request that is counted can only
  // come from leaving the page. For the course the chapter id is expected to be empty, as no
  // chapter was chosen.
  await open(page, { id: 'item', distributionId: 'issue', distributionResourceId: 'row' })
  afresh()
  back()
  await soon(() => expect(sent).toHaveLength(1))
  expect(sent[0]).toMatchObject({ name: 'POST /ReUserLearning/add', body: { distributionId: 'issue', ...about } })
})

/**
 * Finish 1 is a paper still to be written, 0 one that is done. The validity ends today at
 * midnight, a moment that has already passed, and yet the paper can be begun: the last day counts
 * as a whole.
 */
const paper = { finish: 1, validityTimeEnd: `${today()} 00:00:00`, fixedTimeStart: null, title: '安全考试' }
const papers = '/ExaminationPaper/queryUserPaperPage'

// The second and third rows differ only in the tree: a fixed start tomorrow holds a paper back in
// `group` but not in `person`. The fourth keeps a button on the expired paper, which answers with
// a message instead of opening it.
test.each([
  ['group', { ...paper }, '开始答题', 'group/exam/examing'],
  ['group', { ...paper, fixedTimeStart: `${dayFromNow(1)} 08:00:00` }, '开始答题', '定点考试未开始！'],
  ['person', { ...paper, fixedTimeStart: `${dayFromNow(1)} 08:00:00` }, '开始答题', 'person/exam/examing'],
  ['group', { ...paper, validityTimeEnd: '2024-05-06 00:00:00' }, '已过期', '考试已过期，请选择其他考试！'],
  ['group', { ...paper, finish: 0 }, '查看解析', 'group/exam/answer'],
])('in %s a paper such as %j can be dealt with: %s leads to %s', async (tree, changes, button, result) => {
  record(papers, changes)
  const page = `/pagesD/qualityImprovement/${tree}/exam/index`
  await open(page)
  await soon(() => expect(top().textContent).toContain('安全考试'))
  await soon(() => {
    // Looks only at buttons inside an article and compares the whole text, because 已过期 is also the
    // name of a filter on the `group` page.
    const found = [...top().querySelectorAll<HTMLElement>('article button')].find(
      one => one.textContent!.trim() === button,
    )
    // While the paper has no such button, this throws inside `soon`.
    found!.click()
  })
  await settled()
  const { path } = stack.at(-1)!.page
  // A refusal leaves the user on the list, so there the message is compared; otherwise it is the
  // path of the page that was opened.
  expect(path === page ? told() : path).toContain(result)
  relaunch('/start')
})

test('what was issued to somebody stands under how far he is with it', async () => {
  const row = record('/LearningDistribution/forMePage')
  // The codes do not follow the order of the tabs: 0 is not learned, 2 is learning and 1 is
  // learned. Two, one and three records give each tab a count of its own, so mixed-up states would
  // show.
  const rows = [0, 0, 2, 1, 1, 1].map((state, place) => ({ ...row, id: `${place}`, curUserLearnedStatus: state }))
  answerWith('/LearningDistribution/forMePage', rows)
  await open(`${study}/packageList`, { packageId: 'package' })
  const found = []
  for (const tab of ['未学习', '学习中', '已学习']) {
    await tap(tab)
    found.push(top().querySelectorAll('.cards li').length)
  }
  expect(found).toEqual([2, 1, 3])
})

/**
 * The options are a JSON text, not an array, and the answer that is sent has the same form.
 */
const daily = { id: 'question', sourceType: 0, questionOption: '[{"key":"a","value":"甲"},{"key":"b","value":"乙"}]' }

test('an answer to the question of the day says whether it is right', async () => {
  answerWith('/ExamDetail/random', [])
  // A is tapped before B, yet only B may be sent, since type 0 allows one option and the later tap
  // replaces the earlier. B equals `correctOption`, hence the expected `answer` of 1.
  record('/Exam/random', { ...daily, type: 0, correctOption: '[{"key":"b","value":"乙"}]' })
  await play({
    page: `${study}/dailyQuestion/index`,
    taps: ['A选项'],
    send: ['B选项', '提交'],
    sends: 'POST /ExamDetail/add',
    record: {
      ...{ examId: 'question', answer: 1, examOption: '[{"key":"b","value":"乙"}]', collect: 0 },
      ...{ orgId: 'own team', orgName: '一班', userId: 'me' },
    },
    lingers: true,
  })
})

// Going to the collection is what ends the question. Without a choice an ordinary question
// (sourceType 0) leaves no record, whereas a knowledge point (sourceType 1) has nothing to choose
// and is recorded with `answer` 1.
test.each([
  ['a question is left without an answer', 0, []],
  ['a knowledge point was read', 1, [expect.objectContaining({ examId: 'question', answer: 1 })]],
])('%s once the user goes on', async (_, sourceType, records) => {
  answerWith('/ExamDetail/random', [])
  record('/Exam/random', { ...daily, type: 0, correctOption: '[{"key":"b","value":"乙"}]', sourceType })
  await open(`${study}/dailyQuestion/index`)
  afresh()
  await tap('收藏夹')
  expect(sent.map(({ body }) => body)).toEqual(records)
  relaunch('/start')
})

test('on the older page a multiple choice takes two options at least', async () => {
  record('/Exam/random', { ...daily, type: 1, optionList: ['甲', '乙'].map(label => ({ label, optionValue: '' })) })
  await open('/pagesC/vpagesA/perDay/questionDay')
  afresh()
  // One option is refused and nothing is sent, but the tick on 乙 stays. Adding 甲 therefore makes
  // two, and they are joined by || in the order of tapping, not in that of the list.
  await tap('乙', '确定')
  expect([sent, told()]).toEqual([[], '请至少选择两个选项'])
  await tap('甲', '确定')
  expect(sent).toEqual([{ name: 'POST /ExamDetail/add', body: { examId: 'question', examOption: '乙||甲' } }])
})

test('who has learned a course and who has not stands in two lists', async () => {
  record('/ReUserLearning/unLearnPage', { name: '张未学' })
  record('/ReUserLearning/learnedPage', { name: '李已学' })
  await open(`${study}/courseManagementDetails`, { id: 'issue' })
  await tap('本节课未学名单')
  // The name has to stand before the second heading, which places it in the first list. Tapping
  // the first heading again folds that list, so 张未学 must be gone once the second is open.
  expect(top().textContent).toMatch(/张未学.*本节课已学名单/)
  await tap('本节课未学名单', '本节课已学名单')
  expect(top().textContent).not.toContain('张未学')
  expect(top().textContent).toContain('李已学')
})

test('whoever got an item and has not opened it stands among those who have not learned it', async () => {
  answerWith('/ReUserLearning/query', [{ userId: 'li', name: '李师傅', studyDuration: 90 }])
  // li is in both answers, wang only among those who got the item. Whoever is missing from the
  // first answer counts as not having learned, so the second tab must show wang alone, with 0min.
  // The 90 seconds of li become 90 / 60 = 1.50min.
  answerWith('/ReDistributionUser/query', [
    { userId: 'li', name: '李师傅' },
    { userId: 'wang', name: '王师傅' },
  ])
  await open('/pagesC/vpagesD/myStudy/deliveryPerson', { distributionId: 'issue', fileId: 'item' })
  const shown = () => top().querySelector('ul.card')!.textContent
  expect(shown()).toBe('李师傅1.50min')
  await tap('未学习')
  expect(shown()).toBe('王师傅0min')
})

test('a team is ticked and left out as a whole, and a new search begins with nobody', async () => {
  await open('/pagesB/vpageC/deliveryPerson', { id: 'item', type: '4' })
  const ticked = () => top().querySelectorAll('[aria-checked=true]').length
  const found = []
  // The same tap is made three times: it marks the team, clears it and marks it again. The third
  // is needed so that the search has a choice to drop; after two taps the final 0 would prove
  // nothing.
  for (const team of ['选择一班', '选择一班', '选择一班']) {
    await tap(team)
    found.push(ticked())
  }
  await search('li')
  expect([...found, ticked()]).toEqual([3, 0, 3, 0])
})

test('the average counts everybody of a unit, also who has not studied', async () => {
  record('/ReUserLearning/rankingOfUser', { totalStudyDuration: 120 })
  // The number of people is keyed by `orgId`. One person with 120 minutes in a team of four gives
  // 120 / 4 = 30; dividing by those who have studied would give 120.
  Object.assign(reply, { data: { 'own team': 4 } })
  await open(`${study}/learningDuration`)
  expect(top().textContent).toContain('平均学习时长：30分钟')
  afresh()
})

test('a paper can be answered again only where that is allowed', async () => {
  const offered = []
  for (const repeatAnswer of [1, 0]) {
    // The result travels in the query as JSON text, so the page needs no request to know whether
    // the paper may be repeated.
    await open(`${study}/exam/result`, { resultItem: JSON.stringify({ score: 80, repeatAnswer }) })
    offered.push(buttonsIn().includes('重新答题'))
  }
  expect(offered).toEqual([true, false])
})

test('the chapters of a course are read one after the other, from the chosen one to the last', async () => {
  const chapter = record('/SubKnowledgeBase/list')
  answerWith(
    '/SubKnowledgeBase/list',
    ['首章', '中章', '末章'].map(body => ({ ...chapter, id: body, source: 0, body })),
  )
  // `curIndex` counts from one, so '2' is the middle chapter.
  await open(`${study}/curriculumDetail`, { curId: 'course', type: '1', curIndex: '2' })
  expect(top().textContent).toContain('中章')
  await tap('下一章节')
  expect(top().textContent).toContain('末章')
  await tap('下一章节')
  expect(told()).toBe('已经是最后一篇了')
  // From the last chapter two steps lead to the first, and the third only brings the message while
  // the first stays open.
  await tap('上一章节', '上一章节', '上一章节')
  expect([top().textContent!.includes('首章'), told()]).toEqual([true, '已经是第一篇了'])
})

test('a series is signed for chapter by chapter', async () => {
  record('/KnowledgeBase/findByIdWithIsSign', { type: 1 })
  answerWith('/SubKnowledgeBase/list', [{ id: 'chapter', name: '一', isSignature: false, source: 0, body: '' }])
  // Set to one second again, because the countdown test above recorded 90 and the button would
  // otherwise not appear in time.
  record('/LearningDistribution/findById', { minDuration: 1 })
  await open(`${study}/videoDetail`, { id: 'course', distributionId: 'issue' })
  afresh()
  await tap('学习签到', '确定')
  expect(sent.at(-1)!.body).toMatchObject({ knowledgeBaseId: 'chapter', type: 1 })
})

test('a course that leaves the collection leaves its list', async () => {
  const row = record('/KnowledgeCollect/page')
  // The recorded row is changed in place and the inner object is spread, so that only `isCollect`
  // differs. Its 0 means collected, as the tap on 取消收藏 shows.
  Object.assign(row, {
    knowledgeBaseId: 'course',
    knowledgeBaseBo: { ...(row.knowledgeBaseBo as object), isCollect: 0 },
  })
  await open('/pagesC/vpagesD/collection/myCollection')
  afresh()
  await tap('取消收藏')
  // Asked after `afresh()`, so the list was fetched again once the course had left it.
  expect(asked).toContain('/KnowledgeCollect/page')
  expect(sent).toEqual([{ name: 'GET /KnowledgeCollect/collect', body: { knowledgeBaseId: 'course', isOn: 'false' } }])
})

test('a comment stands under the item once it is sent', async () => {
  await open('/pagesC/vpagesC/skillDisclose/detail', { id: 'item' })
  afresh()
  // An empty comment is refused before anything is sent. Only the second attempt, with text, may
  // fetch the comments anew.
  await tap('发布')
  expect([sent, told()]).toEqual([[], '请输入评论内容'])
  await write({ 评论: '好' })
  await tap('发布')
  expect(asked).toContain('/Comment/query')
})

test('the library is searched for what was searched before', async () => {
  await open('/pagesC/vpage/study/index')
  await tap('请输入搜索内容')
  await soon(() => expect(top().textContent).toContain('最近搜索'))
  await search('顶板')
  await soon(() => expect(questions['/SkillDisclose/pageQuery']).toMatchObject({ blurry: '顶板' }))
  // The search field now shows the last word in place of its hint, so that word is what is tapped
  // to search again.
  await tap('顶板')
  await soon(() => expect(top().textContent).toContain('最近搜索'))
  await search('瓦斯')
  await soon(() => expect(questions['/SkillDisclose/pageQuery']).toMatchObject({ blurry: '瓦斯' }))
  // Words are kept from the oldest to the newest.
  expect(storage.get('searchHistoryList')).toEqual(['顶板', '瓦斯'])
})

test('the questions of a paper are walked through from the first to the last', async () => {
  const question = record('/ExaminationPaperQuestions/getList', { type: 4, questionoption: '[]' })
  answerWith(
    '/ExaminationPaperQuestions/getList',
    ['首题', '末题'].map(title => ({ ...question, id: title, title })),
  )
  await open('/pagesD/qualityImprovement/group/exam/examing', { paperId: 'paper', duration: 10 })
  // Stepping back from the first question changes nothing but gives a message, while the last
  // question has no button to go further.
  await tap('上一题')
  expect([top().textContent!.includes('首题'), told()]).toEqual([true, '已经是第一道题了'])
  await tap('下一题')
  expect(top().textContent).toContain('末题')
  expect(buttonsIn()).not.toContain('下一题')
})

test('a type of papers tells how many of them wait', async () => {
  const row = record(papers, { ...paper, paperTypeId: 'safety' })
  record('/ExaminationPaperType/list', { id: 'safety', name: '安全' })
  // Three papers of one type, of which only the first waits: the second is done and the third has
  // run out. The badge must say 1, not 3.
  answerWith(papers, [row, { ...row, id: 'done', finish: 0 }, { ...row, id: 'over', validityTimeEnd: '2024-05-06' }])
  await open('/pagesD/qualityImprovement/group/exam/index')
  await soon(() => expect(top().querySelector('.van-badge')!.textContent).toBe('1'))
})

// In the first row 5 people got the course and 2 have begun, so 5 - 2 = 3 are still to start. The
// second has both a body and a file, and the body must be shown.
test.each<State>([
  [
    'a course that some have begun',
    `${study}/courseManagement`,
    '/LearningDistribution/myIssuedPage',
    { userNum: 5, userLearnedNum: 2 },
    ['目前还有3人未开始学习', '2/5'],
  ],
  [
    'a text that has a file, too',
    '/pagesC/vpagesC/docLearning/detail',
    '/DocLearning/findById',
    { source: 0, docType: 1, body: '顶板管理', filePath: '/files/old.pdf' },
    ['顶板管理'],
  ],
])('%s: what %s shows', look)

test('the name of a team shows its people, and the circle beside it marks them all', async () => {
  await open(`${study}/selectEmployee`)
  await tap('一班')
  expect(top().textContent).toMatch(/li-.*wang-.*确认（0）/)
  // The name is tapped again before the circle, so the people have to be in view after the circle
  // whatever the name did to the list. The count goes from 0 to 2, which shows that the name alone
  // chooses nobody.
  await tap('一班', '选择一班')
  expect(top().textContent).toMatch(/li-.*wang-.*确认（2）/)
})

test('a question that leaves the collection leaves its list', async () => {
  record('/ExamDetail/collectionQuery', { examId: 'question' })
  await open(`${study}/dailyQuestion/collection`)
  afresh()
  await tap('取消收藏')
  expect(asked).toContain('/ExamDetail/collectionQuery')
  // Exactly one request may go out, and the list is fetched again after it.
  expect(sent.map(({ name }) => name)).toEqual(['POST /ExamDetail/deleteByuserIdandexamId'])
})
