/*
 * Checks how the state is read by who issued something and by who has to learn it.
 */
import { expect, test } from 'vitest'
import { issuerState, learnerState } from './states'

/**
 * Two files for three people make 6 to be learned, so 5 is still under way and 6 is done.
 */
const counts = { learningFileNum: 2, numOfUser: 3 }

test.each([
  ['2026-03-05', 0, '进行中'],
  ['2026-03-04', 0, '已完成'],
  ['', 5, '进行中'],
  ['', 6, '已完成'],
])('who issued it until "%s" with %i learned reads %s', (endTime, learningUserNum, text) => {
  expect(issuerState({ ...counts, endTime, learningUserNum }, '2026-03-05').text).toBe(text)
})

// Here 0 of 0 is learned, which must not count as everything.
test('what was withdrawn whole is not done', () => {
  expect(issuerState({ endTime: '', learningUserNum: 0, learningFileNum: 0, numOfUser: 3 }).text).toBe('进行中')
})

test.each([
  [0, '未学习'],
  [1, '学习中'],
  [2, '已学习'],
])('who has learned %i of 2 reads %s, also after the deadline', (learningUserNum, text) => {
  expect(learnerState({ ...counts, endTime: '2020-01-01', learningUserNum }).text).toBe(text)
})
