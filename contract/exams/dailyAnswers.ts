import { entriesOf, keysOf, QuestionType, type Entry } from './questions'

export const wrongReasons = ['有错别字', '题目不准确', '答案解析不正确', '答案不准确', '其他错误'] as const

export interface DailyQuestion {
  type: number
  options: Entry[]
  corrects: Entry[]
}

export const textsOf = (entries: readonly Entry[]) => entries.map(({ value = '' }) => value)

/** What somebody answered: entries as JSON text, or from the older page only their texts, joined by "||". */
export function chosenOf(examOption: string | null | undefined, { type, options }: DailyQuestion): Entry[] {
  if (!examOption) return []
  if (examOption.startsWith('[')) return entriesOf(examOption)
  const texts = examOption.split('||')
  return type === QuestionType.blanks
    ? texts.map(value => ({ value }))
    : options.filter(({ value = '' }) => texts.includes(value))
}

/** A typed answer is one of those that are accepted; of options exactly the right ones have to be chosen. */
export function isRight({ type, corrects }: DailyQuestion, chosen: readonly Entry[]): boolean {
  if (!chosen.length) return false
  if (type === QuestionType.blanks) return chosen.every(({ value = '' }) => textsOf(corrects).includes(value))
  const keys = keysOf(chosen)
  return keys.size === corrects.length && corrects.every(({ key }) => keys.has(key))
}
