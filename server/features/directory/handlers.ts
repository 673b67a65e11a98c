/*
 * Merges the handlers for people and units into one map and answers dictionary lookups itself,
 * listing the items of one key by their sort number.
 */
import { asc, eq } from 'drizzle-orm'
import type { directory } from '../../../contract/directory/endpoints'
import { db } from '../../core/database'
import type { Handlers } from '../../core/session'
import { orgHandlers } from './orgs'
import { userHandlers } from './people'
import { dictItems } from './tables'

export const directoryHandlers: Handlers<typeof directory> = {
  ...userHandlers,
  ...orgHandlers,

  'GET /DataDictType/findByDataDictTypeKey': ({ key = '' }) =>
    db.select().from(dictItems).where(eq(dictItems.dictKey, key)).orderBy(asc(dictItems.sort)).all(),
}
