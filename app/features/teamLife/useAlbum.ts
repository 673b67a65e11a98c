import { reactive } from 'vue'
import type { SplendidMoment } from '../../../contract/teamLife/endpoints'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'

/** An album with what people have put into it. */
export function useAlbum(id: string) {
  const moments = reactive({ rows: [] as SplendidMoment[] })
  async function readMoments(): Promise<void> {
    const { code, data } = await $api.get('/SplendidMoment/query', { sourceId: id })
    if (code === 0) moments.rows = data
  }
  async function read() {
    const [reply] = await Promise.all([$api.get('/ActivityPhotos/findById', { id }), readMoments()])
    return reply
  }
  const album = useAnswer(() => (id ? read() : undefined))
  return { album, moments, readMoments }
}
