/*
 * Decides from isDir and the ending how an entry of the drive is treated and which icon it gets.
 * The folder test comes first, so a folder's ending never counts. Endings are compared in lower
 * case, and the picture and video lists feed both lookups, which keeps kind and icon in step.
 */
import type { PanFile } from '../../../contract/drive/endpoints'

const pictures = ['jpg', 'jpeg', 'png', 'gif', 'webp', 'bmp']
const videos = ['mp4', 'avi', 'mpg', 'mov', 'swf', 'm4v', 'webm']

/** The endings of each kind of file. */
export const fileTypeMap = () =>
  new Map([
    ['图片', pictures],
    ['视频', videos],
  ])

const icons: Record<string, string[]> = {
  dir: ['dir'],
  word: ['doc', 'docx'],
  excel: ['xls', 'xlsx', 'csv'],
  ppt: ['ppt', 'pptx'],
  pdf: ['pdf'],
  text: ['txt', 'md', 'log'],
  zip: ['zip', 'rar', '7z'],
  image: pictures,
  video: videos,
}
const iconOf = (name: string) => `/static/images/file/${name}.svg`

/** The icon of a folder ("dir") and of each ending. */
export const fileImgMap = () =>
  new Map(Object.entries(icons).flatMap(([name, keys]) => keys.map(key => [key, iconOf(name)] as const)))

export type Kind = 'folder' | 'document' | 'picture' | 'video'

/**
 * Both maps are built once for the lookups here, while other callers of the functions get new
 * maps.
 */
const kinds = fileTypeMap()
const images = fileImgMap()

export function kindOf({ isDir, extendName }: PanFile): Kind {
  const ending = extendName.toLowerCase()
  if (isDir === 1) return 'folder'
  if (kinds.get('图片')!.includes(ending)) return 'picture'
  return kinds.get('视频')!.includes(ending) ? 'video' : 'document'
}

export const pictureOf = (file: PanFile) =>
  images.get(file.isDir === 1 ? 'dir' : file.extendName.toLowerCase()) ?? iconOf('file_unknown')

/**
 * The ending keeps its case here, and a folder or a file without an ending gives an empty text.
 */
export const endingOf = ({ isDir, extendName }: PanFile) => (isDir !== 1 && extendName ? `.${extendName}` : '')

const units = ['B', 'KB', 'MB', 'GB', 'TB']

/** Larger units are told with more decimals. */
export function sizeText(bytes: number): string {
  // At least 1 byte is assumed because the logarithm of 0 is minus infinity. The tiny addend keeps
  // an exact power of 1024 from being rounded down to the smaller unit, and the upper limit stops
  // at TB.
  const power = Math.min(units.length - 1, Math.floor(Math.log(Math.max(1, bytes)) / Math.log(1024) + 1e-12))
  return (bytes / 1024 ** power).toFixed(Math.max(0, power - 1)) + units[power]
}
