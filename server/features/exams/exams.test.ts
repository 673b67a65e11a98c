/*
 * Follows exam papers through the endpoints as a phone would: open the questions, hand in a sheet,
 * then read the result, the review and the leader's daily view. One server, one database and one
 * faked clock serve the whole run. Attempts stay stored, so most cases use people who have not yet
 * touched the paper in question. Tests that move the clock leave it moved unless they set it back.
 */
import { expect, test, vi } from 'vitest'
import { entriesOf } from '../../../contract/exams/questions'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-10T09:00:00+08:00') })
const { call, get } = await testServer()

const questions = 'GET /ExaminationPaperQuestions/getList'
const add = 'POST /ExaminationUserPaperQuestions/add'
const papers = 'GET /ExaminationPaper/queryUserPaperPage'
const review = 'GET /ExaminationUserPaperQuestions/findUserPaperQuestionsList'
/**
 * In the demo data the first runs from 8 to 25 March and takes one attempt, the second runs from 7
 * to 20 March and may be repeated, and the third opens at a set time, 14:00 on the 12th.
 */
const [once, again, fixed] = ['paper-machines', 'paper-safety', 'paper-rescue']

/**
 * The first key answers question 1, the next question 2, and so on, one key each. Questions beyond
 * the keys are missing from the sheet.
 */
const sheet = (paperId: string, keys: string[] = [], more = {}) => ({
  paperId,
  examList: keys.map((key, place) => ({ id: `${paperId}-${place + 1}`, myanswer: [{ key }] })),
  answerTime: 60,
  finishStatus: 1,
  repeatAnswer: 0,
  ...more,
})
const at = (time: string) => moveTo(`2027-${time}`)
const stateOf = async (who: string, id: string) =>
  (await get(who, papers, { size: 100 })).content.find(paper => paper.id === id)!

/** The paper on a day of the assessment, as the leader reads it. */
async function dayOf(who: string, id: string, assessDate: string) {
  // The daily view is searched by title, so the title is looked up first. The result is undefined
  // when the paper does not show on that day.
  const { title } = await stateOf(who, id)
  const { exam } = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: `user-${who}`, assessDate })
  return exam?.find(paper => paper.title === title)
}

test('an answered paper leaves the to-dos, and its review shows what was answered', async () => {
  await get('A1001', questions, { paperId: once })
  // At 10 points a question the two right ones give 20, the incomplete second adds 5, and the
  // fourth is unanswered, which makes 25.
  const result = await get('A1001', add, sheet(once, ['2', '1', '1']))
  // The first and the third are right, of the second two of three options are missing.
  expect(result).toMatchObject({
    ...{ score: 25, rightNumber: 2, totalNumber: 4, repeatAnswer: 0, duration: 30, fraction: 10 },
  })
  // Naming the attempt it follows does not help: this paper takes no repeat.
  const second = sheet(once, ['2'], { repeatAnswer: 1, follows: result.userPaperId })
  expect((await call('A1001', add, second)).msg).toBe('您已提交过本试卷')
  expect(await stateOf('A1001', once)).toMatchObject({ finish: 0, score: 25, userPaperId: result.userPaperId })
  const waiting = await get('A1001', 'GET /ExaminationPaper/personalExaminationPaperList')
  expect(waiting.map(({ paperId }) => paperId)).not.toContain(once)

  const answered = await get('A1001', review, { userPaperId: result.userPaperId })
  // Here 0 stands for right, 1 for wrong or incomplete and 2 for unanswered.
  expect(answered.map(({ userAnswerResult }) => userAnswerResult)).toEqual(['0', '1', '0', '2'])
  expect(answered.map(({ userAnswer }) => entriesOf(userAnswer))).toEqual([
    [{ key: '2' }],
    [{ key: '1' }],
    [{ key: '1' }],
    [],
  ])
  expect((await call('A1002', review, { userPaperId: result.userPaperId })).code).toBe(1)
})

test('a sheet that comes again is answered again, and one from another phone does not replace it', async () => {
  expect((await call('A1002', add, sheet(once, ['2']))).msg).toBe('请先打开试卷再提交')
  await get('A1002', questions, { paperId: once })
  const first = await get('A1002', add, sheet(once, ['2']))
  // The same answers with another time count as the same sheet sent twice, and get the first
  // result again.
  expect(await get('A1002', add, sheet(once, ['2'], { answerTime: 75 }))).toEqual(first)
  // Other answers are a different sheet. It is refused with the paper's title, and the score below
  // stays at the 10 of the first.
  expect(await call('A1002', add, sheet(once, ['1']))).toMatchObject({
    code: 1,
    msg: '《机电设备操作考试》已交卷，本次答案不计入成绩',
  })
  expect(await stateOf('A1002', once)).toMatchObject({ score: 10, userPaperId: first.userPaperId })
})

