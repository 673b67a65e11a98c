import { ref, type Ref } from 'vue'
import type { DictItem } from '../../contract/directory/endpoints'
import type { Static } from '../../contract/core/schema'
import { toMap } from '../../contract/core/enum'
import { useRetry } from '../platform/page'
import { $api, dataOf } from './api'

export type DictItem = Static<typeof DictItem>

/** The dictionaries of the enterprise: code and label pairs, read once while the app runs. */
export const Dict = {
  url: '/DataDictType/findByDataDictTypeKey',

  getALlItems: async (key: string): Promise<DictItem[]> =>
    (await dataOf($api.cget('/DataDictType/findByDataDictTypeKey', `dict_${key}`, { key }))) ?? [],

  getALlItemsMap: async (key: string): Promise<Record<string, string>> => toMap(await Dict.getALlItems(key)),
} as const

/** The labels of a dictionary for `fdict`: empty until they are there. */
export function useDict(key: string): Ref<Record<string, string>> {
  const labels = ref<Record<string, string>>({})
  let hasFailed = false
  async function load(): Promise<void> {
    hasFailed = false
    try {
      labels.value = await Dict.getALlItemsMap(key)
    } catch {
      hasFailed = true
    }
  }
  useRetry(() => hasFailed, load)
  void load()
  return labels
}
