import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { allOrgs, districtUsersOf, leadersOf, usersOf } from '../directory/service'
import { distributions, distributionUsers } from './tables'

const courses = [
  { title: '《煤矿安全规程》顶板管理专题', courseType: '安全规程', fileNum: 1 },
  { title: '采煤机操作与日常保养', courseType: '设备操作', fileNum: 1 },
  { title: '冬季“三防”安全知识', courseType: '安全规程', fileNum: 3, isPackage: 1 },
]

/** Districts issue courses to their leaders and teams, leaders to their people; the safety centre to the districts. */
export function learningDemo(): void {
  let number = 0
  const issue = (issuedBy: string, userIds: string[], days: number, isExpired = false) => {
    const course = pick(courses, number++)
    const createdTime = timeAgo(days, '09:20')
    const id = idAt(createdTime)
    db.insert(distributions).values({
      ...course, id, knowledgeBaseId: `course-${number % courses.length + 1}`, packageId: course.isPackage ? `package-${number}` : '',
      endTime: `${daysAgo(isExpired ? days - 5 : -14 + number % 7)} 23:59:59`, issuedBy, createdTime,
    }).run()
    db.insert(distributionUsers).values(userIds.map((userId, index) => ({ distributionId: id, userId, state: index % 5 === 3 ? 1 : index % 5 === 2 ? 2 : 0 }))).run()
  }
  for (const team of allOrgs().filter(({ organizationLevel }) => organizationLevel === '班组')) {
    const [leader, district] = [leadersOf(team.id)[0]!.id, districtUsersOf(team.id)[0]!.id]
    const members = usersOf([team.id], Role.member).map(({ id }) => id)
    issue(leader, members, 1)
    issue(district, [leader, ...members], 3)
    issue(leader, members, 20, true)
  }
  const heads = allOrgs().filter(({ organizationLevel }) => organizationLevel === '车间').map(({ id }) => districtUsersOf(id).map(user => user.id))
  heads.forEach((users, index) => issue(pick(heads, index + 1)[0]!, users, 2))
}
