import { shallowRef, type ShallowRef } from 'vue'
import type { Envelope } from '../../../contract/core/endpoint'
import { error } from '../../platform/feedback'

/** Loads a record once, when the page opens. */
export function useRecord<T>(request: Promise<Envelope<T>>): ShallowRef<T | undefined> {
  const record = shallowRef<T>()
  request.then(({ code, data }) => {
    if (code === 0) record.value = data
  }, error)
  return record
}
