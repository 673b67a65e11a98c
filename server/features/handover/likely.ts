import { and, desc, eq } from 'drizzle-orm'
import type { LikelyHandover } from '../../../contract/handover/endpoints'
import { Role } from '../../../contract/core/roles'
import { PlanStatus } from '../../../contract/core/taskModel'
import { isShift } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { addDays, day, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import type { Me } from '../../core/session'
import { districtOf, teamsOf, usersOf } from '../directory/service'
import { onLeave } from '../leave/service'
import { peoplePlannedIn, timesOf } from '../scheduling/service'
import { givenPlans } from '../tasks/service'
import { workToHandOver } from './progress'
import { handovers } from './tables'

/** The shifts that a team works on these days, with who is on them and when they begin and end. */
const turnsOf = (teamId: string, first: string, last: string) =>
  [
    ...groupBy(
      peoplePlannedIn(teamId, first, last).filter(({ shiftType }) => isShift(shiftType)),
      ({ date, shiftType }) => `${date} ${shiftType}`,
    ).values(),
  ].map(rows => {
    const { date, shiftType } = rows[0]!
    return { teamId, date, shiftType, ...timesOf(rows[0]!), userIds: rows.map(({ userId }) => userId) }
  })

const smallest = <Row>(rows: Row[], measure: (row: Row) => number): Row | undefined =>
  rows.reduce<Row | undefined>((best, row) => (best && measure(best) <= measure(row) ? best : row), undefined)

/** Completes a handover from the schedules: what is chosen stays, and the rest is what goes with it. */
export function likelyHandover(chosen: Partial<LikelyHandover>, me: Me): LikelyHandover {
  const last = db
    .select()
    .from(handovers)
    .where(eq(handovers.createdBy, me.id))
    .orderBy(desc(handovers.id))
    .limit(1)
    .get()

  // A shift is handed over about when it ends.
  const { onDutyDate, onDutyClass } = chosen
  const own = turnsOf(me.orgId, onDutyDate ?? addDays(today(), -1), onDutyDate ?? today()).filter(
    ({ shiftType }) => shiftType === (onDutyClass ?? shiftType),
  )
  const mine = own.filter(({ userIds }) => userIds.includes(me.id))
  const ending = smallest(mine.length ? mine : own, ({ end }) => Math.abs(end - Date.now()))

  const next = nextTurn(chosen, ending?.end ?? Date.now(), last?.nextShiftTeamId, me)
  const team = next ? usersOf([next.teamId]) : []
  const away = onLeave(
    team.map(({ id }) => id),
    next?.date ?? today(),
  )
  const atWork = team.filter(({ id }) => !away.has(id) && next?.userIds.includes(id))
  const director =
    atWork.find(({ role }) => role === Role.leader) ??
    atWork.find(({ id }) => id === last?.nextShiftDirectorId) ??
    atWork[0]

  return {
    planId: chosen.planId ?? (ending && workedOn(ending, me)) ?? '',
    onDutyDate: onDutyDate ?? ending?.date ?? today(),
    onDutyClass: onDutyClass ?? ending?.shiftType ?? '',
    nextShiftTeamId: chosen.nextShiftTeamId ?? next?.teamId ?? '',
    nextShiftDate: chosen.nextShiftDate ?? next?.date ?? '',
    nextShiftClass: chosen.nextShiftClass ?? next?.shiftType ?? '',
    nextShiftDirectorId: chosen.nextShiftDirectorId ?? director?.id ?? '',
  }
}

/**
 * The shift that is at work when another one ends, or else the first after it: of the team that took over the last
 * time, if several are.
 */
function nextTurn(
  { nextShiftTeamId, nextShiftDate, nextShiftClass }: Partial<LikelyHandover>,
  end: number,
  lastTeamId: string | undefined,
  me: Me,
) {
  const rankOf = (teamId: string) => (teamId === lastTeamId ? 0 : teamId === me.orgId ? 2 : 1)
  const around = day(new Date(end))
  const turns = teamsOf(districtOf(me.orgId).id)
    .map(({ id }) => id)
    .filter(id => id === (nextShiftTeamId ?? id))
    .sort((a, b) => rankOf(a) - rankOf(b))
    .flatMap(id => turnsOf(id, nextShiftDate ?? addDays(around, -1), nextShiftDate ?? addDays(around, 1)))
    .filter(turn => turn.end > end && turn.shiftType === (nextShiftClass ?? turn.shiftType))
  return smallest(turns, ({ begin }) => Math.max(begin, end))
}

/** The plans of a shift that somebody has handed over himself. */
const handedBy = (me: Me, { date, shiftType }: { date: string; shiftType: string }) =>
  db
    .select({ planId: handovers.planId })
    .from(handovers)
    .where(and(eq(handovers.createdBy, me.id), eq(handovers.onDutyDate, date), eq(handovers.onDutyClass, shiftType)))
    .all()
    .map(({ planId }) => planId)

/**
 * The plan for which those on a shift were given most to do, or else the one for which they have most to do. What the
 * user has handed over already comes last.
 */
function workedOn(turn: { userIds: string[]; date: string; shiftType: string }, me: Me): string | undefined {
  const { userIds, date } = turn
  const { Processing, Delay, Pause } = PlanStatus
  const plans = givenPlans(me, [Processing.value, Delay.value, Pause.value]).map(({ id }) => id)
  const work = workToHandOver({ userIds, planId: plans, date }, me)
  const handed = handedBy(me, turn)
  const left = work.filter(({ planId }) => !handed.includes(planId!))
  const open = left.length ? left : work
  const ofDay = open.filter(({ isGivenOut }) => isGivenOut)
  const byPlan = groupBy(ofDay.length ? ofDay : open, ({ planId }) => planId)
  return smallest(
    plans.filter(id => byPlan.has(id)),
    id => -byPlan.get(id)!.length,
  )
}
