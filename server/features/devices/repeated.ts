import { refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { namesOf } from '../directory/service'

/** Tells whoever hands in what has been done already who was faster. */
export function refuseRepeated(work: '点检' | '保养', doneBy: string | undefined, me: Me): never {
  const who = doneBy && doneBy !== me.id ? `由${namesOf([doneBy])(doneBy)}` : ''
  refuse(`该设备已${who}完成${work}，请勿重复提交`)
}
