/*
 * Checks the rule that turns opened and signed parts into a state, with one row for each
 * situation. The rows use no database, because `learnedState` works on plain values.
 */
import { expect, test } from 'vitest'
import { LearnedState, type ItemKind } from '../../../contract/issuedLearning/kinds'
import { learnedState } from './learned'

const { open, learning, learned } = LearnedState

// The three lists are the published chapters, the opened parts and the signed parts. With only
// chapter 2 published and only chapter 1 signed, chapter 2 is still missing, so the state is
// learning and not learned.
test.each<[string, ItemKind, string[], string[], string[], LearnedState]>([
  ['a course that nobody has opened', 'course', [], [], [], open],
  ['a course that was watched', 'course', [], ['item'], [], learning],
  ['a course that is signed', 'course', [], ['item'], ['item'], learned],
  ['a course that is signed before its visit has ended', 'course', [], [], ['item'], learned],
  ['a series with one chapter signed', 'course', ['1', '2'], ['1', '2'], ['1'], learning],
  ['a series with every chapter signed', 'course', ['1', '2'], ['2'], ['2', '1'], learned],
  ['a series whose signed chapter is no longer published', 'course', ['2'], ['1'], ['1'], learning],
  ['a document that was opened', 'docLearning', [], ['item'], [], learned],
  ['a library series with a chapter left', 'expertise', ['1', '2'], ['1'], [], learning],
  ['a library series that was read to the end', 'expertise', ['1', '2'], ['1', '2'], [], learned],
])('%s', (_, kind, chapters, visited, signed, state) => {
  expect(learnedState({ id: 'item', kind, chapters }, { visited, signed })).toBe(state)
})