test('where the paper allows it the latest attempt counts, and the earlier ones are kept', async () => {
  await get('A1003', questions, { paperId: again })
  const first = await get('A1003', add, sheet(again, ['3']))
  expect(first).toMatchObject({ score: 10, repeatAnswer: 1 })
  // A repeat names the attempt it comes after.
  const second = await get('A1003', add, sheet(again, ['3', '2'], { repeatAnswer: 1, follows: first.userPaperId }))
  expect(await stateOf('A1003', again)).toMatchObject({ score: 20, userPaperId: second.userPaperId })
  expect(await get('A1003', review, { userPaperId: first.userPaperId })).toHaveLength(6)
  // A repeat on another day takes nothing from the day of the first.
  at('03-12T09:00')
  await get('A1003', add, sheet(again, ['3'], { repeatAnswer: 1, follows: second.userPaperId }))
  expect(await dayOf('A1003', again, '2027-03-10')).toMatchObject({ finish: 0 })
  expect(await dayOf('A1003', again, '2027-03-11')).toBeUndefined()
  // Sets the clock back, as the next tests expect 10 March.
  at('03-10T09:00')
})

test('the time is that of the server, and the phone tells it only of what comes later or is repeated', async () => {
  // Opens the paper at 10:00, loads it again at 10:05 and hands it in at the given minute. Handed
  // in at 10:12 it took 12 minutes, so loading it again does not restart the time.
  const timeAfter = async (who: string, minutes: number, answerTime: number) => {
    at('03-10T10:00')
    await get(who, questions, { paperId: again })
    at('03-10T10:05')
    await get(who, questions, { paperId: again })
    at(`03-10T10:${minutes}`)
    return (await get(who, add, sheet(again, [], { answerTime }))).time
  }
  expect(await timeAfter('A1005', 12, 1)).toBe('12分0秒')
  // After 50 minutes the 30 allowed have passed, and the time told by the phone is taken: 700
  // seconds are 11:40. The 9000 of the next line are cut to the full 30 minutes.
  expect(await timeAfter('A1011', 50, 700)).toBe('11分40秒')
  expect(await timeAfter('A1007', 50, 9000)).toBe('30分0秒')

  const repeated = async (answerTime: number) => {
    const { userPaperId: follows } = await stateOf('A1005', again)
    return (await get('A1005', add, sheet(again, ['1'], { answerTime, repeatAnswer: 1, follows }))).time
  }
  at('03-10T10:17')
  // Five minutes have passed since the sheet of 10:12, and a repeat cannot have taken longer than
  // that, whatever the phone tells.
  expect(await repeated(9000)).toBe('5分0秒')
  at('03-10T11:55')
  expect(await repeated(90)).toBe('1分30秒')
})

test('without leave to see them, right answers do not reach the phone before the sheet is in', async () => {
  const solved = await get('A1008', questions, { paperId: again })
  expect(solved.every(({ rightanswer, answeranalysis }) => rightanswer && answeranalysis)).toBe(true)
  const unsolved = await get('A1008', questions, { paperId: once })
  // The fourth question has a blank to fill in. Its entry stays, so that the phone can show the
  // blank, but without the text; the next check looks for that text in the whole reply.
  expect(unsolved.map(({ rightanswer }) => rightanswer)).toEqual([
    undefined,
    undefined,
    undefined,
    '[{"key":"1","value":""}]',
  ])
  expect(JSON.stringify(unsolved)).not.toContain('定人')
  expect(unsolved.map(({ answeranalysis }) => answeranalysis)).toEqual(['', '', '', ''])
})

test('a paper can be begun on its days only, and handed in later by those who have begun', async () => {
  at('03-11T23:59')
  expect((await call('A1009', questions, { paperId: fixed })).msg).toBe('定点考试未开始！')
  expect((await call('A1009', add, sheet(fixed))).msg).toBe('定点考试未开始！')
  at('03-12T14:00')
  expect(await get('A1009', questions, { paperId: fixed })).toHaveLength(5)

  // Ten minutes before the paper closes for good. Having begun now is what lets A1009 go on after
  // midnight.
  at('03-25T23:50')
  await get('A1009', questions, { paperId: once })
  at('03-26T00:10')
  // His time runs on when the page is loaded again.
  expect(await get('A1009', questions, { paperId: once })).toHaveLength(4)
  at('03-26T00:30')
  // A1008 did open this paper, but on 10 March, and that time has long run out. A1011 has not
  // opened it at all.
  expect((await call('A1008', questions, { paperId: once })).msg).toBe('考试已过期，请选择其他考试！')
  expect((await call('A1011', add, sheet(once, ['2']))).msg).toBe('考试已过期，请选择其他考试！')
  expect(await get('A1009', add, sheet(once, ['2'], { finishStatus: 0 }))).toMatchObject({ score: 10 })
  // Handed in on the 26th, the sheet still counts for the 25th, the last day of the paper.
  expect(await dayOf('A1009', once, '2027-03-25')).toMatchObject({ finish: 0, exceptionFlag: 0 })
})

