/*
 * Checks the small functions that turn the numbers of a record into words or a quantity: the
 * corner of a course, the state of a check and the goods still available.
 */
import { expect, test } from 'vitest'
import { byBoth, byFile, byType } from './courses/courseWords'
import { checkState } from './devices/checkStates'
import { availableOf } from './goods/quantities'

test.each([
  [0, 0, '视频', '视频', '视频'],
  [0, 1, '文章', '文章', '文章'],
  [1, 0, '系列', '视频', '视频 系列'],
  [1, 1, '系列', '系列', '文章 系列'],
])('the corner of a course of type %i with files %i', (type, fileType, ...expected) => {
  expect([byType, byFile, byBoth].map(corner => corner({ type, fileType }).join(' '))).toEqual(expected)
})

test('what nobody has looked at is neither normal nor not', () => {
  expect([null, 0, 1].map(found => checkState(found).label)).toEqual(['未检', '正常', '异常'])
})

test('what is held for the record that is written is free for it', () => {
  // Of 10 with 4 locked, 6 are free. A record that holds 3 of those 4 itself may use 10 - 4 + 3 =
  // 9.
  expect([availableOf({ num: 10, lockNum: 4 }), availableOf({ num: 10, lockNum: 4 }, 3)]).toEqual([6, 9])
})
