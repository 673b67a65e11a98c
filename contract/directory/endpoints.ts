import { endpoint, fresh } from '../core/endpoint'
import { Code, Day, Id, Maybe, paged, Plus, Several, Some, Text, Type, type Static } from '../core/schema'

/** What everybody may know of a colleague. */
export const Person = Type.Object({ id: Id, name: Text, jobNumber: Text })
export type Person = Static<typeof Person>

/** A colleague with the place where he works: the units from the district down to his own. */
export const Colleague = Plus(Person, { orgId: Id, orgName: Text, orgNames: Text, orgShortNames: Text })
export type Colleague = Static<typeof Colleague>

export const User = Type.Object({
  id: Id,
  name: Text,
  jobNumber: Text,
  avatar: Text,
  /** The motto, not the drawn signature: that is `signatureUrl`. */
  signature: Text,
  gender: Text,
  orgId: Id,
  orgName: Text,
  // Only the user's own.
  signatureUrl: Text,
  contactInfo: Text,
  birthDate: Text,
})

/** A unit of the enterprise: 中心 > 车间 > 班组. */
export const Org = Type.Object({
  id: Id,
  label: Text,
  /** The same as `label`. */
  name: Text,
  organizationLevel: Text,
  /** Empty for a unit at the top. */
  parentId: Text,
  parentName: Text,
  /** The names of the units above, joined by commas. */
  orgNames: Text,
  /** 1: works with schedules, of the shift system `scheduleId`. */
  isSchedule: Code,
  scheduleId: Maybe(Text),
})
export type Org = Static<typeof Org>

export const DictItem = Type.Object({ value: Text, label: Text })

const OrgPath = Type.Object({ orgNameByDelimiter: Text, orgIdByDelimiter: Text })

const Units = Type.Array(Id, { maxItems: 200 })

export const directory = {
  'GET /User/findById': endpoint(Type.Object({ id: Id }), User),
  /** `anywhere`: whoever is searched for by name may work in any unit. */
  /** With `since` also those who have left since that day. */
  'GET /User/query': endpoint(Some({ orgId: Id, blurry: Text, anywhere: Code, since: Day }), Type.Array(Colleague)),
  'GET /User/pageQuery': paged(Some({ blurry: Text }), Colleague),
  'GET /User/findAllByOrgId': endpoint(Type.Object({ orgId: Id }), Type.Array(Colleague)),
  'GET /User/findByOrgId': endpoint(Type.Object({ id: Id }), Type.Array(Colleague)),
  'GET /User/findByOrgIdList': endpoint(Type.Object({ ids: Several(Id) }), Type.Array(Colleague)),
  /** How many people belong to units, today or on a day. */
  'POST /User/countEveryByOrgIds': fresh(
    endpoint(Type.Union([Units, Type.Object({ orgIds: Units, day: Day })]), Type.Record(Text, Code)),
  ),

  'GET /Org/findById': endpoint(Type.Object({ id: Id }), Org),
  'GET /Org/query': endpoint(Some({ parentId: Id, organizationLevel: Text, blurry: Text }), Type.Array(Org)),
  'GET /Org/findByUserId': endpoint(Type.Object({ userId: Id }), Type.Array(Org)),
  'GET /Org/findGroupAndTeam': endpoint(Type.Object({}), Type.Array(Org)),
  'GET /Org/findOrgByParentId': endpoint(Type.Object({ parentId: Id }), Type.Array(Org)),
  'GET /Org/findParentByOrgId': endpoint(Type.Object({ orgId: Id }), Org),
  'GET /Org/findAllParentByOrgId': endpoint(Type.Object({ orgId: Id }), OrgPath),

  'GET /DataDictType/findByDataDictTypeKey': endpoint(Some({ key: Text }), Type.Array(DictItem)),
}
