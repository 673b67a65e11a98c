/*
 * Fills the demo database with the questions on fitness for work and with roll calls for the
 * teams, built from the planned days that the service reads. Teams, people, attendance types and
 * schedules have to be there before it runs, and a team without a leader makes it fail.
 */
import { REST } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { daysAgo, fill, historyOf, idAt, timeAgo } from '../../core/demo'
import { leadersOf, orgsOf, usersOf } from '../directory/service'
import { attendanceTypesById, ON_DUTY, REST_DAY } from '../leave/service'
import { shiftsOf, systemOf } from '../scheduling/service'
import { daysOf } from './service'
import { attendances, mentalities } from './tables'

const questions = [
  '精神饱满，无疲劳困倦',
  '班前未饮酒',
  '情绪稳定，无明显波动',
  '休息充足，睡眠良好',
  '身体无不适，未带病上岗',
  '家中无突发事件影响工作',
]

/**
 * Roll calls for as long as there are schedules: most people are at work, some are late, some on leave. Today the first
 * shift has been called.
 */
export function attendanceDemo(): void {
  db.insert(mentalities)
    .values(questions.map((name, sort) => ({ id: `mentality-${sort + 1}`, name, state: 0, sort })))
    .run()

  const typeIds = new Map([...attendanceTypesById().values()].map(({ name, id }) => [name, id]))
  for (const { id: orgId } of orgsOf('班组')) {
    const people = usersOf([orgId])
    const createdBy = leadersOf(orgId)[0]!.id
    const firstShift = shiftsOf(systemOf(orgId) ?? '')[0]?.name ?? ''
    const called = daysOf(people, daysAgo(historyOf(orgId)), daysAgo(0)).filter(
      ({ date, shiftType }) => date < daysAgo(0) || shiftType === firstShift,
    )
    fill(
      attendances,
      called.map(({ user, date, shiftType, leave }, index) => {
        const createdTime = `${date} 07:40:00`
        // The index counts through the team's whole list, so positions 5, 28 and 51 are late,
        // unless that day is a rest day.
        const usual = shiftType === REST ? REST_DAY : index % 23 === 5 ? '迟到' : ON_DUTY
        // Leave wins over the usual type. Fitness is null for leave and rest; otherwise 1 marks an
        // answer off the standard, at positions 40, 137 and so on.
        return {
          id: idAt(createdTime),
          userId: user.id,
          orgId,
          date,
          shiftType,
          attendanceId: leave?.id ?? typeIds.get(usual)!,
          mentalityIsNormal: leave || shiftType === REST ? null : Number(index % 97 === 40),
          createdBy,
          createdTime: date === daysAgo(0) ? timeAgo(0, '07:40') : createdTime,
        }
      }),
    )
  }
}
