import { reactive } from 'vue'
import type { SplendidMoment } from '../../../contract/teamLife/endpoints'
import { $api, dataOf } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'

/** An album with what people have put into it. */
export function useAlbum(id: string) {
  const moments = reactive({ rows: [] as SplendidMoment[] })
  const readMoments = async () =>
    void (moments.rows = await dataOf($api.get('/SplendidMoment/query', { sourceId: id })))
  const album = useAnswer(async () => {
    const [reply] = await Promise.all([$api.get('/ActivityPhotos/findById', { id }), readMoments()])
    return reply
  })
  return { album, moments, readMoments }
}
