/*
 * Opens an entry of the drive with the handler that stands under its kind. Folders go back to the
 * caller's function, pictures to an overlay and documents to an address. A video merely sets the
 * returned ref, which the caller has to show.
 */
import { showImagePreview } from 'vant'
import 'vant/es/image-preview/style'
import { ref } from 'vue'
import type { PanFile } from '../../../contract/drive/endpoints'
import { openAddress } from '../../platform/openAddress'
import { downloadOf, linkTo, previewOf } from './files'
import { kindOf } from './kinds'

/** Opens a file as its kind asks for; `video` is what plays in the popup. */
export function useOpen(openFolder: (folder: PanFile) => void) {
  const video = ref<string>()
  // There has to be one entry for each Kind, because openFile calls what it finds without a check.
  const ways = {
    folder: openFolder,
    picture: (file: PanFile) => void showImagePreview({ images: [previewOf(file)], closeable: true }),
    video: (file: PanFile) => void (video.value = downloadOf(file)),
    document: (file: PanFile) => openAddress(linkTo(file)),
  }
  return { video, openFile: (file: PanFile) => ways[kindOf(file)](file) }
}
