import type { MediaFile } from '../../../contract/teamLife/endpoints'
import { $api, isDone } from '../../core/api'
import { once } from '../../core/guards'
import { error, masked, success } from '../../platform/feedback'
import { pickImages, pickVideo } from '../../platform/pickImages'

const MOST = 200

/** Uploads what the user picks, all or nothing, and puts it into the album as one moment. */
export function usePosting(albumId: string, posted: () => unknown) {
  async function post(files: File[], fileTypeName: MediaFile['fileTypeName']): Promise<void> {
    if (!files.length) return
    try {
      const isPosted = await masked('上传中', async () => {
        const stored = await Promise.all(files.map(file => $api.upload(file)))
        const entries = stored.map(file => ({ ...file, fileTypeName }))
        const media = fileTypeName === 'IMAGE' ? { images: entries } : { videos: entries }
        return isDone($api.payload('/SplendidMoment/add', { sourceId: albumId, ...media }))
      })
      if (!isPosted) return
      success('发布成功')
      posted()
    } catch (reason) {
      error(reason)
    }
  }

  return {
    chooseImage: once(async (count: number) => post(await pickImages({ count }), 'IMAGE')),
    chooseVideo: once(async () => {
      const video = await pickVideo()
      if (video && video.size > MOST << 20) return error(`视频不能超过${MOST}MB`)
      await post(video ? [video] : [], 'VIDEO')
    }),
  }
}