test('on the last day a sheet that was begun in time counts, also of a repeat, and no other', async () => {
  at('03-20T23:50')
  for (const who of ['A1010', 'A1013']) await get(who, questions, { paperId: again })
  const { userPaperId } = await get('A1010', add, sheet(again))
  // After handing in, the paper opens again just as a repeat, with the attempt it follows.
  expect((await call('A1010', questions, { paperId: again })).msg).toBe('您已提交过本试卷')
  const repeat = { repeatAnswer: 1, follows: userPaperId }
  await get('A1010', questions, { paperId: again, ...repeat })
  at('03-21T00:05')
  // His time runs on when the page is loaded again.
  expect(await get('A1010', questions, { paperId: again, ...repeat })).toHaveLength(6)
  const second = await get('A1010', add, sheet(again, ['3', '2'], repeat))
  // The paper has closed by now, so the result offers no further repeat, and the next sheet is
  // refused as too late.
  expect(second).toMatchObject({ score: 20, repeatAnswer: 0 })
  expect(await call('A1010', add, sheet(again, ['3'], { ...repeat, follows: second.userPaperId }))).toMatchObject({
    code: 1,
    msg: '考试已过期，请选择其他考试！',
  })
  at('03-21T08:00')
  expect(await get('A1013', add, sheet(again, ['3', '2'], { answerTime: 700 }))).toMatchObject({
    score: 20,
    time: '11分40秒',
    repeatAnswer: 0,
  })
  // Begun at 23:50 and worked on for 11:40, the sheet is dated 00:01:40, not 08:00 when it
  // arrived.
  expect(await stateOf('A1013', again)).toMatchObject({ finishTime: '2027-03-21 00:01:40' })
})

// C1001 has handed in nothing in the tests above, so the lists show the demo data as it was laid
// out, the newest paper first. In February just last month's paper was finished, on the 25th.
test.each([
  [{ queryStatus: 0 }, ['paper-week', 'paper-last']],
  [{ queryStatus: 1 }, [fixed, once, again]],
  [{ queryStatus: 2 }, ['paper-missed']],
  [{ paperTypeId: 'paper-type-1', queryStatus: '' }, [again, 'paper-week', 'paper-missed']],
  [{ publicYear: 2026 }, []],
  [{ finish: 0 }, ['paper-week', 'paper-last']],
  [{ finish: 0, finishYearMonth: '2027-02' }, ['paper-last']],
])('the papers of %o', async (query, ids) => {
  at('03-10T11:00')
  expect((await get('C1001', papers, query)).content.map(({ id }) => id)).toEqual(ids)
})

test('a paper belongs to its days: nobody has to answer it before or after, and it was missed on the last one', async () => {
  at('03-10T11:00')
  const missed = 'paper-missed'
  const days = []
  // The paper runs from 8 to 22 February. The days around it show nothing, the days within it no
  // fault, and the flag is raised on the last day alone.
  for (const day of ['02-07', '02-08', '02-21', '02-22', '02-23'])
    days.push((await dayOf('A1001', missed, `2027-${day}`))?.exceptionFlag)
  expect(days).toEqual([undefined, 0, 0, 1, undefined])

  const waits = async () =>
    (await get('A1001', 'GET /ExaminationPaper/personalExaminationPaperList')).some(({ paperId }) => paperId === missed)
  const told = []
  // Seen from 10 March these windows are past, still to come and open. They are written straight
  // into the table, and an empty message means that the questions were handed out.
  for (const month of ['02', '04', '03']) {
    client.exec(`UPDATE exam_paper SET validity_time_start = '2027-${month}-01 00:00:00',
      validity_time_end = '2027-${month}-28 23:59:59' WHERE id = '${missed}'`)
    told.push([await waits(), (await call('A1001', questions, { paperId: missed })).msg])
  }
  expect(told).toEqual([
    [false, '考试已过期，请选择其他考试！'],
    [false, '考试未开始！'],
    [true, ''],
  ])
})
