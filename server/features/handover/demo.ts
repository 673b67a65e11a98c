import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { orgsOf, teamsOf, usersOf, type User } from '../directory/service'
import { plans } from '../plans/tables'
import { handovers } from './tables'

const classes = ['早班', '中班', '夜班']
const bodies: [body: string, unit: string, taskNum: number][] = [
  ['采煤机割煤', '刀', 6],
  ['工作面支护', '架', 40],
  ['转载机清理', '次', 2],
  ['皮带机巡检', '次', 4],
]

/** Each team hands over to the next one of its district, alternately by its leader and by a member. */
export function handoverDemo(): void {
  for (const district of orgsOf('车间')) {
    const teams = teamsOf(district.id)
    const plan = db
      .select()
      .from(plans)
      .all()
      .find(({ orgId }) => orgId === district.id)
    if (!plan) continue
    teams.forEach((team, place) => {
      const next = pick(teams, place + 1)
      const [givers, takers] = [team, next].map(({ id }) => [
        usersOf([id], Role.leader)[0]!,
        usersOf([id], Role.member)[0]!,
      ]) as [User[], User[]]
      for (let days = 0; days < 8; days++) {
        const createdTime = timeAgo(days, '13:40')
        db.insert(handovers)
          .values({
            id: idAt(createdTime),
            taskStatus: Number(days > 3),
            planId: plan.id,
            planName: plan.planName,
            onDutyDate: daysAgo(days),
            onDutyClass: classes[place % 3]!,
            onDutyTeamId: team.id,
            createdBy: pick(givers, days).id,
            createdTime,
            nextShiftDate: daysAgo(days),
            nextShiftClass: classes[(place + 1) % 3]!,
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
            toolList: [
              { toolsId: '', code: 'GJ-001', name: '多参数气体检测仪', specsModel: 'CD4', num: 2, unit: '台' },
            ],
          })
          .run()
      }
    })
  }
}
