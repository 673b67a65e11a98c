/*
 * Lets people publish activity albums, fill them with pictures or videos, and like what others
 * have put in. Requests enter through albumHandlers; stored rows go back through described or
 * momentsOf, which look up names, share counts and likes once for a whole list instead of row by
 * row. Albums, moments and likes are tied together by id alone, so handlers look a record up
 * before they add to it, and deleting an album clears what hangs from it step by step.
 */
import { and, count, countDistinct, desc, eq, inArray, sql } from 'drizzle-orm'
import type { ActivityPhotos, teamLife } from '../../../contract/teamLife/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, period } from '../../core/forms'
import { newId } from '../../core/ids'
import { mapPage, pageOf } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { namesOf, usersById } from '../directory/service'
import { like, likesOf } from './likes'
import { albums, likes, moments } from './tables'

const albumOf = (id: string) => must(findRow(albums, id), '活动不存在或已删除')

function described(rows: (typeof albums.$inferSelect)[]): ActivityPhotos[] {
  // Counts people, not moments: three moments by two people give 2. An album without moments forms
  // no group here, hence the fallback to 0 below.
  const shares = db
    .select({ id: moments.albumId, people: countDistinct(moments.createdBy) })
    .from(moments)
    .where(
      inArray(
        moments.albumId,
        rows.map(({ id }) => id),
      ),
    )
    .groupBy(moments.albumId)
    .all()
  const nameOf = namesOf(rows.map(({ createdBy }) => createdBy))
  return rows.map(album => ({
    ...album,
    createdName: nameOf(album.createdBy),
    shareNum: shares.find(({ id }) => id === album.id)?.people ?? 0,
  }))
}

function momentsOf(albumId: string, me: Me) {
  // Sorted by id, not by createdTime, so newest first holds as long as later moments get greater
  // ids.
  const rows = db.select().from(moments).where(eq(moments.albumId, albumId)).orderBy(desc(moments.id)).all()
  const nameOf = namesOf(rows.map(({ createdBy }) => createdBy))
  const likesFor = likesOf(
    rows.map(({ id }) => id),
    me,
  )
  return rows.map(({ id, cover, createdBy, files }) => ({
    id,
    sourceId: albumId,
    cover,
    author: nameOf(createdBy),
    images: files.filter(({ fileTypeName }) => fileTypeName === 'IMAGE'),
    videos: files.filter(({ fileTypeName }) => fileTypeName === 'VIDEO'),
    ...likesFor(id),
  }))
}

function receivedLikes(me: Me, { page, size }: { page: number; size: number }) {
  const mine = eq(moments.createdBy, me.id)
  // Likes of manuscripts sit in the same table. The inner join drops them, because their sourceId
  // matches no moment.
  const joined = eq(moments.id, likes.sourceId)
  // Likes given at the same time are ordered by moment and user. That pair is unique, so the order
  // is fixed and no like repeats or vanishes between pages. Pages count from 0: page 2 of size 20
  // skips 40 rows.
  const rows = db
    .select({ like: likes, moment: moments })
    .from(likes)
    .innerJoin(moments, joined)
    .where(mine)
    .orderBy(desc(likes.createdTime), desc(moments.id), desc(likes.userId))
    .limit(size)
    .offset(page * size)
    .all()
  // Needs the same join and condition as the page above, or the total would not fit the rows. A
  // count without grouping yields exactly one row, even for no likes.
  const totalElements = db.select({ rows: count() }).from(likes).innerJoin(moments, joined).where(mine).get()!.rows
  const people = usersById(rows.map(({ like }) => like.userId))
  const content = rows.map(({ like, moment }) => ({
    id: `${moment.id}-${like.userId}`,
    author: people.get(like.userId)?.name ?? '',
    authorAvatar: people.get(like.userId)?.avatar ?? '',
    createdTime: like.createdTime,
    images: moment.files,
  }))
  // With 20 likes and size 10, page 1 is the last: 2 * 10 >= 20. With 21 it is not.
  return { content, number: page, last: (page + 1) * size >= totalElements, totalElements }
}

export const albumHandlers: Handlers<
  Only<typeof teamLife, `${string} /${'ActivityPhotos' | 'SplendidMoment'}/${string}`>
> = {
  'GET /ActivityPhotos/pageQuery': ({ blurry, createdBy, ...paging }) =>
    mapPage(
      pageOf(albums, and(contains(blurry, albums.title), equals(albums.createdBy, createdBy)), paging),
      described,
    ),

  'GET /ActivityPhotos/findById': ({ id }) => described([albumOf(id)])[0]!,

  'GET /ActivityPhotos/addBrowseTimes': ({ id }) =>
    void db
      .update(albums)
      .set({ browseTimes: sql`${albums.browseTimes} + 1` })
      .where(eq(albums.id, id))
      .run(),

  'POST /ActivityPhotos/add'({ title, introduction, mapUrl, ...days }, me) {
    // The values are worked out before the insert runs, so a refused title, introduction or period
    // leaves nothing behind. The owner comes from the session, not from the request.
    db.insert(albums)
      .values({
        id: newId(),
        title: filled(title, '请填写主题名称'),
        introduction: filled(introduction, '请填写活动简介'),
        mapUrl,
        ...period(days, '结束日期不能早于开始日期'),
        createdTime: now(),
        createdBy: me.id,
      })
      .run()
  },

  'DELETE /ActivityPhotos/deleteById'({ id }, me) {
    if (albumOf(id).createdBy !== me.id) refuse('只能删除自己发布的活动')
    const ofAlbum = eq(moments.albumId, id)
    // Likes go first, since the subquery finds them through the moments. Once the moments were
    // gone it would match nothing and the likes would stay.
    db.delete(likes)
      .where(inArray(likes.sourceId, db.select({ id: moments.id }).from(moments).where(ofAlbum)))
      .run()
    db.delete(moments).where(ofAlbum).run()
    db.delete(albums).where(eq(albums.id, id)).run()
  },

  'GET /SplendidMoment/query': ({ sourceId }, me) => momentsOf(albumOf(sourceId).id, me),

  'POST /SplendidMoment/add'({ sourceId, images = [], videos = [] }, me) {
    const album = albumOf(sourceId)
    // Refuses both and neither: the two flags are equal when pictures and videos are both there or
    // both absent. Two pictures and no video give true and false, and pass.
    if (!!images.length === !!videos.length) refuse('请选择照片或一个视频')
    db.insert(moments)
      .values({
        id: newId(),
        albumId: album.id,
        createdBy: me.id,
        createdTime: now(),
        files: [
          ...images.map(file => ({ ...file, fileTypeName: 'IMAGE' as const })),
          ...videos.map(file => ({ ...file, fileTypeName: 'VIDEO' as const })),
        ],
      })
      .run()
  },

  'GET /SplendidMoment/giveAlike': ({ id, isOn }, me) =>
    like(must(findRow(moments, id), '内容不存在或已删除').id, me, isOn),

  'GET /SplendidMoment/likePageQuery': (paging, me) => receivedLikes(me, paging),
}
