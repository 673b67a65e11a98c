import type { Source } from './askForSource'
import { isShell } from './appInfo'
import { masked, toast } from './feedback'
import { pickFiles } from './pickFiles'
import { scaledDown } from './scaledDown'

interface Wanted {
  count?: number
  /** Larger pictures are scaled down to this. */ longestSide?: number
  camera?: boolean
  album?: boolean
  /** They belong together: without one of them there are none. */ isWhole?: boolean
}

/** Pictures that the user takes or chooses, ready to be sent; none when the picker is closed without a choice. */
export async function pickImages({
  count = 1,
  longestSide = 1280,
  camera = true,
  album = true,
  isWhole = false,
}: Wanted = {}): Promise<File[]> {
  const source = camera && album ? await sourceOfBoth() : camera ? 'camera' : 'album'
  const files = source ? await filesFrom(source, count, longestSide) : []
  if (!files.length) return []
  const chosen = files.slice(0, count)
  const pictures = await masked('加载中...', () => inTurn(chosen, longestSide))
  // Some albums let people tick more.
  if (files.length > count)
    toast(count === 1 ? '只能选择一张图片，已使用第一张' : `最多选择${count}张图片，已使用前${count}张`)
  if (pictures.length === chosen.length) return pictures
  toast('图片无法识别，请重新选择')
  return isWhole ? [] : pictures
}

/** The pickers of browsers offer the camera beside the album by themselves. */
const sourceOfBoth = async () => (isShell ? (await import('./askForSource')).askForSource() : 'album')

const filesFrom = async (source: Source, count: number, longestSide: number) =>
  isShell
    ? (await import('./phoneFiles')).takePictures(source, count, longestSide)
    : pickFiles('image/*', { multiple: count > 1, camera: source === 'camera' })

/** One after another: nine photos at once are more than a small phone can hold. */
async function inTurn(files: File[], longestSide: number): Promise<File[]> {
  const pictures: File[] = []
  for (const file of files) {
    const picture = await scaledDown(file, longestSide)
    if (picture) pictures.push(picture)
  }
  return pictures
}

export const pickVideo = async (): Promise<File | undefined> => (await pickFiles('video/*'))[0]
