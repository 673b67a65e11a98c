/*
 * Translates pictures between file records, with `fileName` and `filePath`, and the form in which
 * applications store them.
 */
import type { FileRecord } from '../../../contract/core/schema'

/** Applications store pictures as `name` and `url`. */
export interface Proof {
  name?: string
  url: string
}
/**
 * Just the name and the path are carried over, so anything else in a file record is lost on the
 * way there and back.
 */
export const toProofs = (files: FileRecord[]): Proof[] =>
  files.map(({ fileName, filePath }) => ({ name: fileName, url: filePath }))
export const toFiles = (proofs: Proof[]): FileRecord[] =>
  proofs.map(({ name, url }) => ({ fileName: name, filePath: url }))
