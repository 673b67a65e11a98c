import { asc, eq } from 'drizzle-orm'
import type { directory } from '../../../contract/directory/endpoints'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import type { Handlers } from '../../core/session'
import { findOrg, findUser } from './service'
import { dictItems } from './tables'

export const directoryHandlers: Handlers<typeof directory> = {
  'GET /User/findById'({ id }, me) {
    const user = must(findUser(id), '用户不存在')
    const own = id === me.id ? {} : { contactInfo: '', birthDate: '' }
    return { ...user, ...own, orgName: findOrg(user.orgId)?.label ?? '' }
  },

  'GET /DataDictType/findByDataDictTypeKey': ({ key = '' }) =>
    db.select().from(dictItems).where(eq(dictItems.dictKey, key)).orderBy(asc(dictItems.sort)).all(),
}
