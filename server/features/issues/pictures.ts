import type { FileRecord } from '../../../contract/core/schema'
import { newId } from '../../core/ids'

/** Lists of pictures are keyed by their ids. */
export const pictures = (files: FileRecord[] = []) => files.map(file => ({ ...file, id: file.id ?? newId() }))
