import { LearnedState, type ItemKind } from '../../../contract/issuedLearning/kinds'

/** What there is to learn. */
export interface Item {
  id: string
  kind: ItemKind
  /** The published chapters of a series. A single item has none. */
  chapters: string[]
}

/** The parts, each the item itself or a chapter, that somebody has opened and has signed for. */
export interface Progress {
  visited: string[]
  signed: string[]
}

/**
 * The one rule for who has learned what. Whoever has opened any part is learning. A course is learned
 * when each part is signed for, a library item when each part has been opened.
 */
export function learnedState({ id, kind, chapters }: Item, { visited, signed }: Progress): LearnedState {
  const done = kind === 'course' ? signed : visited
  const parts = chapters.length ? chapters : [id]
  if (parts.every(part => done.includes(part))) return LearnedState.learned
  return visited.length || signed.length ? LearnedState.learning : LearnedState.open
}

/** A package is learned when each of its items is, and begun with any of them. */
export const stateOfAll = ([first = LearnedState.open, ...others]: LearnedState[]): LearnedState =>
  others.every(state => state === first) ? first : LearnedState.learning
