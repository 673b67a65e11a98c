import type { FileRecord } from '../../../contract/core/schema'
import { newId } from '../../core/ids'
import { must } from '../../core/refusal'

/** What has to be written: white space alone says nothing. */
export const written = (text: string | undefined, label: string) => must(text?.trim() || undefined, `${label}不能为空`)

/** Lists of pictures are keyed by their ids. */
export const pictures = (files: FileRecord[] = []) => files.map(file => ({ ...file, id: file.id ?? newId() }))
