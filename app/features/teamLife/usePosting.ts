/*
 * Lets the user pick images or one video, uploads the files and adds them to an album as a single
 * moment. Both choosers end in `post`, which stops at the first step without a result, so `posted`
 * runs only after a confirmed post.
 */
import type { MediaFile } from '../../../contract/teamLife/endpoints'
import { useUploadAll } from '../../components/forms/useUploadAll'
import { $api } from '../../core/api'
import { once } from '../../core/guards'
import { insistOn } from '../../core/insist'
import { error, success } from '../../platform/feedback'
import { pickImages, pickVideo } from '../../platform/pickImages'

/**
 * In MiB: shifted by 20 bits, 200 becomes 209,715,200 bytes, and a video of just that size still
 * passes.
 */
const MOST = 200

/** Puts what the user picks into the album as one moment: all or nothing. */
export function usePosting(albumId: string, posted: () => unknown) {
  const uploadAll = useUploadAll()

  const post = once(async (files: File[], fileTypeName: MediaFile['fileTypeName']) => {
    if (!files.length) return
    const stored = await uploadAll(files)
    if (!stored) return
    const entries = stored.map(file => ({ ...file, fileTypeName }))
    // A moment has either `images` or `videos`, never both.
    const moment = { sourceId: albumId, ...(fileTypeName === 'IMAGE' ? { images: entries } : { videos: entries }) }
    const isPosted = await insistOn(
      options => $api.payload('/SplendidMoment/add', moment, options),
      '网络连接失败，内容可能已经发布。重试不会重复发布',
    )
    if (!isPosted) return
    success('发布成功')
    posted()
  })

  return {
    chooseImage: async (count: number) => post(await pickImages({ count, isWhole: true }), 'IMAGE'),
    async chooseVideo(): Promise<void> {
      const video = await pickVideo()
      if (video && video.size > MOST << 20) return error(`视频不能超过${MOST}MB`)
      // A cancelled choice becomes an empty list, on which `post` returns silently.
      await post(video ? [video] : [], 'VIDEO')
    },
  }
}
