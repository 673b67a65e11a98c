/*
 * Plays the daily question through its endpoints: asking, answering, collecting, reporting, and
 * what a leader reads of it. The tests share one server, one database and one faked clock, which
 * they move by hand. Some read what an earlier one stored, as the collecting test does with the
 * answer A1001 gave on 10 March, so their order matters.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { db } from '../../core/database'
import { two } from '../../core/dates'
import { moveTo, testServer } from '../../testing'
import { dailyQuestions, questionReports } from './tables'

// The clock is set before the server starts, because the demo answers are dated back from the
// current day. Just Date is faked, so real timers and promises go on working.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-10T09:00:00+08:00') })
const { call, get } = await testServer()

const today = 'GET /ExamDetail/random'
const add = 'POST /ExamDetail/add'
const records = 'GET /ExamDetail/wrongTopic'

/**
 * Moves the clock and leaves it there, so whatever follows happens at nine on that day. The day
 * goes into the date unpadded and needs two digits.
 */
const questionOn = async (day: number) => {
  moveTo(`2027-03-${day}T09:00`)
  return get('A1001', 'GET /Exam/random')
}

test('each day has its question, the same until midnight', async () => {
  const ids = new Set<string>()
  // Ten days in a row give ten ids, which needs a bank of at least ten questions, as the turn
  // starts again after the last.
  for (let day = 10; day < 20; day++) ids.add((await questionOn(day)).id)
  expect(ids.size).toBe(10)
  const morning = await questionOn(10)
  moveTo('2027-03-10T23:59:59')
  expect((await get('C1001', 'GET /Exam/random')).id).toBe(morning.id)
})

test('one answer a day counts, the first, and only for whoever gave it', async () => {
  const { id: examId } = await questionOn(10)
  await get('A1001', add, { examId, answer: 0, examOption: '[{"key":"1","value":"x"}]' })
  // The second answer says the opposite of the first. It is dropped without an error, and the
  // checks below still find the verdict 0.
  await get('A1001', add, { examId, answer: 1, examOption: '' })
  const [record, ...more] = await get('A1001', today)
  expect(more).toEqual([])
  expect(record).toMatchObject({
    examId,
    answer: 0,
    date: '2027-03-10',
    exam: { id: examId },
    examDetailVo: { id: examId },
  })
  expect((await get('A1001', records, { mouth: '2027-03', answer: 0 }))[0]).toMatchObject({ id: record!.id })
  expect(await get('A1003', today)).toEqual([])
  expect((await call('A1003', 'GET /ExamDetail/findById', { id: record!.id })).code).toBe(1)
})

// The first answer is stored, the second has the same text and passes in silence, and the third
// differs and brings the note. Knowledge points are skipped because the note is not given for
// them.
test('whoever answers otherwise on a second phone is told which answer counts', async () => {
  let day = 10
  while ((await questionOn(day)).sourceType === 1) day++
  const { id: examId } = await questionOn(day)
  const told = async (text: string) =>
    (await call('A1002', add, { examId, answer: 0, examOption: JSON.stringify([{ key: '1', value: text }]) })).msg
  expect([await told('x'), await told('x'), await told('y')]).toEqual([
    ...['', ''],
    '当天已答过该题，以第一次的答案为准',
  ])
})

// At 00:04 on the 12th the question of the 11th is no longer today's, but it is still yesterday's,
// so the answer is dated the 11th. That leaves the 12th free for its own question, which the
// second half answers.
test('what was asked before midnight and answered after it is the answer of the day before', async () => {
  const { id: examId } = await questionOn(11)
  moveTo('2027-03-12T00:04')
  await get('A1003', add, { examId, answer: 1, examOption: '' })
  expect((await get('A1003', records, { mouth: '2027-03' }))[0]).toMatchObject({ examId, date: '2027-03-11' })

  const next = await get('A1003', 'GET /Exam/random')
  expect(await get('A1003', today)).toEqual([])
  await get('A1003', add, { examId: next.id, answer: 1, examOption: '' })
  expect(await get('A1003', today)).toMatchObject([{ examId: next.id, date: '2027-03-12' }])
})

test('a knowledge point that was read without signal counts for its day', async () => {
  let day = 13
  while ((await questionOn(day)).sourceType !== 1) day++
  const { id: examId } = await questionOn(day)
  // Three days on, the point is neither today's nor yesterday's, so nothing but the reading time
  // sent along can lead back to its day.
  await questionOn(day + 3)
  await get('A1003', add, { examId, answer: 1, createdTime: `2027-03-${day} 10:00:00` })
  expect((await get('A1003', records, { mouth: '2027-03' }))[0]).toMatchObject({ examId, date: `2027-03-${day}` })
  expect(await get('A1003', today)).toEqual([])
})

// The counterpart of the test above, with a real question. Its reading time is ignored, and as it
// belongs neither to today nor to yesterday, the answer is dated today, three days after it was
// asked.
test('a question is answered on its day: later it counts for the day on which the answer arrives', async () => {
  let day = 13
  while ((await questionOn(day)).sourceType === 1) day++
  const { id: examId } = await questionOn(day)
  await questionOn(day + 3)
  await get('A1005', add, { examId, answer: 1, createdTime: `2027-03-${day} 10:00:00` })
  expect(await get('A1005', today)).toMatchObject([{ examId, date: `2027-03-${day + 3}` }])
})

