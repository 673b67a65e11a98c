import { reactive, ref } from 'vue'
import type { Envelope } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { error } from '../../platform/feedback'

/** Applications store pictures as `name` and `url`. */
export interface Proof { name?: string, url: string }
export const toProofs = (files: FileRecord[]): Proof[] => files.map(({ fileName, filePath }) => ({ name: fileName, url: filePath }))
export const toFiles = (proofs: Proof[]): FileRecord[] => proofs.map(({ name, url }) => ({ fileName: name, filePath: url }))

/** The data of a reply. Throws when it was refused; the reason has been shown already. */
export async function dataOf<T>(request: Promise<Envelope<T>>): Promise<T> {
  const { code, data } = await request
  if (code !== 0) throw { msg: '' }
  return data
}

/** Loads all that a form starts with. If anything fails the form is not shown: sending it would overwrite data that it has not read. */
export function useStart(fill: () => Promise<void>) {
  const failed = ref(false)
  async function load(): Promise<void> {
    failed.value = false
    await fill().catch((reason) => {
      failed.value = true
      error(reason)
    })
  }
  void load()
  return reactive({ failed, load })
}
