/*
 * Lists and adds the comments under library items and chapters. Both requests pass the given id
 * through `sourceOf` first, so reading and writing alike are refused where the item, or the item
 * of the chapter, is not published.
 */
import { desc, eq } from 'drizzle-orm'
import type { library } from '../../../contract/library/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { newId } from '../../core/ids'
import { refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers, Only } from '../../core/session'
import { usersById } from '../directory/service'
import { findChapter, findItem } from './items'
import { libraryChapters, libraryComments } from './tables'

/** Comments stand under items, and under the chapters of a series. */
const sourceOf = (id: string) => (findRow(libraryChapters, id) ? findChapter(id) : findItem(id)).id

export const commentHandlers: Handlers<Only<typeof library, `${string} /Comment/${string}`>> = {
  'GET /Comment/query'({ sourceId }) {
    const rows = db
      .select()
      .from(libraryComments)
      .where(eq(libraryComments.sourceId, sourceOf(sourceId)))
      .orderBy(desc(libraryComments.id))
      .all()
    // One lookup for the authors of the whole list, instead of one for each comment.
    const people = usersById(rows.map(({ userId }) => userId))
    return rows.map(comment => {
      // A comment stays in the list when the directory has nobody for its `userId`: name and
      // picture are then empty strings.
      const { name: nickname = '', avatar = '' } = people.get(comment.userId) ?? {}
      return { ...comment, nickname, avatar }
    })
  },

  'POST /Comment/add'({ sourceId, body }, { id: userId }) {
    // Has to come before the insert, which would store an empty body as it is.
    if (!body) refuse('请输入评论内容')
    db.insert(libraryComments)
      .values({ id: newId(), sourceId: sourceOf(sourceId), userId, body, createdTime: now() })
      .run()
  },
}
