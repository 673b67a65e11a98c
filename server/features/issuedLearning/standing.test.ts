/*
 * Checks how far a learner is with an item at a given moment, and how the states of several items
 * combine into one for a package. Cases give publication and completion as days of one month,
 * which become time strings for `standingAt`; no database is needed.
 */
import { expect, test } from 'vitest'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { standingAt, stateOfAll } from './standing'

const { open, learning, learned } = LearnedState
const [GONE, endTime] = ['gone', '2027-03-20 23:59:59']

/** Days of March on which parts were published, and on which somebody was done with them. */
type Days = Record<string, number>
/**
 * `standingAt` compares times as text, so the day is padded: without the zero, day 5 would sort
 * after day 10.
 */
const timeOf = (day: number) => `2027-03-${String(day).padStart(2, '0')} 12:00:00`

// The deadline cuts off publications, not learning: a chapter of day 21 is not owed, yet being
// done on day 22 still counts.
test.each<[string, Days, Days, number, LearnedState | typeof GONE, number?]>([
  ['nobody has begun', { a: 1 }, {}, 10, open],
  ['it is learned', { a: 1 }, { a: 5 }, 10, learned, 5],
  ['it was not learned yet on the day before', { a: 1 }, { a: 5 }, 4, learning],
  ['a chapter is left', { a: 1, b: 1 }, { a: 5 }, 10, learning],
  ['the last chapter decides when it was learned', { a: 1, b: 1 }, { b: 7, a: 5 }, 10, learned, 7],
  ['what he is done with has been withdrawn', { b: 1 }, { a: 5 }, 10, learning],
  ['a chapter is published later', { a: 1, b: 8 }, { a: 5 }, 10, learning],
  ['before that it was learned', { a: 1, b: 8 }, { a: 5 }, 7, learned, 5],
  ['that chapter is learned, too', { a: 1, b: 8 }, { a: 5, b: 9 }, 10, learned, 9],
  ['a chapter is published after the deadline', { a: 1, b: 21 }, { a: 5 }, 25, learned, 5],
  ['it is learned after the deadline', { a: 1 }, { a: 22 }, 25, learned, 22],
  ['everything was withdrawn', {}, { a: 5 }, 10, GONE],
])('%s', (_, parts, done, day, expected, learnedOn) => {
  // An unfinished item answers open or learning by `last.state` alone, so it must be learning as
  // soon as anything is done.
  const standing = standingAt(timeOf(day), {
    endTime,
    parts: Object.entries(parts).map(([id, since]) => ({ id, since: timeOf(since) })),
    done: new Map(Object.entries(done).map(([id, day]) => [id, timeOf(day)])),
    last: { state: Object.keys(done).length ? learning : open, learnedTime: '' },
  })
  expect(standing.isLeft ? standing.state : GONE).toBe(expected)
  expect(standing.learnedTime).toBe(learnedOn ? timeOf(learnedOn) : '')
})

test('what was learned before it was withdrawn stays learned', () => {
  // With no parts left, the stored `learnedTime` alone decides: day 5 counts on day 6, but not on
  // day 4.
  const facts = { endTime, parts: [], done: new Map(), last: { state: learned, learnedTime: timeOf(5) } }
  const at = (day: number) => standingAt(timeOf(day), facts)
  expect(at(6)).toEqual({ state: learned, learnedTime: timeOf(5), isLeft: false })
  expect(at(4)).toMatchObject({ learnedTime: '', isLeft: false })
})

// An empty package falls back to open; any mixture is learning.
test.each([
  [[open, open], open],
  [[learned, learned], learned],
  [[learned, open], learning],
  [[open, learning], learning],
  [[], open],
])('a package with items in the states %j is in the state %i', (states, state) => {
  expect(stateOfAll(states)).toBe(state)
})
