import { ref, watch, type Ref } from 'vue'

interface Written {
  score: string | number
  description: string
}

/** Somebody's day or month with what has been typed for it. */
export interface ScoreCard<Row> extends Written {
  row: Row
  /** What it started from, then what else it may take the place of: nothing, or a try that got no answer. */
  loaded: Written[]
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

/** Sends what stands in cards. Without an answer it may have been stored. */
export async function sendCards<Card extends ScoreCard<unknown>, Reply>(
  cards: Card[],
  send: (cards: Card[]) => Promise<Reply>,
): Promise<Reply> {
  const tried = cards.map(({ score, description }) => ({ score, description }))
  try {
    return await send(cards)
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
    return { row, ...shown, loaded: [shown, stored] }
  }
  const isTyped = (card: ScoreCard<Row>) => !isSame(card, card.loaded[0]!)
  function refreshed(row: Row): ScoreCard<Row> {
    const fresh = untouched(row)
    const stored = fresh.loaded[1]!
    const before = cards.value.find(card => card.row.membersId === row.membersId)
    if (before?.row.assessDate !== row.assessDate || isLocked(row) || !isTyped(before) || isSame(before, stored))
      return fresh
    if (before.loaded.some(known => isSame(known, stored))) return { ...before, row }
    return { ...before, row, loaded: fresh.loaded, isOvertaken: true }
  }
  watch(
    () => answer.data,
    rows => (cards.value = rows?.map(refreshed) ?? []),
  )
  return {
    cards,
    untouched,
    isTyped,
    /** Whether something has been typed that was not sent yet. */
    isUnsent: () => cards.value.some(isTyped),
  }
}
