import { shallowReactive, toRaw } from 'vue'
import type { Envelope } from '../../contract/core/endpoint'
import { error } from '../platform/feedback'
import { getUserId } from './session'

/** The stars and likes that have been switched, by who did it and what they belong to. */
const switched = shallowReactive(new Map<string, { isOn: boolean; at: number }>())
const keyOf = (id: string) => `${getUserId()} ${id}`
/** When each record was first shown. */
const shown = new WeakMap<object, number>()
let moment = 0

/**
 * Whether a star or a like is set, and how many there are: as the record says, or as the user has switched it since. So
 * all that is shown of one thing agrees, also on the pages beneath.
 */
export function markOf(id: string, record: object, isSet: boolean, count = 0): { isOn: boolean; count: number } {
  const read = toRaw(record)
  if (!shown.has(read)) shown.set(read, ++moment)
  const last = switched.get(keyOf(id))
  const isOn = last && last.at > shown.get(read)! ? last.isOn : isSet
  return { isOn, count: count + Number(isOn) - Number(isSet) }
}

const underWay = new Set<string>()

/**
 * Sends the state that is wanted. It shows at once, and goes back when nothing came of it. Answers whether it is done.
 */
export async function turnMark(
  id: string,
  isOn: boolean,
  send: (wanted: { isOn: boolean }) => Promise<Envelope<unknown>>,
): Promise<boolean> {
  const key = keyOf(id)
  if (underWay.has(key)) return false
  underWay.add(key)
  switched.set(key, { isOn, at: ++moment })
  const reply = await send({ isOn }).catch(error)
  underWay.delete(key)
  if (reply?.code === 0) return true
  switched.set(key, { isOn: !isOn, at: moment })
  return false
}
