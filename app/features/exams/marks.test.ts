/*
 * Checks how choices become marks and solutions, both for the question of the day and for papers.
 * A letter such as C stands for an entry with key C and value C项, and each option's mark is
 * written as one character, so a table row can be read option by option.
 */
import { expect, test } from 'vitest'
import type { AnsweredQuestion } from '../../../contract/exams/papers'
import { marksOfChosen, marksOfDay, solutionOf as solutionOfDay, toQuestion } from './daily/questions'
import { isAnswered, solutionOf, toAsk, toReview } from './questions'
import { rowsOf } from './reviews'

const entries = (letters: string) => [...letters].map(letter => ({ key: letter, value: `${letter}项` }))
const signs = { right: '+', wrong: '-', chosen: '*' }
const written = (marks: (keyof typeof signs | false)[]) => marks.map(mark => (mark ? signs[mark] : '.')).join('')

const ofDay = (type: number, corrects: string) =>
  toQuestion({
    id: 'q',
    title: '',
    type,
    sourceType: 0,
    questionOption: JSON.stringify(entries('ABCD')),
    correctOption: JSON.stringify(entries(corrects)),
    answerKey: '',
    createdBy: '',
    optionList: [],
    corrects: [],
  })

// Choosing only A is one choice for two right ones, so on the day the missed C is marked wrong,
// while later it stays a dot. With two or more choices both functions agree.
test.each([
  ['A', '+.-.', '+...'],
  ['AB', '+-..', '+-..'],
  ['ABC', '+-+.', '+-+.'],
  ['B', '-.-.', '.-..'],
])('of A and C, %s was chosen: on the day, and later', (chosen, onDay, later) => {
  const question = ofDay(1, 'AC')
  expect(written(marksOfDay(question, entries(chosen)))).toBe(onDay)
  expect(written(marksOfChosen(question, entries(chosen)))).toBe(later)
})

// The right answers CA come out as A, then C, because the words follow the order of the options.
test.each([
  [0, 'B', 'B、B项'],
  [1, 'CA', 'A、A项,C、C项'],
  [2, 'A', 'A'],
  [3, 'A', 'A、A项'],
])('the answer to a question of type %i in words', (type, corrects, words) => {
  expect(solutionOfDay(ofDay(type, corrects))).toBe(words)
})

/**
 * Undefined rights leave the field out altogether, which differs from an empty list.
 */
const ofPaper = (type: number, rights: string | undefined, given = '', result = '2'): AnsweredQuestion => ({
  id: 'q',
  title: '',
  type,
  fraction: 5,
  questionoption: JSON.stringify(entries('ABCDEFG')),
  ...(rights !== undefined && { rightanswer: JSON.stringify(entries(rights)) }),
  answeranalysis: '',
  userAnswer: JSON.stringify(entries(given)),
  userAnswerResult: result,
})

// In the third row C is right but was not chosen, and it stays unmarked because the verdict is
// wrong. The seventh option has no letter, so its label is only a dot and a space.
test.each([
  ['a wrong single choice', 0, 'B', 'A', '2', '-+.....'],
  ['a right one', 0, 'B', 'B', '0', '.+.....'],
  ['a wrong multiple choice, its right options too', 1, 'AC', 'AB', '2', '--.....'],
  ['a multiple choice with something missing', 1, 'AC', 'A', '1', '.......'],
  ['a right one', 1, 'AC', 'CA', '0', '+.+....'],
])('the review marks %s', (_, type, rights, given, result, marks) => {
  const rows = rowsOf(toReview(ofPaper(type, rights, given, result), 0))
  expect(written(rows.map(({ mark }) => mark))).toBe(marks)
  expect(rows.map(({ label }) => label)).toEqual(['A. ', 'B. ', 'C. ', 'D. ', 'E. ', 'F. ', '. '])
})

test.each([
  [1, 'AC', false, '正确答案：AC'],
  [1, undefined, false, '正确答案：'],
  [3, 'AB', false, '正确答案：A项,B项'],
  [3, 'AB', true, '正确答案：A项,B项,'],
  [4, 'AB', false, '采分点：A项,B项'],
])('the solution of type %i with %s right', (type, rights, isOwnCopy, words) => {
  expect(solutionOf(toAsk(ofPaper(type, rights)), isOwnCopy)).toBe(words)
})

test('written answers count once every field has a text', () => {
  const question = toAsk(ofPaper(3, 'AB'))
  const typed = (...values: string[]) => isAnswered({ ...question, myanswer: values.map(value => ({ value })) })
  // The fields follow the two right answers, not the seven options, and keep their keys with the
  // texts emptied.
  expect(question.myanswer).toEqual([
    { key: 'A', value: '' },
    { key: 'B', value: '' },
  ])
  expect([typed('', ''), typed('甲', ' '), typed('甲', '乙')]).toEqual([false, false, true])
})
