/*
 * Fills in eight days of handovers for the teams of each district that has a plan in progress. The
 * tools are created first and read back, since every handover lists three of them. Shifts come
 * from the schedule, and the people from the leader and a member of both teams.
 */
import { isShift } from '../../../contract/scheduling/shifts'
import { Role } from '../../../contract/core/roles'
import { PlanStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { orgsOf, teamsOf, usersOf, type User } from '../directory/service'
import { plans } from '../plans/tables'
import { scheduleOn } from '../scheduling/service'
import { toolsDemo } from './demoTools'
import { handovers, tools } from './tables'

const bodies: [body: string, unit: string, taskNum: number][] = [
  ['采煤机割煤', '刀', 6],
  ['工作面支护', '架', 40],
  ['转载机清理', '次', 2],
  ['皮带机巡检', '次', 4],
]

/** The shifts of a team on a day, the first one first. */
function shiftsOn(teamId: string, date: string): string[] {
  // The schedule can name a shift several times. The set keeps the first of each in the order of
  // the schedule, which decides what counts as first and second.
  const names = [...new Set(scheduleOn(teamId, date).map(({ shiftType }) => shiftType))].filter(isShift)
  // Callers read places 0 and 1, so a day with fewer than two shifts gets both default names.
  return names.length > 1 ? names : ['早班', '中班']
}

/**
 * The first shift of each team hands over to the second one of the next team in its district, alternately by its leader
 * and by a member.
 */
export function handoverDemo(): void {
  toolsDemo()
  const handed = db.select().from(tools).limit(12).all()
  for (const district of orgsOf('车间')) {
    const teams = teamsOf(district.id)
    const plan = db
      .select()
      .from(plans)
      .all()
      .find(({ orgId, planStatus }) => orgId === district.id && planStatus === PlanStatus.Processing.value)
    // Each handover takes the id and name of a plan, so a district without one gets none.
    if (!plan) continue
    teams.forEach((team, place) => {
      const next = pick(teams, place + 1)
      // Leader first, member second: `days` picks between them, so giver and taker have the same
      // role on a day. Every team needs one of each.
      const [givers, takers] = [team, next].map(({ id }) => [
        usersOf([id], Role.leader)[0]!,
        usersOf([id], Role.member)[0]!,
      ]) as [User[], User[]]
      for (let days = 0; days < 8; days++) {
        // Today's shifts are still to be handed over.
        const createdTime = timeAgo(days + 1, '13:40')
        const date = daysAgo(days + 1)
        // The four latest handovers of a team get `taskStatus` 0, the older ones 1. Every second
        // task lacks one unit, such as 39 of 40, and has status 1 instead of 2.
        db.insert(handovers)
          .values({
            id: idAt(createdTime),
            taskStatus: Number(days > 3),
            planId: plan.id,
            planName: plan.planName,
            onDutyDate: date,
            onDutyClass: shiftsOn(team.id, date)[0]!,
            onDutyTeamId: team.id,
            createdBy: pick(givers, days).id,
            createdTime,
            nextShiftDate: date,
            nextShiftClass: shiftsOn(next.id, date)[1]!,
            nextShiftTeamId: next.id,
            nextShiftDirectorId: pick(takers, days).id,
            description: '设备运行正常，顶板完好，注意机尾淋水。',
            taskList: bodies.map(([body, unit, taskNum], index) => ({
              body,
              unit,
              taskNum,
              completedNum: taskNum - (index % 2),
              taskStatus: index % 2 ? 1 : 2,
            })),
            toolList: [0, 3, 7].map((from, index) => {
              // The day shifts the choice: places 0, 3 and 7 for the latest handover, 1, 4 and 8
              // for the one before.
              const { id: toolsId, code, name, specsModel, unit } = pick(handed, from + days)
              return { toolsId, code, name, specsModel, unit, num: 1 + index }
            }),
          })
          .run()
      }
    })
  }
}
