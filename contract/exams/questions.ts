/** An option, a blank or a scoring point. The key identifies it within its question. */
export interface Entry {
  key?: string
  value?: string
}

export const QuestionType = { single: 0, multiple: 1, judgement: 2, blanks: 3, short: 4 } as const

/** How an answer was marked. */
export const Verdict = { right: '0', partly: '1', wrong: '2' } as const

/** A question of the day may be a point of knowledge, which is only read. */
export const isPoint = ({ sourceType }: { sourceType: number }) => sourceType === 1

/** The names of the types, by their codes. */
export const typeLabels = ['单选题', '多选题', '判断题', '填空题', '简答题'] as const

/** Reads a list that travels as JSON text. What cannot be read has no entries. */
export function entriesOf(text: string | null | undefined): Entry[] {
  try {
    const read: unknown = JSON.parse(text || '[]')
    return Array.isArray(read) ? read.filter((entry): entry is Entry => typeof entry === 'object' && !!entry) : []
  } catch {
    return []
  }
}

export const keysOf = (entries: readonly Entry[]) => new Set(entries.map(({ key }) => key))
