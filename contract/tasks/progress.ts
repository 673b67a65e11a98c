import { fromHundredths, hundredths, minus, sum } from '../core/amounts'

interface Piece {
  weight: number
  taskNum: number
  completedNum: number
}

/** The percentage done of weighted pieces of work, each counting as 100% at most. Only what is finished shows 100. */
export function scheduleOf(pieces: Piece[]): number {
  const isDone = pieces.every(({ completedNum, taskNum }) => hundredths(completedNum) >= hundredths(taskNum))
  const done = Math.round(pieces.reduce((total, piece) => total + hundredths(piece.weight) * shareOf(piece), 0))
  return fromHundredths(isDone ? done : Math.min(done, 9999))
}

const shareOf = ({ completedNum, taskNum }: Piece) => Math.min(1, hundredths(completedNum) / hundredths(taskNum))

interface Whole {
  taskNum: number | null
  unit: string
}

/** Three equal parts of a task are 33.33% each: so little that is left of the weight is nobody's work. */
const ROUNDING = 0.1
export const isAllGiven = (weightLeft: number) => hundredths(weightLeft) <= hundredths(ROUNDING)

/** A sub-task, as far as its task looks at it. */
export interface Part extends Piece {
  unit: string
  /** Nothing more will be done of it. */
  isOver: boolean
  /** Another team does it. */
  isOthers?: boolean
}

/** Whether work can be added up in the quantity of its task: the task has one, and everything is in one unit. */
export const addsUp = ({ taskNum, unit }: Whole, parts: { unit: string }[]): boolean =>
  taskNum !== null && new Set([unit, ...parts.map(part => part.unit)].filter(Boolean)).size < 2

/**
 * A sub-task that is over keeps only what it has done. Rounded down, so that something is left for the last of the
 * work.
 */
const settled = (part: Part): Piece =>
  part.isOver
    ? {
        weight: fromHundredths(Math.floor(hundredths(part.weight) * shareOf(part) + 1e-6)),
        taskNum: 1,
        completedNum: 1,
      }
    : part

const givenOf = ({ isOver, completedNum, taskNum }: Part) => (isOver ? completedNum : taskNum)

/**
 * How far a task is, and how much of it can still be given out. It advances with its quantity where its sub-tasks
 * add up to one, and otherwise with their weights: then any quantity can be given out. Its own is what is confirmed in
 * its unit, and grows with the percentage as long as there is none.
 *
 * `doneNum` is how much of its quantity counts as done for its plan, and `givenNum` what was given out in its own unit.
 *
 * Where work adds up, what another team is given takes no more of the weight than of the quantity: it could not leave
 * quantity that nobody can be given.
 */
export function progressOf(task: Whole, parts: Part[]) {
  const counted = parts.filter(({ isOver, completedNum }) => !isOver || completedNum > 0)
  const pieces = counted.map(settled)
  const own = counted.filter(({ unit }) => unit === task.unit)
  if (!addsUp(task, counted)) {
    const weight = minus(100, ...pieces.map(piece => piece.weight))
    const isDone = isAllGiven(weight) && pieces.every(piece => shareOf(piece) === 1)
    const schedule = isDone ? 100 : Math.min(99.99, scheduleOf(pieces))
    const doneNum = fromHundredths(Math.floor((hundredths(task.taskNum) * hundredths(schedule)) / 10_000))
    const completedNum = (task.taskNum !== null && sum(own.map(part => part.completedNum))) || doneNum
    return { completedNum, doneNum, schedule, isDone, weight, surplusNum: null, givenNum: sum(own.map(givenOf)) }
  }
  const taskNum = task.taskNum!
  const completedNum = sum(counted.map(part => part.completedNum))
  const taken = counted.map(part => (part.isOthers && !part.isOver ? weightKept(taskNum, part) : settled(part).weight))
  const givenNum = sum(counted.map(givenOf))
  return {
    completedNum,
    doneNum: Math.min(completedNum, taskNum),
    schedule: scheduleOf([{ weight: 100, taskNum, completedNum }]),
    isDone: hundredths(completedNum) >= hundredths(taskNum),
    weight: minus(100, ...taken),
    surplusNum: minus(taskNum, givenNum),
    givenNum,
  }
}

/**
 * The weight that a sub-task keeps at its end, or when another team is given the rest, where work adds up: no more than
 * its part of the quantity. Otherwise a task could have quantity left that nobody can be given.
 */
export const weightKept = (taskNum: number, part: Piece): number =>
  Math.min(part.weight, fromHundredths(Math.floor((1e4 * hundredths(part.taskNum)) / hundredths(taskNum) + 1e-6)))

/** How much of its task a part in another unit stands for: its share alone decides. None where quantities add up. */
export const standsFor = ({ taskNum, unit }: Whole, part: { unit: string; weight: number | string }) =>
  taskNum !== null && unit && part.unit && part.unit !== unit
    ? fromHundredths(Math.floor((hundredths(taskNum) * hundredths(part.weight)) / 10_000))
    : undefined

/** Why a split is refused, with what its rows may have together. */
export const tooMuchWeight = (left: number) =>
  `所有任务占比之和大于剩余任务占比，请重新分配（剩余${Math.max(0, left)}%）`
export const tooMuchWork = (left: number, unit: string) =>
  `所有任务数量之和大于未分派数量，请重新分配（未分派${Math.max(0, left)}${unit}）`

/** The same for a part of a plan that is given to a team. */
export const tooMuchGiven = (left: number, unit: string) =>
  `分派数量不能大于待分配数量（剩余${Math.max(0, left)}${unit}）`

/** Why so much cannot have been done on one day. */
export function tooMuchDone(num: number | string, { taskNum, completedNum, unit }: Omit<Part, 'weight' | 'isOver'>) {
  if (hundredths(num) > hundredths(taskNum)) return `完成数量不能大于下发的任务数量（${taskNum}${unit}）`
  const left = Math.max(0, minus(taskNum, completedNum))
  if (hundredths(num) > hundredths(left)) return `完成数量不能大于剩余数量${left}${unit}`
}
