/*
 * Answers requests about people: one person, lists and pages of colleagues, and head counts per
 * unit. Lists start from the units asked for, cut down to the caller's reach, and end in `placed`,
 * which turns user rows into colleagues with the names of their units. Only the search by name
 * across the enterprise goes beyond that reach. Head counts and lists with `since` draw on the
 * history of stays, the rest on present membership.
 */
import { and, asc, eq, inArray } from 'drizzle-orm'
import type { Colleague, directory } from '../../../contract/directory/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { mapPage, pageOf } from '../../core/paging'
import { must } from '../../core/refusal'
import { contains } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { allOrgs, chainOf, findOrg, findUser, historyOf, membersOf, reachOf, withinReach, type User } from './service'
import { users } from './tables'

const active = (orgIds: string[], blurry?: string) =>
  and(inArray(users.orgId, orgIds), eq(users.isDisabled, 0), contains(blurry, users.name, users.jobNumber))

/** Adds where each of them works; a team's short name leaves out that of its district. */
function placed(people: User[]): Colleague[] {
  // Kept per unit for one call, so colleagues of the same unit share one walk up the chain.
  const places = new Map<string, Omit<Colleague, 'id' | 'name' | 'jobNumber'>>()
  const placeOf = (orgId: string) => {
    const chain = chainOf(orgId).filter(({ organizationLevel }) => organizationLevel !== '中心')
    const names = chain.map(({ label }) => label)
    // Each name is compared with the full name one level up: 一队 and 一队一班 become 一队-一班. A name
    // equal to the one above would leave nothing, so it stays whole.
    const short = names.map((name, level) =>
      level && name.startsWith(names[level - 1]!) ? name.slice(names[level - 1]!.length) || name : name,
    )
    return { orgId, orgName: findOrg(orgId)?.label ?? '', orgNames: names.join(','), orgShortNames: short.join('-') }
  }
  return people.map(({ id, name, jobNumber, orgId }) => {
    if (!places.has(orgId)) places.set(orgId, placeOf(orgId))
    return { id, name, jobNumber, ...places.get(orgId)! }
  })
}

/** People of these units and all below them, unit by unit. */
function peopleOf(me: Me, orgIds: string[], blurry?: string): Colleague[] {
  const units = withinReach(me, orgIds)
  const found = db.select().from(users).where(active(units, blurry)).orderBy(asc(users.jobNumber)).all()
  // The sort is stable, so people of one unit keep their job number order from the query.
  return placed(found.sort((a, b) => units.indexOf(a.orgId) - units.indexOf(b.orgId)))
}

/** Whoever helps from outside can be of any unit: he is found by his name. */
const foundAnywhere = (blurry: string): Colleague[] =>
  placed(
    db
      .select()
      .from(users)
      .where(
        active(
          allOrgs().map(({ id }) => id),
          blurry,
        ),
      )
      .orderBy(asc(users.jobNumber))
      .limit(100)
      .all(),
  )

export const userHandlers: Handlers<Only<typeof directory, `${string} /User/${string}`>> = {
  'GET /User/findById'({ id }, me) {
    const user = must(findUser(id), '用户不存在')
    const own = id === me.id ? {} : { contactInfo: '', birthDate: '', signatureUrl: '' }
    return { ...user, ...own, orgName: findOrg(user.orgId)?.label ?? '' }
  },

  'GET /User/query'({ orgId: asked, blurry, anywhere, since }, me) {
    const orgId = asked ?? me.orgId
    // Takes precedence over `blurry` and `anywhere`, which are then ignored. People who have left
    // since are included, shown under the unit their row names now.
    if (since) return placed(historyOf(withinReach(me, [orgId]), since).people)
    // Searching everywhere needs some text; with blanks alone it falls back to the unit's own
    // people.
    return anywhere && blurry?.trim() ? foundAnywhere(blurry) : peopleOf(me, [orgId], blurry)
  },
  'GET /User/findAllByOrgId': ({ orgId }, me) => peopleOf(me, [orgId]),
  'GET /User/findByOrgId': ({ id }, me) => peopleOf(me, [id]),
  /** For who receives what somebody asks for: most often he does so himself. */
  'GET /User/findByOrgIdList': ({ ids }, me) =>
    peopleOf(me, ids).sort((a, b) => Number(b.id === me.id) - Number(a.id === me.id)),

  'GET /User/pageQuery': ({ blurry, ...paging }, me) =>
    mapPage(pageOf(users, active(reachOf(me), blurry), paging, [asc(users.jobNumber)]), placed),

  'POST /User/countEveryByOrgIds'(asked, me) {
    // A bare list of ids means today; the object form names its own day.
    const { orgIds, day } = Array.isArray(asked) ? { orgIds: asked, day: today() } : asked
    // A district's figure includes its teams, and somebody who has since moved counts where he was
    // on that day.
    return Object.fromEntries(orgIds.map(id => [id, membersOf(withinReach(me, [id]), day).length]))
  },
}
