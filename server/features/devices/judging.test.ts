/*
 * Runs the verdict function over a table of cases, with plain objects and neither server nor
 * database. Each row gives a look, the fault that is open now, the one that the form had shown,
 * and the verdict that must follow from the three.
 */
import { expect, test } from 'vitest'
import { judge, type Look } from './judging'

const look = (isAbnormal: Look['isAbnormal'], description = '', isHandle = 0): Look => ({
  ...{ standardId: 'bolts', isAbnormal, description, imgList: [], isHandle },
})
const picture = { filePath: '/files/a.png' }
const loose = { id: 'loose', description: '螺栓松动', imgList: [], isHandle: 0 }
/**
 * Differs from `loose` by its id alone. A normal look with `newer` open and `done` shown compares
 * 'newer' with 'loose', so it puts nothing right.
 */
const newer = { ...loose, id: 'newer' }
/**
 * The same id and words as `loose`, but put right: a look with `isHandle` 0 still repeats it,
 * since 0 <= 1.
 */
const done = { ...loose, isHandle: 1 }

type Known = Parameters<typeof judge>[1]
test.each<[string, Look, Known, Known, ReturnType<typeof judge>]>([
  ['nobody looked', look(null), loose, loose, 'nothing'],
  ['normal, and nothing is known', look(0), undefined, undefined, 'nothing'],
  ['normal, by whoever was shown the fault', look(0), loose, loose, 'put right'],
  ['normal, but a colleague has reported it meanwhile', look(0), newer, undefined, 'nothing'],
  ['normal, but the fault that was shown is another one', look(0), newer, done, 'nothing'],
  ['abnormal for the first time', look(1, '螺栓松动'), undefined, undefined, 'found'],
  ['abnormal as it was shown', look(1, ' 螺栓松动 '), loose, loose, 'nothing'],
  ['ticked once more without a word', look(1), loose, undefined, 'nothing'],
  ['abnormal in other words', look(1, '螺栓脱落'), loose, loose, 'found again'],
  ['abnormal with another picture', { ...look(1, '螺栓松动'), imgList: [picture] }, loose, loose, 'found again'],
  ['abnormal, and put right on the spot', look(1, '螺栓松动', 1), loose, loose, 'found again'],
  ['sent along although it was put right meanwhile', look(1, '螺栓松动'), undefined, done, 'nothing'],
  ['abnormal again after it was put right', look(1, '螺栓又松动'), undefined, done, 'found'],
  ['abnormal again in the same words, in a new form', look(1, '螺栓松动'), undefined, undefined, 'found'],
])('%s', (_, seen, open, shown, verdict) => {
  expect(judge(seen, open, shown)).toBe(verdict)
})
