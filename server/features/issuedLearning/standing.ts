import { LearnedState } from '../../../contract/issuedLearning/kinds'
import type { Part } from './parts'

export interface Standing {
  state: LearnedState
  /** When everything was learned; empty while something is left. */
  learnedTime: string
  /** Something of it can be learned. Otherwise it is owed by nobody. */
  isLeft: boolean
}

interface Facts {
  /** The last second in which it can be learned, if there is one. */
  endTime: string
  /** What is published of it now. */
  parts: Part[]
  /** When somebody was done with each part. */
  done: ReadonlyMap<string, string>
  /** How far he was after his last step. */
  last: Omit<Standing, 'isLeft'>
}

/** What is owed of an item at a moment: each part from its publication on. What comes after the deadline concerns nobody. */
export const owedAt = (moment: string, endTime: string, parts: Part[]): Part[] =>
  parts.filter(({ since }) => since <= (endTime && endTime < moment ? endTime : moment))

/**
 * The one answer to how far somebody was at a moment. What was withdrawn was never owed; only what he had learned whole
 * before stays learned.
 */
export function standingAt(moment: string, { endTime, parts, done, last }: Facts): Standing {
  const owed = owedAt(moment, endTime, parts)
  const isLeft = owed.length > 0
  const times = isLeft ? owed.map(({ id }) => done.get(id) ?? '') : [last.learnedTime]
  if (times.every(time => time && time <= moment))
    return { state: LearnedState.learned, learnedTime: times.sort().at(-1)!, isLeft }
  return {
    state: last.state === LearnedState.open ? LearnedState.open : LearnedState.learning,
    learnedTime: '',
    isLeft,
  }
}

/** A package is learned when each of its items is, and begun with any of them. */
export const stateOfAll = ([first = LearnedState.open, ...others]: LearnedState[]): LearnedState =>
  others.every(state => state === first) ? first : LearnedState.learning
