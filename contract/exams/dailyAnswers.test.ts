/*
 * Checks how a stored answer to the daily question is read and judged. Each row goes through
 * chosenOf and then isRight, as JSON entries or as texts joined by "||"; the last test covers
 * entriesOf alone.
 */
import { expect, test } from 'vitest'
import { chosenOf, isRight, type DailyQuestion } from './dailyAnswers'
import { entriesOf, QuestionType } from './questions'

const options = ['瓦斯', '煤尘', '顶板'].map((value, key) => ({ key: String(key), value }))
/**
 * Right are the keys "0" and "1", so "2" (顶板) is the wrong choice.
 */
const several: DailyQuestion = { type: QuestionType.multiple, options, corrects: options.slice(0, 2) }
const blank: DailyQuestion = { type: QuestionType.blanks, options: [], corrects: [{ value: '1.0%' }, { value: '1%' }] }

// Order does not matter, but the set must match: keys 0 and 2 have the right count, yet fail
// because 1 is missing.
test.each<[string, DailyQuestion, string | null, boolean]>([
  ['the right options', several, JSON.stringify([{ key: '1' }, { key: '0' }]), true],
  ['one of two', several, JSON.stringify([{ key: '0' }]), false],
  ['one too many', several, JSON.stringify(options), false],
  ['another one in place of a right one', several, JSON.stringify([{ key: '0' }, { key: '2' }]), false],
  ['the texts of the right options', several, '煤尘||瓦斯', true],
  ['the texts of others', several, '煤尘||顶板', false],
  ['one of the accepted words', blank, '1%', true],
  ['another word', blank, '2%', false],
  ['one right and one wrong word', blank, '1%||2%', false],
  ['nothing', blank, '', false],
  ['no answer', several, null, false],
  ['an empty list', several, '[]', false],
  ['a list that cannot be read', several, '[{', false],
])('the answer of the day: %s', (_, question, sent, expected) => {
  expect(isRight(question, chosenOf(sent, question))).toBe(expected)
})

test('of a list only its entries are read', () => {
  // Null and bare strings inside a list are dropped.
  expect(['[{"key":"1"},null,"2"]', '{"key":"1"}', '', null, 'x'].map(entriesOf)).toEqual([
    [{ key: '1' }],
    [],
    [],
    [],
    [],
  ])
})
