import type { FileRecord } from '../../../contract/core/schema'

/** What somebody saw at one of the things that a check looks at. */
export interface Look {
  standardId: string
  /** null: he has not looked. What is sent and stored calls the same `isNormal`. */
  isAbnormal: 0 | 1 | null
  description: string
  imgList: FileRecord[]
  /** 1: put right on the spot. */
  isHandle: number
  /** The fault that he was shown there, or anything else if he was shown none. Unsaid: whatever was known. */
  id?: string
}

interface Known {
  id: string
  description: string
  imgList: FileRecord[]
  isHandle: number
}

const paths = (files: FileRecord[]) => files.map(({ filePath }) => filePath).join()

/** Whether a look only repeats what is known. Without words and pictures it adds nothing to them. */
const repeats = ({ description, imgList, isHandle }: Look, known: Known) =>
  isHandle <= known.isHandle &&
  ((!description.trim() && !imgList.length) ||
    (description.trim() === known.description && paths(imgList) === paths(known.imgList)))

/**
 * What a look means for the thing's fault. `open` is the one that waits to be put right, `shown` the one that
 * the form had: a colleague may have found it since, or put it right.
 */
export function judge(look: Look, open?: Known, shown?: Known): 'nothing' | 'found' | 'found again' | 'put right' {
  if (look.isAbnormal === null) return 'nothing'
  if (!look.isAbnormal) return open && open.id === shown?.id ? 'put right' : 'nothing'
  if (open) return repeats(look, open) ? 'nothing' : 'found again'
  return shown && repeats(look, shown) ? 'nothing' : 'found'
}
