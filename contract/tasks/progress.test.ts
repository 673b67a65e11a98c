/*
 * Checks how a task's progress follows from its sub-tasks. Each row of the large table passes a
 * task and its parts to progressOf, which adds quantities while one unit is in use and otherwise
 * falls back on weights. The last two tests cover the weight a sub-task keeps and the refusal of
 * excessive daily reports.
 */
import { expect, test } from 'vitest'
import { progressOf, tooMuchDone, weightKept, type Part } from './progress'

/**
 * Parts are running unless the last argument is true. isOthers stays unset, so progressOf never
 * takes its weightKept branch in these rows.
 */
const part = (weight: number, unit: string, completedNum: number, taskNum: number, isOver = false): Part => ({
  ...{ weight, unit, completedNum, taskNum, isOver },
})
const tenMetres = { taskNum: 10, unit: '米' }
const stopped = true

// With mixed units, 60% finished and half of 40% give 80; doneNum is then 80% of 10, so 8, while
// completedNum stays at the 10 confirmed in metres. Three parts of 33.33 leave 0.01 of the weight,
// within the rounding tolerance, so the task is done.
test.each<[string, { taskNum: number | null; unit: string }, Part[], Partial<ReturnType<typeof progressOf>>]>([
  ['nothing given out', tenMetres, [], { schedule: 0, isDone: false, weight: 100, surplusNum: 10 }],
  ['work in its own unit', tenMetres, [part(80, '米', 2, 4)], { schedule: 20, completedNum: 2, surplusNum: 6 }],
  ['its whole quantity', tenMetres, [part(20, '米', 10, 10)], { schedule: 100, isDone: true }],
  ['almost all of it', { ...tenMetres, taskNum: 30000 }, [part(100, '米', 29999.99, 30000)], { schedule: 99.99 }],
  [
    'the whole of it in another unit',
    tenMetres,
    [part(100, '处', 1, 1)],
    { schedule: 100, completedNum: 10, isDone: true, surplusNum: null },
  ],
  [
    'its quantity, but not the other work',
    tenMetres,
    [part(60, '米', 10, 10), part(40, '处', 1, 2)],
    { schedule: 80, completedNum: 10, doneNum: 8, isDone: false, weight: 0 },
  ],
  [
    'all that was given out, but not all of its weight',
    tenMetres,
    [part(60, '米', 10, 10), part(30, '处', 1, 1)],
    { schedule: 90, isDone: false, weight: 10 },
  ],
  [
    'another unit only in what was stopped before it began',
    tenMetres,
    [part(20, '米', 4, 4), part(80, '处', 0, 1, stopped)],
    { schedule: 40, weight: 80, surplusNum: 6 },
  ],
  [
    'half of what was stopped, and the other half given out again',
    tenMetres,
    [part(50, '处', 1, 2, stopped), part(50, '米', 3, 3), part(25, '个', 7, 7)],
    { schedule: 100, isDone: true, weight: 0 },
  ],
  [
    'half of a part that was stopped',
    tenMetres,
    [part(40, '米', 2, 4, stopped)],
    { schedule: 20, completedNum: 2, weight: 80, surplusNum: 8 },
  ],
  [
    'a part that was stopped before it began',
    tenMetres,
    [part(40, '米', 0, 4, stopped), part(50, '米', 1, 5)],
    { schedule: 10, weight: 50, surplusNum: 5 },
  ],
  [
    'more done than was asked for',
    tenMetres,
    [part(50, '米', 12, 10), part(50, '处', 1, 2)],
    { schedule: 75, completedNum: 12, doneNum: 7.5, isDone: false },
  ],
  [
    'all of its weight, but only half of its quantity',
    tenMetres,
    [part(30, '米', 5, 5), part(40, '根', 40, 40), part(30, '处', 1, 1)],
    { schedule: 100, completedNum: 5, doneNum: 10, isDone: true, givenNum: 5 },
  ],
  [
    'nothing confirmed in its own unit yet',
    tenMetres,
    [part(50, '米', 0, 5), part(40, '根', 40, 40)],
    { schedule: 40, completedNum: 4, isDone: false, givenNum: 5 },
  ],
  ...[tenMetres, { taskNum: null, unit: '' }].map((task): [string, typeof task, Part[], object] => [
    `three equal parts, of ${task.taskNum}`,
    task,
    ['米', '根', '处'].map(unit => part(33.33, unit, 1, 1)),
    { schedule: 100, isDone: true },
  ]),
  ['a quantity without a unit', { taskNum: 8, unit: '' }, [part(20, '米', 4, 4)], { schedule: 50, surplusNum: 4 }],
  ['no quantity', { taskNum: null, unit: '' }, [part(20, '米', 4, 4), part(20, '米', 2, 4)], { schedule: 30 }],
])('a task with %s', (_, task, parts, progress) => {
  // Compares only the fields a row names; the others may hold anything.
  expect(progressOf(task, parts)).toMatchObject(progress)
})

test('a quantity that is left keeps some of the weight free', () => {
  // 299.99 of 300 is 99.9966…%, rounded down to 99.99 so that the last 0.01 can still be given
  // out.
  expect(weightKept(300, part(100, '米', 299.99, 299.99))).toBe(99.99)
  // Half the quantity would allow 50, but a part never keeps more than its own 20.
  expect(weightKept(10, part(20, '米', 5, 5))).toBe(20)
})

// Exactly the remaining 6 passes. 10.01 exceeds both limits, and the whole task's quantity is
// checked first, which decides the message.
test.each([
  [6, undefined],
  ['6.01', '完成数量不能大于剩余数量6米'],
  [10.01, '完成数量不能大于下发的任务数量（10米）'],
])('of 10 metres, with 4 done, somebody reports %s', (num, refusal) => {
  expect(tooMuchDone(num, { taskNum: 10, completedNum: 4, unit: '米' })).toBe(refusal)
})
