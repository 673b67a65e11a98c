import { ref, watch, type Ref } from 'vue'
import { isGiven } from '../../../contract/assessment/scores'
import type { Envelope } from '../../../contract/core/endpoint'

interface Written {
  score: string | number
  description: string
}

/** Somebody's day or month with what has been typed for it. */
export interface ScoreCard<Row> extends Written {
  row: Row
  /** What it started from, then what else it may take the place of: nothing, or a try that got no answer. */
  loaded: Written[]
  /** Something has been typed here that was not sent yet, or everything was deleted. */
  isTouched?: boolean
  /** Somebody else has changed it since something was typed here. */
  isOvertaken?: boolean
}

interface Scored {
  membersId: string
  assessDate: string
  description: string
}

const isSame = (one: Written, other: Written) =>
  String(one.score) === String(other.score) && one.description === other.description

/** Sends what stands in cards. From then on that is what they started from; without an answer it may be. */
export async function sendCards<Card extends ScoreCard<unknown>>(
  cards: Card[],
  send: (cards: Card[]) => Promise<Envelope<unknown>>,
): Promise<Envelope<unknown>> {
  const tried = cards.map(({ score, description }) => ({ score, description }))
  try {
    const reply = await send(cards)
    if (reply.code === 0)
      cards.forEach((card, place) =>
        Object.assign(card, { loaded: [tried[place]], isTouched: false, isOvertaken: false }),
      )
    return reply
  } catch (reason) {
    cards.forEach(({ loaded }, place) => {
      if (!loaded.some(known => isSame(known, tried[place]!))) loaded.push(tried[place]!)
    })
    throw reason
  }
}

/** One card for each row. What is typed stays until it is sent, or nothing can be changed any more. */
export function useScoreCards<Row extends Scored>(
  answer: { data?: Row[] },
  {
    scoreOf,
    isLocked,
    proposedFor = () => '',
  }: {
    scoreOf: (row: Row) => number | null
    isLocked: (row: Row) => boolean
    proposedFor?: (row: Row) => string | number
  },
) {
  const cards = ref([]) as Ref<ScoreCard<Row>[]>

  function untouched(row: Row): ScoreCard<Row> {
    const { description } = row
    const stored = { score: scoreOf(row) ?? '', description }
    const shown = { score: scoreOf(row) ?? proposedFor(row), description }
    return { row, ...shown, loaded: [shown, stored], isTouched: false, isOvertaken: false }
  }
  function refreshed(row: Row): ScoreCard<Row> {
    const fresh = untouched(row)
    const stored = fresh.loaded[1]!
    const before = cards.value.find(card => card.row.membersId === row.membersId)
    if (!before?.isTouched || before.row.assessDate !== row.assessDate || isLocked(row)) return fresh
    // An emptied field is no score that has arrived.
    if (isGiven(stored.score) && isSame(before, stored)) return fresh
    // The same card: it may be on its way to the server.
    if (before.loaded.some(known => isSame(known, stored))) return Object.assign(before, { row })
    return Object.assign(before, { row, loaded: fresh.loaded, isOvertaken: true })
  }
  watch(
    () => answer.data,
    rows => (cards.value = rows?.map(refreshed) ?? []),
  )
  return {
    cards,
    untouched,
    isUnsent: () => cards.value.some(({ isTouched }) => isTouched),
  }
}
