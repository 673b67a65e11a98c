import { db } from '../../core/database'
import { timeAgo } from '../../core/demo'
import { chapters, courses, courseTypes } from './tables'

const SAFETY = 0
const MACHINES = 1
const EMERGENCY = 2
const types = ['安全规程', '设备操作', '应急避险']

interface Lesson {
  name: string
  author: string
  type: typeof SAFETY | typeof MACHINES | typeof EMERGENCY
  points: string[]
  /** The last one is not published yet. */
  chapters?: { name: string; points: string[] }[]
}

const lessons: Lesson[] = [
  {
    name: '《煤矿安全规程》顶板管理专题',
    author: '安全培训中心',
    type: SAFETY,
    points: [
      '进入工作面先敲帮问顶，确认顶板完好后方可作业。',
      '严禁空顶作业；支架初撑力不低于规定值的80%。',
      '发现顶板来压、片帮、淋水增大，立即撤人并汇报。',
    ],
  },
  {
    name: '采煤机操作与日常保养',
    author: '机电科',
    type: MACHINES,
    points: [
      '开机前检查截齿、油位、喷雾和急停按钮。',
      '启动前发出信号，确认滚筒5m范围内无人。',
      '停机后断开隔离开关，离合器打到零位并闭锁。',
    ],
    chapters: [
      { name: '开机前检查', points: ['截齿齐全、紧固。', '油位在油标的三分之二处。', '喷雾压力不低于规定值。'] },
      { name: '割煤与停机', points: ['启动前发出信号。', '滚筒5m范围内无人。', '停机后闭锁。'] },
      { name: '日常保养', points: ['每班清理机身浮煤。', '每周检查电缆夹板。'] },
      { name: '常见故障处理', points: ['牵引无力时先查油温和油位。'] },
    ],
  },
  {
    name: '入井准备：矿灯与自救器',
    author: '安全培训中心',
    type: SAFETY,
    points: ['领用时检查矿灯亮度和自救器压力，不合格立即更换。', '自救器随身佩戴，不得拆封、坐压。'],
  },
  {
    name: '井下行走：通道与台阶',
    author: '安全培训中心',
    type: SAFETY,
    points: ['淋水、浮煤随时清理，斜坡通道铺设防滑垫。', '上下台阶扶好扶手，不得跑跳。'],
  },
  {
    name: '井下防火：电气与易燃物',
    author: '安全培训中心',
    type: EMERGENCY,
    points: ['电气设备周围20m内不得堆放易燃物。', '发现火情先断电，用干粉灭火器直接灭火并汇报。'],
  },
]

const article = (name: string, points: string[]) => `<h3>${name}</h3>${points.map(point => `<p>${point}</p>`).join('')}`

/** Fills the knowledge base of a district, and answers the ids of its courses. */
export function addCourses(orgId: string): string[] {
  const typeIds = types.map((_, sort) => `course-type-${orgId}-${sort + 1}`)
  db.insert(courseTypes)
    .values(types.map((name, sort) => ({ id: typeIds[sort]!, orgId, name, sort })))
    .run()
  return lessons.map(({ name, author, type, points, chapters: parts = [] }, index) => {
    const id = `course-${orgId}-${index + 1}`
    const createdTime = timeAgo(60 - index * 7, '10:00')
    db.insert(courses)
      .values({
        id,
        orgId,
        knowledgeBaseTypeId: typeIds[type]!,
        name,
        author,
        introduction: points[0]!,
        type: Number(parts.length > 0),
        body: article(name, points),
        createdTime,
      })
      .run()
    if (parts.length)
      db.insert(chapters)
        .values(
          parts.map(({ name, points }, place) => ({
            id: `chapter-${orgId}-${index + 1}-${place + 1}`,
            knowledgeBaseId: id,
            name,
            body: article(name, points),
            isPublish: Number(place < parts.length - 1),
            createdTime: timeAgo(60 - index * 7, `10:0${place + 1}`),
          })),
        )
        .run()
    return id
  })
}
