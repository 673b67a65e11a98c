import { reactive, ref } from 'vue'
import type { Envelope } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { error, success } from '../../platform/feedback'
import { back, stack } from '../../platform/navigator'

/** Applications keep their pictures by `name` and `url`. */
interface Proof { name?: string, url: string }
export const toProofs = (files: FileRecord[]): Proof[] => files.map(({ fileName, filePath }) => ({ name: fileName, url: filePath }))
export const toFiles = (proofs: Proof[]): FileRecord[] => proofs.map(({ name, url }) => ({ fileName: name, filePath: url }))

/** What a request answers. A refusal, whose reason has been shown, fails like a lost connection. */
export async function dataOf<T>(request: Promise<Envelope<T>>): Promise<T> {
  const { code, data } = await request
  if (code !== 0) throw { msg: '' }
  return data
}

/** Fills a form with all that it starts from. With less it must not be sent: it would overwrite what it has not read. */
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

/** The form closes once its application is stored; the page below says so. */
export async function leaveWith(reply: Promise<Envelope<unknown>>, message: string): Promise<void> {
  const form = stack.at(-1)
  const { code } = await reply
  if (code !== 0) return
  if (stack.at(-1) === form) back()
  success(message)
}
