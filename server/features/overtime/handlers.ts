/*
 * Takes applications for overtime and tells which hours were approved. A form that is added or
 * updated first passes `noteReplaced`, then `records`, which is given `checked` to examine it and
 * to make the values of the row. The queries for a month and for a day read approved overtime
 * only. Times are stored to the minute, and the month's list adds the seconds again.
 */
import { isDeepStrictEqual } from 'node:util'
import { sum } from '../../../contract/core/amounts'
import { AuditStatus } from '../../../contract/core/recordModel'
import type { overtime, OvertimeForm } from '../../../contract/overtime/endpoints'
import { overtimeHours, refusedHours } from '../../../contract/overtime/hours'
import { monthOf } from '../../core/dates'
import { span } from '../../core/edited'
import { must, refuse } from '../../core/refusal'
import type { Handlers, Me, Visitor } from '../../core/session'
import { recordsOf } from '../approvals/service'
import { districtOf, historyOf, isWithin, readable, scopeOf } from '../directory/service'
import { planOf } from '../plans/service'
import { approvedOvertime, overtimeWithin } from './service'
import { overtimes } from './tables'

/**
 * Cut to 16 characters, `2030-03-05 08:00:00` and `2030-03-05 08:00` are the same, so stored times
 * can be compared as text.
 */
const timesOf = ({ beginTime, endTime }: OvertimeForm) => [beginTime.slice(0, 16), endTime.slice(0, 16)] as const
/**
 * The end is shown without its date, even on the next day: `2030-03-31 22:00～00:06`.
 */
const says = ({ beginTime, endTime }: typeof overtimes.$inferSelect) => `${beginTime}～${endTime.slice(11)}`

function checked(form: OvertimeForm, me: Me, present?: typeof overtimes.$inferSelect) {
  // A missing plan becomes `null`, because an update with `undefined` would leave the old plan in
  // the column.
  const { planId = null, overtimeReason, fliePath } = form
  const [beginTime, endTime] = timesOf(form)
  // The hours follow from the times; what the form says of them is not read.
  const hours = overtimeHours(beginTime, endTime)
  const refusal = refusedHours(hours)
  if (refusal) refuse(refusal)
  if (!overtimeReason.trim()) refuse('请输入加班事由')
  // Whoever has changed districts since still worked for the plan of the old one.
  if (planId && planId !== present?.planId) must(planOf(planId)?.orgId === districtOf(me.orgId).id, '所属计划不存在')
  const values = { planId, beginTime, endTime, overtimeHours: hours, overtimeReason, fliePath }
  // Overtime for some of the same hours that is not yet approved stands in the way. Approved
  // overtime does so only if the new values would change nothing in it; any difference makes the
  // form a correction.
  const repeated = overtimeWithin(me.id, beginTime, endTime).find(
    ({ overtime, state }) =>
      state !== AuditStatus.Pass.value || isDeepStrictEqual({ ...overtime, ...values }, overtime),
  )
  if (repeated) refuse(`${says(repeated.overtime)}已申请加班，请勿重复提交`)
  return values
}

/**
 * The keys of `parts` are the names by which a change is told, as in “加班事由已改为检修”.
 */
const records = recordsOf('加班申请', overtimes, checked, overtime => overtime.overtimeReason, {
  formOf: ({ planId, beginTime, endTime, overtimeReason, fliePath }): OvertimeForm => ({
    ...{ overtimeReason, fliePath, planId: planId ?? undefined },
    ...{ beginTime: `${beginTime}:00`, endTime: `${endTime}:00` },
  }),
  parts: {
    所属计划: { of: ['planId'], says: ({ planId }) => planOf(planId ?? '')?.planName ?? '' },
    加班时间: { of: ['beginTime', 'endTime'], says: span },
    加班事由: ['overtimeReason'],
    附件: { of: ['fliePath'], says: ({ fliePath }) => `${fliePath.length}张` },
  },
  lastDayOf: ({ beginTime }) => beginTime.slice(0, 10),
})

/** What was approved can be corrected by another application, and whoever sends that knows what becomes of it. */
function noteReplaced(form: OvertimeForm, me: Me, addNote: Visitor['addNote']): void {
  const earlier = overtimeWithin(me.id, ...timesOf(form)).map(({ overtime }) => says(overtime))
  if (earlier.length) addNote(`审批通过后，将代替${earlier.join('、')}的加班`)
}

export const overtimeHandlers: Handlers<typeof overtime> = {
  'POST /OvertimeDetai/addAudit'(form, me, { addNote }) {
    // This has to come before `add`, or the new overtime would be found among those that it
    // replaces.
    noteReplaced(form, me, addNote)
    records.add(form, me)
  },
  'PUT /OvertimeDetai/update'(form, me, { addNote }) {
    noteReplaced(form, me, addNote)
    records.update(form, me)
  },
  'GET /OvertimeDetai/findById'({ id }, me) {
    // A plan that is `null` is left out, and the hours go out as text with two decimals, 1 as
    // `1.00`.
    const { planId, ...overtime } = records.read(id, me)
    return { ...overtime, ...(planId && { planId }), overtimeHours: overtime.overtimeHours.toFixed(2) }
  },
  'GET /OvertimeDetai/cancel': records.cancel,
  'DELETE /OvertimeDetai/delete': records.delete,

  'GET /OvertimeDetai/query'({ orgId, date }, me) {
    if (!isWithin(orgId, me.orgId)) return []
    const { first, last } = monthOf(date)
    // People are looked up from the first day of the month, so the list can hold some who belonged
    // to the unit for a part of it only. `unitOf` below then decides for the day on which the
    // overtime began.
    const { people, unitOf } = historyOf(scopeOf(orgId), first)
    const ids = people.map(({ id }) => id)
    return approvedOvertime(ids, first, last).flatMap(({ overtime, ...of }) => {
      const { userId, beginTime, endTime, overtimeReason } = overtime
      const date = beginTime.slice(0, 10)
      const times = { beginTime: `${beginTime}:00`, endTime: `${endTime}:00` }
      return unitOf(userId, date) ? { ...of, date, ...times, overtimeReason } : []
    })
  },

  'GET /OvertimeDetai/queryOne'({ userId, queryDate }, me) {
    // Both a person whom the reader may not see and a day without approved overtime end as `null`,
    // not as 0.
    const worked = readable(me, userId, queryDate) ? approvedOvertime([userId], queryDate) : []
    return { overtimeHours: worked.length ? sum(worked.map(({ overtime }) => overtime.overtimeHours)) : null }
  },
}