// Without a verdict from the phone the server works one out. An option may come as plain text or
// as a JSON entry, several texts are joined by two bars in whatever order, and one too few or one
// too many is wrong. The last row is a knowledge point, which counts even with an empty answer.
test.each([
  ['daily-1', '1.0%', 1],
  ['daily-1', '[{"key":"3","value":"1.0%"}]', 1],
  ['daily-1', '0.5%', 0],
  ['daily-3', '高温火源||足够的氧气||瓦斯浓度在爆炸界限内', 1],
  ['daily-3', '高温火源||足够的氧气', 0],
  ['daily-3', '瓦斯浓度在爆炸界限内||高温火源||足够的氧气||潮湿的空气', 0],
  ['daily-3', '', 0],
  ['daily-6', '', 1],
])('an answer to %s without a verdict: "%s"', async (examId, examOption, answer) => {
  // The rows share one user, and one answer a day is kept. Without moving on by a day, the second
  // row would be dropped and the verdict of the first read again.
  vi.setSystemTime(Date.now() + 86_400_000)
  await get('A1004', add, { examId, examOption })
  expect((await get('A1004', today))[0]).toMatchObject({ answer })
})

test('a question is collected once, and every record of it shows that', async () => {
  const { id: examId } = await questionOn(10)
  const collection = async () => (await get('A1001', 'GET /ExamDetail/collectionQuery')).map(entry => entry.examId)
  const before = await collection()
  expect(before).not.toContain(examId)
  // Two taps leave one entry, and it stands before the older ones.
  for (let taps = 0; taps < 2; taps++) await get('A1001', 'POST /ExamDetail/collectionAdd', { examId })
  expect(await collection()).toEqual([examId, ...before])
  expect((await get('A1001', records, { mouth: '2027-03' }))[0]).toMatchObject({ examId, collect: 1 })

  const [entry] = await get('A1001', 'GET /ExamDetail/collection', { examId })
  // The id is right but the user is not, so the delete goes through without an error and removes
  // nothing.
  await get('A1002', 'POST /ExamDetail/collectiondel', { id: entry!.id })
  expect(await collection()).toContain(examId)
  await get('A1001', 'POST /ExamDetail/collectiondel', { id: entry!.id })
  expect(await collection()).toEqual(before)
  await get('A1001', 'POST /ExamDetail/collectionAdd', { examId })
  await get('A1001', 'POST /ExamDetail/deleteByuserIdandexamId', { examId })
  expect(await call('A1001', 'POST /ExamDetail/collectionAdd', { examId: 'none' })).toMatchObject({ msg: '题目不存在' })
  expect(await collection()).toEqual(before)
})

// The demo answers cover the 14 days before 10 March: five in February, from the 24th to the 28th,
// and nine in March. With the answer given here March has ten.
test('the answers of a month, the newest first, and of these the wrong ones', async () => {
  const { id: examId } = await questionOn(10)
  await get('C1002', add, { examId, answer: 0, examOption: '' })
  const of = async (query: object) => (await get('C1002', records, query)).map(({ date, answer }) => ({ date, answer }))
  // With no month in the query the current one is taken.
  const march = await of({})
  expect(march.map(({ date }) => date)).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2, 1].map(day => `2027-03-${two(day)}`))
  expect(await of({ mouth: '2027-02' })).toHaveLength(5)
  const wrong = await of({ answer: 0 })
  expect(wrong[0]).toEqual({ date: '2027-03-10', answer: 0 })
  expect(wrong).toEqual(march.filter(({ answer }) => !answer))

  // The leader reads the same of that day, and of whoever has not answered.
  const dayOf = async (who: string) =>
    (await get('C1002', 'GET /DailyAssess/dailyAssessDetail', { membersId: `user-${who}`, assessDate: wrong[0]!.date }))
      .dailyQuestion
  // Here isAnswer is 0 for somebody who has answered and 1 for somebody who has not. The verdict
  // is a field of its own, and null where there is no answer.
  expect(await dayOf('C1002')).toMatchObject({ isAnswer: 0, answer: 0, createdTime: wrong[0]!.date })
  expect(await dayOf('A1010')).toMatchObject({ isAnswer: 1, answer: null, createdTime: '' })
})

test('options have their letters, and what is wrong with a question is kept in the words of whoever reports it', async () => {
  const { id: examId, title, optionList } = await get('A1001', 'GET /Exam/findById', { id: 'daily-1' })
  expect(optionList.map(({ label }) => label).join('')).toMatch(/^ABC/)
  const report = { examId, examTitle: title, wrongType: 2, wrongContent: '答案与规程不符' }
  await get('A1001', 'POST /ExamWrong/add', report)
  // This compares the whole table, so it holds as long as no earlier test files a report.
  expect(db.select().from(questionReports).all()).toMatchObject([
    { examId, userId: 'user-A1001', wrongType: 2, wrongContent: '答案与规程不符' },
  ])
})

// Deleting a question changes the number that the daily turn is counted by, and with it the
// question of other days. That is why this test stands last.
test('whoever has answered a question that is deleted has answered on that day all the same', async () => {
  const { id: examId } = await questionOn(22)
  await get('A1006', add, { examId, answer: 1, examOption: '' })
  db.delete(dailyQuestions).where(eq(dailyQuestions.id, examId)).run()
  const told = { answer: 1, exam: { title: '该题目已删除' } }
  expect(await get('A1006', today)).toMatchObject([told])
  expect((await get('A1006', records, { mouth: '2027-03' }))[0]).toMatchObject(told)
  const day = { membersId: 'user-A1006', assessDate: '2027-03-22' }
  expect((await get('C1001', 'GET /DailyAssess/dailyAssessDetail', day)).dailyQuestion).toMatchObject({ isAnswer: 0 })
})
