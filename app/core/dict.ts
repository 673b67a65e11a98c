import { ref, type Ref } from 'vue'
import type { DictItem } from '../../contract/directory/endpoints'
import type { Static } from '../../contract/core/schema'
import { toMap } from '../../contract/core/enum'
import { onSignal } from '../platform/signal'
import { $api } from './api'

export type DictItem = Static<typeof DictItem>

/** The dictionaries of the enterprise: code and label pairs, read once while the app runs. */
export const Dict = {
  url: '/DataDictType/findByDataDictTypeKey',

  async getALlItems(key: string): Promise<DictItem[]> {
    const { code, data } = await $api.cget('/DataDictType/findByDataDictTypeKey', `dict_${key}`, { key })
    return code === 0 ? (data ?? []) : []
  },

  getALlItemsMap: async (key: string): Promise<Record<string, string>> => toMap(await Dict.getALlItems(key)),
} as const

/** The labels of a dictionary for `fdict`: empty until they are there. */
export function useDict(key: string): Ref<Record<string, string>> {
  const labels = ref<Record<string, string>>({})
  const load = () =>
    void Dict.getALlItemsMap(key).then(
      map => (labels.value = map),
      () => {
        const stop = onSignal(() => {
          stop()
          load()
        })
      },
    )
  load()
  return labels
}
