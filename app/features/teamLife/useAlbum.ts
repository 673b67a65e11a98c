/*
 * Loads an album and its moments side by side. The moments live in a reactive object of their own,
 * so that `readMoments` can refresh them without asking for the album again.
 */
import { reactive } from 'vue'
import type { SplendidMoment } from '../../../contract/teamLife/endpoints'
import { $api, dataOf } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'

/** An album with what people have put into it. */
export function useAlbum(id: string) {
  const moments = reactive({ rows: [] as SplendidMoment[] })
  async function readMoments(): Promise<void> {
    moments.rows = await dataOf($api.get('/SplendidMoment/query', { sourceId: id }))
  }
  async function read() {
    const [reply] = await Promise.all([$api.get('/ActivityPhotos/findById', { id }), readMoments()])
    return reply
  }
  // An empty id sends no request at all.
  const album = useAnswer(() => (id ? read() : undefined))
  return { album, moments, readMoments }
}
