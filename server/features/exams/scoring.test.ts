/*
 * Runs `judge` through a table of answers and the verdicts they must get. Each row names the right
 * options by their keys, and the test builds the question from the four options that all rows
 * share.
 */
import { expect, test } from 'vitest'
import type { Entry } from '../../../contract/exams/questions'
import { judge } from './scoring'

const options = ['甲', '乙', '丙', '丁'].map((value, place) => ({ key: 'abcd'.charAt(place), value }))
const keys = (text: string): Entry[] => [...text].map(key => ({ key }))
/**
 * Typed answers carry no key: blanks are compared by their place and short texts by what they
 * contain.
 */
const texts = (...values: string[]): Entry[] => values.map(value => ({ key: '', value }))

// `wanted` comes last because most rows leave it out; it is then 0, and all parts are needed.
test.each<[string, number, string, Entry[], string, wanted?: number]>([
  ['the right option', 0, 'b', keys('b'), '0'],
  ['another option', 0, 'b', keys('a'), '2'],
  ['the right option and another', 0, 'b', keys('ba'), '2'],
  ['no option', 0, 'b', [], '2'],
  ['the right judgement', 2, 'a', keys('a'), '0'],
  ['all right options in any order', 1, 'ac', keys('ca'), '0'],
  ['one of two right options', 1, 'ac', keys('c'), '1'],
  ['one right option and a wrong one', 1, 'ac', keys('cb'), '2'],
  ['all options', 1, 'ac', keys('abcd'), '2'],
  ['an option that the question does not have', 1, 'ac', keys('acx'), '2'],
  ['every blank, with blanks around it', 3, 'ab', texts(' 甲', '乙 '), '0'],
  ['one blank left empty', 3, 'ab', texts('甲', ''), '1'],
  ['one blank missing altogether', 3, 'ab', texts('甲'), '1'],
  ['blanks the wrong way round', 3, 'ab', texts('乙', '甲'), '2'],
  ['every scoring point within a text', 4, 'ab', texts('先甲后乙。'), '0'],
  ['one scoring point', 4, 'ab', texts('只有乙'), '1'],
  ['any two of three scoring points', 4, 'abc', texts('丙和甲'), '0', 2],
  ['one of three where two are asked for', 4, 'abc', texts('丙'), '1', 2],
  ['a text without any', 4, 'ab', texts('丙'), '2'],
  ['no text', 4, 'ab', [{}], '2'],
  ['an answer where nothing is known to be right', 0, '', keys('a'), '2'],
])('%s', (_, type, rights, answer, verdict, wanted = 0) => {
  // Filtering keeps the order of `options`, so "ab" expects 甲 in the first blank and 乙 in the
  // second.
  const rightanswer = options.filter(({ key }) => rights.includes(key))
  // Blanks and short texts have no wrong options to offer, so their question holds the right texts
  // alone.
  const questionoption = type > 2 ? rightanswer : options
  expect(judge({ type, questionoption, rightanswer, wanted }, answer)).toBe(verdict)
})
