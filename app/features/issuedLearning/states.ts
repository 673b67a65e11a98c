import type { IssuedItems } from '../../../contract/library/records'
import { today } from '../../core/dates'
import { fdate } from '../../core/filters'
import type { Tone } from '../../components/records/tones'

interface State {
  text: string
  tone: Tone
}
type Counts = Pick<IssuedItems, 'endTime' | 'learningUserNum' | 'learningFileNum' | 'numOfUser'>

/** For who issued it: over with its last day, or once everybody has learned everything. */
export function issuerState({ endTime, learningUserNum, learningFileNum, numOfUser }: Counts, day = today()): State {
  const isOver = !!endTime && fdate(endTime) < day
  const isLearned = learningUserNum > 0 && learningUserNum >= learningFileNum * numOfUser
  return isOver || isLearned ? { text: '已完成', tone: 'grey' } : { text: '进行中', tone: 'orange' }
}

/** For who got it, whatever the deadline. */
export function learnerState({ learningUserNum, learningFileNum }: Counts): State {
  if (!learningUserNum) return { text: '未学习', tone: 'green' }
  return learningUserNum < learningFileNum ? { text: '学习中', tone: 'orange' } : { text: '已学习', tone: 'grey' }
}
