import { appInfo } from './appInfo'
import { masked, toast } from './feedback'
import { pickFiles } from './pickFiles'
import { scaledDown } from './scaledDown'

interface Wanted {
  count?: number
  /** Larger pictures are scaled down to this. */ longestSide?: number
  camera?: boolean
  album?: boolean
}

/** Pictures that the user takes or chooses, ready to be sent; none when the picker is closed without a choice. */
export async function pickImages({ count = 1, longestSide = 1280, camera = true, album = true }: Wanted = {}): Promise<
  File[]
> {
  const source = camera && album ? await sourceOfBoth() : camera ? 'camera' : 'album'
  const files = source ? await pickFiles('image/*', { multiple: count > 1, camera: source === 'camera' }) : []
  if (!files.length) return []
  const chosen = files.slice(0, count)
  const pictures = await masked('加载中...', () => inTurn(chosen, longestSide))
  if (files.length > count) toast(`最多选择${count}张图片`)
  if (pictures.length < chosen.length) toast('图片无法识别，请重新选择')
  return pictures
}

/** Pickers offer the camera beside the album by themselves, except in the web view of Android. */
const sourceOfBoth = async () =>
  appInfo.system === 'android' ? (await import('./askForSource')).askForSource() : 'album'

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
