// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import {
  afresh,
  answerWith,
  late,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  write,
} from '../../../tests/wholeApp'
import { seen } from '../../components/testing'
import { relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { soon } from '../../testing'

const exam = '/pagesD/qualityImprovement/group/exam'
const list = '/ExaminationPaperQuestions/getList'
/**
 * Options and answers travel as JSON text with the keys a, b and c, so this helper is good for up
 * to three values.
 */
const entries = (...values: string[]) => JSON.stringify(values.map((value, place) => ({ key: 'abc'[place], value })))

beforeAll(() => {
  startWholeApp()
  const question = record(list, { answeranalysis: '因为', fraction: 5 })
  // The recorded question supplies the remaining fields, and the title doubles as the id, which
  // makes the sent answers easy to read.
  const ofType = (type: number, title: string, questionoption: string, rightanswer: string) => ({
    ...{ ...question, id: title, type, title, questionoption, rightanswer },
  })
  // One question each for the three ways to answer: one option, several options and text to fill
  // in.
  answerWith(list, [
    ofType(0, '单选题目', entries('甲', '乙'), entries('甲')),
    ofType(1, '多选题目', entries('甲', '乙', '丙'), entries('甲', '乙')),
    ofType(3, '填空题目', entries('甲', '乙'), entries('甲', '乙')),
  ])
  // 600 seconds fit the duration of 10 minutes in begin. The startedTime has to come back
  // unchanged when the exam is handed in.
  record('/ExaminationPaper/begin', { secondsLeft: 600, startedTime: '2026-01-02 08:00:00', follows: '' })
})
// The outbox lies in storage and would carry answers from one test into the next.
beforeEach(() => {
  storage.remove('outbox')
  afresh()
})

const begin = () => open(`${exam}/examing`, { paperId: 'paper', duration: 10, mode: '0', createType: '1' })
/**
 * Reads the state of each question from the labels on the answer card. The card may stand in the
 * page or directly under the body, so both are searched, covered pages are left out, and the set
 * removes what is found twice or reads the same.
 */
const states = async () => {
  await tap('答题卡')
  const found = [...document.querySelectorAll('.page:not(.covered) .numbers button, body > * .numbers button')]
  return [...new Set(found.map(button => button.getAttribute('aria-label')))]
}

test('an exam is answered, changed, put aside, taken up again and handed in as it stands then', async () => {
  await begin()
  // With a single choice the second tap replaces the first, so B alone stays marked.
  await tap('A. 甲', 'B. 乙')
  expect(seen()).toContain('单选题目 A. 甲 ✓ B. 乙')
  await tap('查看解析')
  expect(seen()).toContain('正确答案：A')
  await tap('下一题')
  // The explanation was opened for the first question and must not be open for the next one.
  expect(seen()).not.toContain('正确答案')
  // B is tapped twice and so is off again, which leaves A and C.
  await tap('A. 甲', 'B. 乙', 'C. 丙', 'B. 乙')
  expect(seen()).toContain('多选题目 ✓ A. 甲 B. 乙 ✓ C. 丙')
  await tap('下一题')
  await write({ '1.': '一', '2.': '二' })

  // The exam is left without being handed in. Starting it again has to bring back the answers of
  // all three questions.
  relaunch('/start')
  await begin()
  expect(seen()).toContain('单选题目 A. 甲 ✓ B. 乙')
  expect(await states()).toEqual(['第1题，已答', '第2题，已答', '第3题，已答'])
  await tap('第2题')
  expect(seen()).toContain('多选题目 ✓ A. 甲 B. 乙 ✓ C. 丙')
  await tap('下一题')
  expect(seen()).toMatch(/一.*二/)

  // What was sent before is forgotten, so that the comparison below sees nothing but the handing
  // in.
  afresh()
  // The reply has to be ready before the tap; its userPaperId is what the review is opened with
  // further down.
  Object.assign(reply, { data: { score: 80, userPaperId: 'mine' } })
  await tap('提交', '是的')
  await soon(() => expect(stack.at(-1)!.page.path).toBe(`${exam}/result`))
  // Chosen options are sent by key, while texts are sent with key and value. The answers are those
  // from before the break, and A on the screen is the key a.
  expect(sent).toMatchObject([
    {
      name: 'POST /ExaminationUserPaperQuestions/add',
      body: {
        ...{ paperId: 'paper', finishStatus: 1, repeatAnswer: 0, startedTime: '2026-01-02 08:00:00' },
        examList: [
          { id: '单选题目', myanswer: [{ key: 'b' }] },
          { id: '多选题目', myanswer: [{ key: 'a' }, { key: 'c' }] },
          {
            id: '填空题目',
            myanswer: [
              { key: 'a', value: '一' },
              { key: 'b', value: '二' },
            ],
          },
        ],
      },
    },
  ])
  await tap('查看解析')
  expect(stack.at(-1)).toMatchObject({ page: { path: `${exam}/answer` }, query: { userPaperId: 'mine' } })
  // The tests share one running app, so each leaves it at the start page.
  relaunch('/start')
})

test('whoever wants to leave is asked to hand in first, and may answer again with the time that he has then', async () => {
  await begin()
  await tap('A. 甲')
  afresh()
  // With repeatAnswer set to 1 the result page offers another try.
  Object.assign(reply, { data: { score: 80, userPaperId: 'mine', repeatAnswer: 1, duration: 5 } })
  // Cancelling has to keep the exam open and send nothing.
  await tap('返回', '取消')
  expect([sent, stack.at(-1)!.page.path]).toEqual([[], `${exam}/examing`])
  await tap('返回', '提交试卷')
  await soon(() => expect(stack.at(-1)!.page.path).toBe(`${exam}/result`))
  record('/ExaminationPaper/begin', { secondsLeft: 300 })
  // The request for the new try fails at first. No clock may run then and nothing may wait in the
  // outbox, because the second try has not begun.
  late.add('/ExaminationPaper/begin')
  await tap('重新答题')
  await soon(() => expect(seen()).toContain('网络异常'))
  expect([seen().includes('剩余时间'), storage.get('outbox') || []]).toEqual([false, []])
  late.clear()

  relaunch('/start')
  await begin()
  // The answer card leads to the third and last question, where the exam is handed in with two
  // questions left open.
  await tap('A. 甲', '答题卡', '第3题', '提交', '是的')
  await soon(() => expect(stack.at(-1)!.page.path).toBe(`${exam}/result`))
  await tap('重新答题')
  // Whoever does nothing more keeps his answers when the time runs out.
  expect(storage.get('outbox')).toMatchObject([
    { body: { repeatAnswer: 1, examList: [{ myanswer: [{ key: 'a' }] }, {}, {}] } },
  ])
  // The new try starts from the earlier answers, so A is still marked on the first question.
  await tap('答题卡', '第1题')
  // The clock starts at 300 seconds and may have ticked already, so 05:00 and anything in the
  // fourth minute will do.
  await soon(() => expect(seen()).toMatch(/剩余时间 0(5:00|4:\d\d).*✓ A. 甲/))
  // The new try names the paper that it follows, and the flag arrives as text.
  expect(questions['/ExaminationPaper/begin']).toEqual({ paperId: 'paper', repeatAnswer: '1', follows: 'mine' })
  await tap('B. 乙', '答题卡', '第3题', '提交', '是的')
  // Three papers have been handed in since the last afresh: on leaving, after the second start and
  // after the new try. The last has b in place of a.
  await soon(() => expect(sent).toHaveLength(3))
  expect(sent[2]!.body).toMatchObject({ repeatAnswer: 1, examList: [{ myanswer: [{ key: 'b' }] }, {}, {}] })
  relaunch('/start')
})

// Results come as text codes: here '1' reads as 要点不全 and '0' as 回答正确.
test('the review shows what was answered to each question, and what is right', async () => {
  const path = '/ExaminationUserPaperQuestions/findUserPaperQuestionsList'
  const question = record(path, { answeranalysis: '因为', fraction: 5 })
  const options = { questionoption: entries('甲', '乙'), rightanswer: entries('甲', '乙') }
  // The two types differ in how the solution is headed: type 3 shows 正确答案, type 4 shows 采分点 for
  // the same rightanswer.
  answerWith(path, [
    { ...question, ...options, type: 3, title: '填空题目', userAnswer: entries('一', '二'), userAnswerResult: '1' },
    { ...question, ...options, type: 4, title: '简答题目', userAnswer: entries('答'), userAnswerResult: '0' },
  ])
  await open(`${exam}/answer`, { userPaperId: 'mine' })
  // The pattern also checks the sequence on the page: the title, the user's texts by number, the
  // solution and then the explanation.
  expect(seen()).toMatch(/填空题目.*1\. 一 2\. 二.*正确答案：甲,乙.*因为/)
  expect(seen()).toContain('要点不全')
  await tap('下一题')
  expect(seen()).toMatch(/回答正确.*简答题目 答.*采分点：甲,乙/)
  // In the review the labels of the answer card tell the result of each question, where during the
  // exam they tell whether it was answered.
  expect(await states()).toEqual(['第1题，要点不全', '第2题，回答正确'])
  relaunch('/start')
})
