/*
 * Fills the demonstration with courses and issues them across districts, teams and neighbours.
 * `learningDemo` stores the course files, has each district's courses added and issued, and then
 * hands over to `studiesDemo`. The lessons of an entry in `issues` are positions in the list of
 * ids that `addCourses` returns for a district.
 */
import { Role } from '../../../contract/core/roles'
import { daysAgo, pick, timeAgo } from '../../core/demo'
import { districtUsersOf, leadersOf, orgsOf, teamsOf, usersOf, type User } from '../directory/service'
import { issueLearning } from '../issuedLearning/service'
import { addCourses, storeCourseFiles } from './demoCourses'
import { studiesDemo } from './demoStudies'

/** What is issued by turns: one course, or several together. */
const issues: { title?: string; lessons: number[] }[] = [
  { lessons: [2] },
  { title: '入井安全知识', lessons: [3, 4, 0] },
  { lessons: [1] },
  { lessons: [5] },
]

/** Districts issue courses to their leaders and teams, and to each other; leaders to their people. */
function issueCourses(): void {
  const districts = orgsOf('车间')
  const courseIds = new Map(districts.map(({ id }) => [id, addCourses(id)]))
  let number = 0
  // The default deadline is worked out before the body raises `number`, so deadline and content
  // are picked by the same number. It counts days ahead.
  const issue = (districtId: string, issuer: User, users: User[], days: number, deadline = pick([180, 12], number)) => {
    const { title, lessons } = pick(issues, number++)
    issueLearning(
      {
        items: lessons.map(lesson => ({ id: courseIds.get(districtId)![lesson]!, kind: 'course' })),
        userIds: users.map(({ id }) => id),
        endTime: `${daysAgo(-deadline)} 23:59:59`,
        title,
      },
      issuer,
      timeAgo(days, '09:20'),
    )
  }

  districts.forEach((district, index) => {
    // Needs at least one user in each district: the first issues, the others receive.
    const [head, ...others] = districtUsersOf(district.id) as [User, ...User[]]
    for (const team of teamsOf(district.id)) {
      const leader = leadersOf(team.id)[0]!
      const members = usersOf([team.id], Role.member)
      for (const days of [1, 6]) issue(district.id, leader, members, days)
      issue(district.id, head, [leader, ...members], 3)
      // A deadline of -6 lies in the past: issued 20 days ago, it ran out 6 days ago.
      issue(district.id, leader, members, 20, -6)
    }
    // The neighbour issues its own courses, so the ids are looked up under its id and not this
    // district's.
    const neighbour = pick(districts, index + 1).id
    for (const days of [2, 5]) issue(neighbour, districtUsersOf(neighbour)[0]!, [head, ...others], days)
    issue(district.id, head, [...others, ...teamsOf(district.id).flatMap(({ id }) => leadersOf(id))], 4)
  })
}

export function learningDemo(): void {
  storeCourseFiles()
  issueCourses()
  studiesDemo()
}
