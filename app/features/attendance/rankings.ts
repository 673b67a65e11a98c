/*
 * Fetches a ranking of the user's team and turns its rows into one common shape with ready-made
 * text as value. Places are simply counted from 1 in the order of the answer; nothing is sorted
 * here, and equal values get different places.
 */
import { $api } from '../../core/api'
import { getOrgId } from '../../core/session'
import { mapped } from '../../core/useAnswer'

export interface Ranked {
  place: number
  name: string
  avatar: string
  value: string
}

const placed = (rows: Omit<Ranked, 'place'>[]): Ranked[] => rows.map((row, index) => ({ ...row, place: index + 1 }))

/** What the people of the user's team are ranked by, best first. */
export const rankings = {
  score: (assessDate: string) =>
    mapped($api.get('/DailyAssess/findAll', { assessDate, orgId: getOrgId() }), rows =>
      placed(rows.map(({ membersName, score, avatar }) => ({ name: membersName, avatar, value: String(score) }))),
    ),
  // A studyDuration of 90 becomes 1.50分钟.
  study: () =>
    mapped($api.get('/ReUserLearning/queryFromWeek', { orgId: getOrgId() }), rows =>
      placed(
        rows.map(({ name, studyDuration, avatar }) => ({
          name,
          avatar,
          value: `${(studyDuration / 60).toFixed(2)}分钟`,
        })),
      ),
    ),
}
