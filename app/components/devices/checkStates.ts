import type { Tone } from '../records/tones'

/** What a record says of one thing: nobody may have looked at it. */
export const checkState = (isNormal: number | null): { label: string; tone: Tone } =>
  isNormal === null
    ? { label: '未检', tone: 'grey' }
    : isNormal
      ? { label: '异常', tone: 'red' }
      : { label: '正常', tone: 'blue' }
