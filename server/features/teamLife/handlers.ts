/*
 * Answers the requests about a unit's culture, its published stories, and a person's own
 * innovations and honours, and takes in the album handlers to cover the whole contract. Lists and
 * single records go through the same function, published or reported, so both have the same shape.
 * Innovations and honours are always narrowed to the user of the session, while stories are open
 * to all readers and only the like state differs between them.
 */
import { and, asc, desc, eq } from 'drizzle-orm'
import type { PublicityManuscript, teamLife } from '../../../contract/teamLife/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { mapPage, pageOf } from '../../core/paging'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, notAfter, notBefore } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { countsOf } from '../attendance/service'
import { findOrg, membersOf, namesOf, teamsOf } from '../directory/service'
import { shownDay } from '../workDays/service'
import { albumHandlers } from './albums'
import { like, likesOf } from './likes'
import { honours, innovations, manuscripts, teamCultures } from './tables'

const manuscriptOf = (id: string) => must(findRow(manuscripts, id), '稿件不存在或已撤下')

/**
 * The likes of all rows are fetched in one query, then read per row. The result depends on the
 * reader, since liked tells whether he is among them. A unit that can't be found leaves its name
 * empty instead of failing the list.
 */
function published(rows: (typeof manuscripts.$inferSelect)[], me: Me): PublicityManuscript[] {
  const likesFor = likesOf(
    rows.map(({ id }) => id),
    me,
  )
  return rows.map(row => ({ ...row, orgName: findOrg(row.orgId)?.label ?? '', ...likesFor(row.id) }))
}

function reported(rows: (typeof innovations.$inferSelect)[]) {
  const nameOf = namesOf(rows.map(({ userId }) => userId))
  return rows.map(row => ({ ...row, orgName: findOrg(row.orgId)?.label ?? '', creator: nameOf(row.userId) }))
}

/**
 * The paged lists sort by time and then by id, so records of the same time keep their order from
 * page to page.
 */
export const teamLifeHandlers: Handlers<typeof teamLife> = {
  ...albumHandlers,

  'GET /TeamCulture/findByOrgId'({ orgId }, me) {
    // Checked before anything is counted, so an unknown unit is refused instead of shown with
    // zeros.
    const { label } = must(findOrg(orgId), '单位不存在')
    // The day's entries for the teams of this unit, from which both dutyNum and teamAllNum are
    // taken. allNum counts the members of the unit itself.
    const teams = shownDay(
      teamsOf(orgId).map(({ id }) => id),
      today(),
      me,
    )
    // Undefined for a unit that has no row yet. Spreading it then adds nothing, and the empty
    // texts below remain.
    const culture = db.select().from(teamCultures).where(eq(teamCultures.orgId, orgId)).get()
    return {
      teamEmblem: '',
      teamIdea: '',
      teamGoal: '',
      ...culture,
      name: label,
      dutyNum: countsOf(teams).requiredNumber,
      allNum: membersOf([orgId], today()).length,
      teamAllNum: teams.length,
    }
  },

  'GET /PublicityManuscript/pageQuery': ({ blurry, ...paging }, me) =>
    mapPage(
      pageOf(manuscripts, contains(blurry, manuscripts.name, manuscripts.author), paging, [
        desc(manuscripts.publishTime),
        desc(manuscripts.id),
      ]),
      rows => published(rows, me),
    ),
  'GET /PublicityManuscript/findById': ({ id }, me) => published([manuscriptOf(id)], me)[0]!,
  'GET /PublicityManuscript/giveAlike': ({ id, isOn }, me) => like(manuscriptOf(id).id, me, isOn),

  // Everybody sees his own, whatever id came along.
  'GET /InnovateRecord/pageQuery': ({ reportStartTime, reportEndTime, page, size }, me) =>
    mapPage(
      pageOf(
        innovations,
        and(
          eq(innovations.userId, me.id),
          notBefore(innovations.reportTime, reportStartTime),
          notAfter(innovations.reportTime, reportEndTime),
        ),
        { page, size },
        [desc(innovations.reportTime), desc(innovations.id)],
      ),
      reported,
    ),
  'GET /InnovateRecord/findById'({ id }, me) {
    const record = findRow(innovations, id)
    // A missing record and somebody else's both turn into a false value here and get the same
    // message, so the answer doesn't reveal that the id exists.
    return reported([must(record?.userId === me.id && record, '创新记录不存在')])[0]!
  },
  'GET /HonorMedal/userQuery': ({ beginTime, endTime }, me) =>
    db
      .select()
      .from(honours)
      .where(
        and(eq(honours.userId, me.id), notBefore(honours.awardTime, beginTime), notAfter(honours.awardTime, endTime)),
      )
      .orderBy(desc(honours.awardTime), asc(honours.id))
      .all(),
}
