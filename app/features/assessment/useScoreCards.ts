import { ref, watch, type Ref } from 'vue'

/** Somebody's day or month with what has been typed for it. */
export interface ScoreCard<Row> {
  row: Row
  score: string | number
  description: string
  /** The score that it started from. It is sent along, so that a newer one is not replaced. */
  known: number | null
}

interface Scored {
  membersId: string
  assessDate: string
  description: string
}

/** What is changed from another state, since it was read anew, is another change. */
export const startOf = (cards: { known: number | null }[]) => cards.map(({ known }) => known).join()

/** One card for each row. What is typed stays until it is sent, or somebody has got another score. */
export function useScoreCards<Row extends Scored>(
  answer: { data?: Row[] },
  scoreOf: (row: Row) => number | null,
  proposedFor: (row: Row) => string | number = () => '',
) {
  const cards = ref([]) as Ref<ScoreCard<Row>[]>

  const untouched = (row: Row): ScoreCard<Row> => ({
    row,
    score: scoreOf(row) ?? proposedFor(row),
    description: row.description,
    known: scoreOf(row),
  })
  const isTyped = ({ row, score, known, description }: ScoreCard<Row>) =>
    String(score) !== String(known ?? proposedFor(row)) || description !== row.description
  function refreshed(row: Row): ScoreCard<Row> {
    const before = cards.value.find(card => card.row.membersId === row.membersId)
    if (before?.row.assessDate !== row.assessDate || before.known !== scoreOf(row)) return untouched(row)
    return isTyped(before) ? { ...before, row } : untouched(row)
  }
  watch(
    () => answer.data,
    rows => (cards.value = rows?.map(refreshed) ?? []),
  )
  return {
    cards,
    untouched,
    /** Whether something has been typed that was not sent yet. */
    isUnsent: () => cards.value.some(isTyped),
  }
}
