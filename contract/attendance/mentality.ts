/** One question about somebody's state of mind. 0: normal, 1: abnormal. */
export interface MentalityItem {
  id: string
  name: string
  state: number
  remark?: string
}

type Answered = Pick<MentalityItem, 'name' | 'state'>

/** 1 if an answer is another one than the standard asks for. */
export const mentalityIsNormal = (answers: readonly Answered[], standard: readonly Answered[]): 0 | 1 =>
  answers.some(({ name, state }) => standard.some(item => item.name === name && item.state !== state)) ? 1 : 0
