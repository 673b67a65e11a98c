import { and, asc } from 'drizzle-orm'
import type { directory, Org as OrgRecord } from '../../../contract/directory/endpoints'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { contains, equals } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { chainOf, districtOf, findOrg, teamsOf, type Org } from './service'
import { orgs } from './tables'

/** Units as they travel, each with the names above it. The same few are above many. */
function described(rows: readonly Org[]): OrgRecord[] {
  const above = new Map<string | null, Org[]>()
  return rows.map(org => {
    if (!above.has(org.parentId)) above.set(org.parentId, org.parentId ? chainOf(org.parentId) : [])
    const chain = above.get(org.parentId)!
    return {
      ...org,
      name: org.label,
      parentId: org.parentId ?? '',
      parentName: chain.at(-1)?.label ?? '',
      orgNames: chain.map(({ label }) => label).join(','),
    }
  })
}

const find = (id: string) => must(findOrg(id), '单位不存在')

function below(parentId?: string, organizationLevel?: string, blurry?: string): OrgRecord[] {
  const where = and(
    equals(orgs.parentId, parentId),
    equals(orgs.organizationLevel, organizationLevel),
    contains(blurry, orgs.label),
  )
  return described(db.select().from(orgs).where(where).orderBy(asc(orgs.sort), asc(orgs.id)).all())
}

/** The names of the units are no secret: everybody sees the whole enterprise. */
export const orgHandlers: Handlers<Only<typeof directory, `${string} /Org/${string}`>> = {
  'GET /Org/findById': ({ id }) => described([find(id)])[0]!,
  'GET /Org/query': ({ parentId, organizationLevel, blurry }) => below(parentId, organizationLevel, blurry),
  'GET /Org/findOrgByParentId': ({ parentId }) => below(parentId),
  /** For choosing whose devices to see: those of other districts are never shown. */
  'GET /Org/findGroupAndTeam'(_, me) {
    const district = districtOf(me.orgId)
    return described([district, ...teamsOf(district.id)])
  },

  /** The teams that somebody deals with are those of the whole district: work and material go from one to the next. */
  'GET /Org/findByUserId': (_, me) => described(teamsOf(districtOf(me.orgId).id)),

  'GET /Org/findParentByOrgId': ({ orgId }) => described([find(must(find(orgId).parentId, '该单位没有上级单位'))])[0]!,

  'GET /Org/findAllParentByOrgId'({ orgId }) {
    const chain = chainOf(find(orgId).id)
    return {
      orgNameByDelimiter: chain.map(({ label }) => label).join('/'),
      orgIdByDelimiter: chain.map(({ id }) => id).join('/'),
    }
  },
}
