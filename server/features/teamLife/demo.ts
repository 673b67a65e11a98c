/*
 * Fills the tables with demonstration data. teamLifeDemo picks a group of people once, and albums,
 * moments, likes and achievements are spread over that list by index rather than by chance, so the
 * same directory yields the same spread. Dates are counted back from the present, which keeps the
 * data recent whenever it is stored. Ids are made from the time each record carries, because
 * moments are listed by id and would otherwise appear out of order.
 */
import { Role } from '../../../contract/core/roles'
import type { MediaFile } from '../../../contract/teamLife/endpoints'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, storeWebsite, timeAgo } from '../../core/demo'
import { allOrgs, districtUsersOf, orgsOf, teamsOf, usersOf, type User } from '../directory/service'
import { storeScenes, type Scene } from './demoScenes'
import { albums, honours, innovations, likes, manuscripts, moments, teamCultures } from './tables'

const ideas = ['安全为天，质量为本', '团结一心，干在实处', '人人讲安全，个个会应急']
const goals = ['全年安全生产零事故，标准化验收一级', '月度计划完成率100%，材料消耗下降5%', '争创集团公司“五型”优秀班组']

/**
 * The scene must be a key of the stored pictures: it becomes the album's cover.
 */
const activities: [title: string, introduction: string, scene: Scene][] = [
  ['安全生产月宣誓活动', '全体职工在井口广场重温安全誓词，把安全责任落实到每个岗位。', 'oath'],
  ['“矿工杯”职工篮球赛', '八支班组代表队同场竞技，增进交流，凝聚力量。', 'match'],
  ['绿色矿山义务植树', '矿区东侧排土场栽种油松三百株，共建绿色家园。', 'trees'],
  ['班组长技能大讲堂', '优秀班组长登台分享现场管理经验。', 'class'],
  ['井下应急救援演练', '模拟透水事故，检验撤人路线和自救器使用。', 'rescue'],
]
/**
 * With text, a story gets a website of its own; with isVideo, a video. With neither, both
 * addresses stay empty.
 */
interface Story {
  name: string
  author: string
  /** The paragraphs of a website, under a picture. */
  text?: string[]
  isVideo?: boolean
}
const stories: Story[] = [
  {
    name: '综采一队连续安全生产1000天',
    author: '宣传科',
    text: [
      '截至本周，综采一队实现连续安全生产1000天。',
      '三年来，全队坚持班前安全确认和现场隐患随查随改，累计整改隐患两千余条，无一起轻伤及以上事故。',
      '队长表示，安全没有终点，每个班次都从零开始。',
    ],
  },
  { name: '入井安全三分钟', author: '安全培训中心', isVideo: true },
  {
    name: '掘进二队月进尺再创新高',
    author: '王宣',
    text: [
      '掘进二队上月完成进尺412米，刷新本矿单月纪录。',
      '全队优化支护与出渣的衔接，每班减少等待四十分钟，并安排专人检修设备，开机率提高到百分之九十二。',
    ],
  },
  { name: '致全体矿工家属的一封信', author: '工会' },
]
const inventions: [participants: string, description: string, money: number][] = [
  ['综采一队技术组', '改进转载机防护罩结构，检修时间缩短一半。', 12.5],
  ['检修班全体', '制作皮带托辊更换专用工具，单人即可完成作业。', 3.2],
  ['班组成员', '优化工作面喷雾布置，粉尘浓度下降三成。', 0],
]
const medals = ['安全生产先进个人', '岗位技术能手', '优秀班组成员']

/** Activities with what people have shared, what is written about the mine, and what people have achieved. */
export function teamLifeDemo(): void {
  // Comes first: the albums and the story websites below use the paths it returns.
  const scenes = storeScenes()
  const orgs = allOrgs()
  db.insert(teamCultures)
    .values(orgs.map(({ id: orgId }, index) => ({ orgId, teamIdea: pick(ideas, index), teamGoal: pick(goals, index) })))
    .run()

  // From each workshop come its first district user and, from each team, all leaders but at most
  // two members. The slice applies to the members only.
  const people = orgsOf('车间').flatMap(({ id }) => [
    ...districtUsersOf(id).slice(0, 1),
    ...teamsOf(id).flatMap(team => usersOf([team.id], Role.leader).concat(usersOf([team.id], Role.member).slice(0, 2))),
  ])
  addAlbums(people, scenes)

  db.insert(manuscripts)
    .values(
      stories.map(({ name, author, text, isVideo }, index) => {
        // Stories lie six days apart, starting two days back: 2, 8, 14 and 20. The list above
        // therefore runs from newest to oldest.
        const publishTime = timeAgo(2 + index * 6, '10:30')
        return {
          id: idAt(publishTime),
          name,
          publishTime,
          orgId: pick(orgs, index).id,
          author,
          source: text ? 1 : 0,
          type: isVideo ? 2 : 1,
          videoUrl: isVideo ? '/files/course-lamp.mp4' : '',
          manuscriptUrl: text
            ? storeWebsite(`story-${index + 1}`, name, told(text, Object.values(scenes)[index]!))
            : '',
        }
      }),
    )
    .run()
  // forEach hands over the position as well, which achieve uses to vary the records between
  // people.
  people.forEach(achieve)
}

