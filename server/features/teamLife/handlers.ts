import { eq } from 'drizzle-orm'
import type { teamLife } from '../../../contract/teamLife/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { must } from '../../core/refusal'
import type { Handlers } from '../../core/session'
import { countOnDuty } from '../attendance/service'
import { findOrg, teamsOf, usersOf } from '../directory/service'
import { teamCultures } from './tables'

export const teamLifeHandlers: Handlers<typeof teamLife> = {
  'GET /TeamCulture/findByOrgId'({ orgId }) {
    const { label } = must(findOrg(orgId), '单位不存在')
    const teamIds = teamsOf(orgId).map(({ id }) => id)
    const culture = db.select().from(teamCultures).where(eq(teamCultures.orgId, orgId)).get()
    return {
      teamEmblem: '',
      teamIdea: '',
      teamGoal: '',
      ...culture,
      name: label,
      dutyNum: countOnDuty(teamIds, today()),
      allNum: usersOf([orgId]).length,
      teamAllNum: usersOf(teamIds).length,
    }
  },
}
