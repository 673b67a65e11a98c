import { LearnedState } from '../../../contract/issuedLearning/kinds'
import type { Tone } from '../../components/records/tones'

/** How far somebody is, in words. */
export const learnedStates: Record<number, { label: string; tone: Tone }> = {
  [LearnedState.open]: { label: '未学习', tone: 'orange' },
  [LearnedState.learning]: { label: '学习中', tone: 'blue' },
  [LearnedState.learned]: { label: '已学习', tone: 'grey' },
}
