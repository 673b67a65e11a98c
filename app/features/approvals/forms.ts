import type { Envelope } from '../../../contract/core/endpoint'
import type { FileRecord } from '../../../contract/core/schema'
import { useAnswer } from '../../core/useAnswer'

/** Applications store pictures as `name` and `url`. */
export interface Proof {
  name?: string
  url: string
}
export const toProofs = (files: FileRecord[]): Proof[] =>
  files.map(({ fileName, filePath }) => ({ name: fileName, url: filePath }))
export const toFiles = (proofs: Proof[]): FileRecord[] =>
  proofs.map(({ name, url }) => ({ fileName: name, filePath: url }))

/** The data of a reply. Throws when it was refused; the reason has been shown already. */
export async function dataOf<T>(request: Promise<Envelope<T>>): Promise<T> {
  const { code, data } = await request
  if (code !== 0) throw { msg: '' }
  return data
}

/** Loads all that a form starts with. Until then `Loaded` does not show it: what came late would replace what the user has entered. */
export const useStart = (fill: () => Promise<void>) =>
  useAnswer(async () => {
    await fill()
    return { code: 0, msg: '', data: true }
  })
