import type { Envelope } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { success } from '../../platform/feedback'
import { back } from '../../platform/navigator'

/** Applications keep their pictures by `name` and `url`. */
interface Proof { name?: string, url: string }
export const toProofs = (files: FileRecord[]): Proof[] => files.map(({ fileName, filePath }) => ({ name: fileName, url: filePath }))
export const toFiles = (proofs: Proof[]): FileRecord[] => proofs.map(({ name, url }) => ({ fileName: name, filePath: url }))

/** The form closes once its application is stored; the page below says so. */
export async function leaveWith(reply: Promise<Envelope<unknown>>, message: string): Promise<void> {
  const { code } = await reply
  if (code !== 0) return
  back()
  success(message)
}
