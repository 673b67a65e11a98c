import { Role } from '../../../contract/core/roles'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { districtUsersOf, leadersOf, orgsOf, teamsOf, usersOf, type User } from '../directory/service'
import { sendMessage } from '../messages/service'
import { courses, courseTypes, distributions, distributionUsers } from './tables'

const types = ['安全规程', '设备操作', '应急避险']
const lessons: [name: string, author: string, type: number, points: string[]][] = [
  [
    '《煤矿安全规程》顶板管理专题',
    '安全培训中心',
    0,
    [
      '进入工作面先敲帮问顶，确认顶板完好后方可作业。',
      '严禁空顶作业；支架初撑力不低于规定值的80%。',
      '发现顶板来压、片帮、淋水增大，立即撤人并汇报。',
    ],
  ],
  [
    '采煤机操作与日常保养',
    '机电科',
    1,
    [
      '开机前检查截齿、油位、喷雾和急停按钮。',
      '启动前发出信号，确认滚筒5m范围内无人。',
      '停机后断开隔离开关，离合器打到零位并闭锁。',
    ],
  ],
  [
    '入井准备：矿灯与自救器',
    '安全培训中心',
    0,
    ['领用时检查矿灯亮度和自救器压力，不合格立即更换。', '自救器随身佩戴，不得拆封、坐压。'],
  ],
  [
    '井下行走：通道与台阶',
    '安全培训中心',
    0,
    ['淋水、浮煤随时清理，斜坡通道铺设防滑垫。', '上下台阶扶好扶手，不得跑跳。'],
  ],
  [
    '井下防火：电气与易燃物',
    '安全培训中心',
    2,
    ['电气设备周围20m内不得堆放易燃物。', '发现火情先断电，用干粉灭火器直接灭火并汇报。'],
  ],
]
/** What is issued by turns: one course, or several together. */
const issues: { title?: string; lessons: number[] }[] = [
  { lessons: [0] },
  { title: '入井安全知识', lessons: [2, 3, 4] },
  { lessons: [1] },
]

function addCourses(orgId: string): string[] {
  const typeIds = types.map((_, sort) => `course-type-${orgId}-${sort + 1}`)
  db.insert(courseTypes)
    .values(types.map((name, sort) => ({ id: typeIds[sort]!, orgId, name, sort })))
    .run()
  const rows = lessons.map(([name, author, type, points], index) => ({
    id: `course-${orgId}-${index + 1}`,
    orgId,
    knowledgeBaseTypeId: typeIds[type]!,
    name,
    author,
    introduction: points[0]!,
    body: `<h3>${name}</h3>${points.map(point => `<p>${point}</p>`).join('')}`,
    createdTime: timeAgo(60 - index * 7, '10:00'),
  }))
  db.insert(courses).values(rows).run()
  return rows.map(({ id }) => id)
}

/** Districts issue courses to their leaders and teams, and to each other; leaders to their people. */
export function learningDemo(): void {
  const districts = orgsOf('车间')
  const courseIds = new Map(districts.map(({ id }) => [id, addCourses(id)]))

  let number = 0
  const issue = (
    districtId: string,
    { id: issuedBy, orgId }: User,
    users: User[],
    days: number,
    deadline = pick([180, 12], number),
  ) => {
    const { title = '', lessons } = pick(issues, number++)
    const createdTime = timeAgo(days, '09:20')
    for (const lesson of lessons) {
      const id = idAt(createdTime)
      const knowledgeBaseId = courseIds.get(districtId)![lesson]!
      db.insert(distributions)
        .values({
          id,
          knowledgeBaseId,
          title,
          packageId: title && `package-${number}`,
          endTime: `${daysAgo(-deadline)} 23:59:59`,
          issuedBy,
          orgId,
          createdTime,
        })
        .run()
      db.insert(distributionUsers)
        .values(
          users.map((user, index) => ({ distributionId: id, userId: user.id, state: pick([0, 0, 2, 1, 0], index) })),
        )
        .run()
    }
    sendMessage(
      {
        type: MessageType.learning,
        title: '学习通知',
        context: `您有新的必学内容，请在${daysAgo(-deadline)}前完成。`,
        receiveIds: users.map(({ id }) => id),
      },
      createdTime,
    )
  }

  districts.forEach((district, index) => {
    const [head, ...others] = districtUsersOf(district.id) as [User, ...User[]]
    for (const team of teamsOf(district.id)) {
      const leader = leadersOf(team.id)[0]!
      const members = usersOf([team.id], Role.member)
      for (const days of [1, 6]) issue(district.id, leader, members, days)
      issue(district.id, head, [leader, ...members], 3)
      issue(district.id, leader, members, 20, -6)
    }
    const neighbour = pick(districts, index + 1).id
    for (const days of [2, 5]) issue(neighbour, districtUsersOf(neighbour)[0]!, [head, ...others], days)
    issue(district.id, head, [...others, ...teamsOf(district.id).flatMap(({ id }) => leadersOf(id))], 4)
  })
}
