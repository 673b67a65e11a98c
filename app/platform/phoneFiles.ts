import { Capacitor } from '@capacitor/core'
import { appInfo } from './appInfo'
import type { Source } from './askForSource'
import { error } from './feedback'
import { whilePicking } from './shown'
import { offerSettings } from './permissions'

/** What lies on the phone reaches the page under an address of the shell's own. */
async function fileAt(address: string, name: string, type?: string): Promise<File> {
  const answer = await fetch(address)
  const content = await answer.blob()
  // An iPhone gives no status with videos and sound.
  if (!(answer.ok || answer.status === 0) || !content.size) throw new Error(`cannot be read: ${name}`)
  return new File([content], name, { type: type || content.type })
}

/** Pickers fail when they are closed without a choice, and when the user has forbidden them. */
const chosen = (pick: () => Promise<File[]>) =>
  whilePicking(pick).catch((reason: unknown) => {
    const text = String(reason)
    if (/denied|permission/i.test(text)) void offerSettings('需要相机和相册权限')
    else if (!/cancel|no image picked/i.test(text)) {
      console.error(reason)
      error('无法读取所选文件，请重试')
    }
    return []
  })

/**
 * Pictures from the phone's camera, already as small as they will be sent, or from its album, where long ones would
 * become too narrow to read.
 */
export const takePictures = (source: Source, limit: number, longestSide: number) =>
  chosen(async () => {
    const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
    const look = { quality: 90, correctOrientation: true }
    const size = { width: longestSide, height: longestSide }
    const photos =
      source === 'camera'
        ? [await Camera.getPhoto({ ...look, ...size, resultType: CameraResultType.Uri, source: CameraSource.Camera })]
        : (await Camera.pickImages({ ...look, limit })).photos
    return Promise.all(photos.map(({ webPath, format }, index) => fileAt(webPath!, `photo${index + 1}.${format}`)))
  })

export const pickPhoneFiles = (accept: string, multiple = false) =>
  chosen(async () => {
    const { FilePicker } = await import('@capawesome/capacitor-file-picker')
    const limit = multiple ? 0 : 1
    // Endings are no types: who asks for them gets all files to choose from.
    const types = accept.split(',').map(type => type.trim())
    const { files } =
      // On Android it asks old albums, whose files no other app may read.
      accept === 'video/*' && appInfo.system === 'ios'
        ? await FilePicker.pickVideos({ limit })
        : await FilePicker.pickFiles({ limit, types: types.every(type => type.includes('/')) ? types : undefined })
    return Promise.all(files.map(({ path, name, mimeType }) => fileAt(Capacitor.convertFileSrc(path!), name, mimeType)))
  })
