import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { orgsOf, usersOf } from '../directory/service'
import { onLeave } from '../leave/service'
import { attendances } from './tables'

/** A month of roll calls: most people are at work, some are late, some on leave. */
export function attendanceDemo(): void {
  for (const { id: orgId } of orgsOf('班组')) {
    const people = usersOf([orgId])
    for (let days = 0; days < 31; days++) {
      const date = daysAgo(days)
      const away = onLeave(
        people.map(({ id }) => id),
        date,
      )
      const createdTime = timeAgo(days, '05:40')
      db.insert(attendances)
        .values(
          people
            .filter((_, index) => (index + days) % 7 !== 6)
            .map(({ id: userId }, index) => ({
              id: idAt(createdTime),
              userId,
              orgId,
              date,
              createdTime,
              shiftType: pick(['早班', '中班', '夜班'], index),
              attendanceId:
                away.get(userId)?.id ?? ((index + days) % 23 === 5 ? 'attendance-type-4' : 'attendance-type-1'),
            })),
        )
        .run()
    }
  }
}