const told = (text: string[], picture: string) =>
  `<img src="${picture}" alt="">${text.map(part => `<p>${part}</p>`).join('')}`

function addAlbums(people: User[], scenes: Record<Scene, string>): void {
  const picture = (scene: Scene): MediaFile => ({
    fileName: `${scene}.png`,
    filePath: scenes[scene],
    fileTypeName: 'IMAGE',
  })
  // Follows the order in which the scenes were stored, so the choice of pictures below is
  // repeatable.
  const names = Object.keys(scenes) as Scene[]
  const video: MediaFile = { fileName: '现场.mp4', filePath: '/files/course-walk.mp4', fileTypeName: 'VIDEO' }
  // Fifteen albums from five activities make three rounds, the youngest album 3 days old and the
  // oldest 3 + 14 * 8 = 115.
  for (let number = 0; number < 15; number++) {
    const [title, introduction, scene] = pick(activities, number)
    const days = 3 + number * 8
    const createdTime = timeAgo(days, '15:10')
    const albumId = idAt(createdTime)
    // Later rounds are numbered in the title: album 7 gives floor(7 / 5) + 1 = 2, while albums 0
    // to 4 keep the plain title.
    const round = number < activities.length ? '' : `（第${Math.floor(number / activities.length) + 1}期）`
    db.insert(albums)
      .values({
        id: albumId,
        title: title + round,
        introduction,
        mapUrl: scenes[scene],
        beginTime: daysAgo(days),
        endTime: daysAgo(Math.max(0, days - 2)),
        createdTime,
        createdBy: pick(people, number).id,
      })
      .run()
    for (let place = 0; place < 5; place++) {
      // One day after the album was created, an hour apart: 10:25 for place 0, 14:25 for place 4.
      const time = timeAgo(Math.max(0, days - 1), `1${place}:25`)
      const id = idAt(time)
      // Place 3 holds the video alone, as an upload may not mix both kinds. The others hold place
      // + 1 pictures, so place 0 shows one and place 4 five; a picture may appear twice.
      const files = place === 3 ? [video] : [pick(names, number + place), ...names.slice(0, place)].map(picture)
      // Place 0 has the same index as the album's creator, who thus shares the first moment. The
      // others step on by three people.
      const author = pick(people, number + place * 3).id
      db.insert(moments).values({ id, albumId, createdBy: author, createdTime: time, files }).run()
      // Every seventh person, shifted by album and place: for album 1, place 2, these are indexes
      // 4, 11, 18 and so on. Seven people are enough for each moment to have a fan.
      const fans = people.filter((_, index) => (index + number + place) % 7 === 0)
      // Likes start five minutes after the moment and follow every three minutes. The minutes stay
      // within the hour for up to ten fans, the tenth getting 57.
      db.insert(likes)
        .values(
          fans.map(({ id: userId }, index) => ({
            sourceId: id,
            userId,
            createdTime: timeAgo(Math.max(0, days - 1), `1${place}:${30 + index * 3}`),
          })),
        )
        .run()
    }
  }
}

/** This year's and last year's innovations and honours of one person. */
function achieve({ id: userId, orgId }: User, index: number): void {
  // 4, 40 and 400 all leave 0 when divided by 4 and 1 when divided by 3. Category and award
  // therefore depend on the person alone: index 0 gets '1' and '2' in all three records.
  for (const days of [4, 40, 400]) {
    const [participants, description, effectiveMoney] = pick(inventions, index + days)
    const reportTime = daysAgo(days)
    db.insert(innovations)
      .values({
        id: idAt(timeAgo(days)),
        userId,
        orgId,
        participants,
        reportTime,
        description,
        effectiveMoney,
        innovateCategory: String(1 + ((index + days) % 4)),
        awards: String(1 + ((index + days) % 3)),
        mapList: [{ filePath: '/files/life-class.png' }],
        fileList: [{ filePath: '/files/course-handover.docx', fileName: '创新成果说明.docx' }],
      })
      .run()
    db.insert(honours)
      .values({
        id: idAt(timeAgo(days)),
        userId,
        awardTime: reportTime,
        honorName: pick(medals, index + days),
        honorLevel: String(1 + ((index + days) % 4)),
      })
      .run()
  }
}
