/** A score as it is typed: up to nine digits with two decimals. Of less than 1 it may have more zeros at its end. */
export const isScore = (score: string | number) => /^(\d{1,9}(\.\d{1,2})?|0\.\d?0*)$/.test(String(score))

/** Whether there is a score at all. */
export const isGiven = (score: string | number | null | undefined): score is string | number =>
  String(score ?? '') !== '' && Number(score) >= 0

export const SCORE_RULE = '只能输入数字且最多两位小数'
