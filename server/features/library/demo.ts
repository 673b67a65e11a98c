/*
 * Fills the library with demo content: sections, items and chapters first, then comments and
 * collections, then issued learning with some progress. The order matters, since later steps refer
 * to rows of earlier ones. Ids of items are computed from kind and place by `idOf` and not read
 * back, so the order of the samples is part of the data. The people have to be in the directory
 * beforehand.
 */
import { and, eq } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { kindNames, type LibraryKind } from '../../../contract/library/kinds'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { demoPicture } from '../../core/demoPictures'
import { districtUsersOf, leadersOf, usersOf, type User } from '../directory/service'
import { advance, issueLearning } from '../issuedLearning/service'
import { distributions, distributionUsers, studies } from '../issuedLearning/tables'
import { categories, covers, samples, type Part } from './demoItems'
import { libraryCategories, libraryChapters, libraryCollects, libraryComments, libraryItems } from './tables'

const textOf = ({ points = [] }: Part) => points.map(point => `<p>${point}</p>`).join('')

/**
 * Places count from 0 and ids from 1: place 0 of `expertise` becomes `library-expertise-1`.
 */
const idOf = (kind: LibraryKind, place: number) => `library-${kind}-${place + 1}`

function addItems(): void {
  for (const name of covers) demoPicture(`cover-${name}`)
  // The place of a group becomes its `type` and the place of a label its `sort`. Both go into the
  // id, by which items find their section: the second label of the first group is
  // `library-category-0-1`.
  const sections = categories.flatMap((labels, type) =>
    labels.map((label, sort) => ({ id: `library-category-${type}-${sort}`, type, label, sort })),
  )
  db.insert(libraryCategories).values(sections).run()

  // `chapters` and `category` are taken out of the sample and only leave traces, as `isSeries` and
  // `categoryId`. The group is 1 for `expertise` and 0 for other kinds, so expertise with category
  // 2 lands in `library-category-1-2`. Each place lies four days further back: place 2 was created
  // 11 days ago and published 10 days ago.
  const items = kindNames.flatMap(kind =>
    samples[kind].map(({ chapters, category, ...sample }, place) => ({
      ...sample,
      id: idOf(kind, place),
      kind,
      orgId: pick(['district-1', 'team-1-1', 'district-2'], place),
      categoryId: category === undefined ? '' : `library-category-${Number(kind === 'expertise')}-${category}`,
      isSeries: Number(!!chapters),
      body: textOf(sample),
      createdTime: timeAgo(3 + place * 4, '09:10'),
      publishTime: timeAgo(2 + place * 4, '10:00'),
      publishedSince: timeAgo(30),
    })),
  )
  // Each by itself: the columns that a sample leaves out have presets.
  for (const item of items) db.insert(libraryItems).values(item).run()

  // `series` counts samples without chapters too, so that it fits the ids of the items. The last
  // chapter stays unpublished: of three, places 0 and 1 are published. The place is also the last
  // digit of the minute, which leaves room for ten chapters.
  const parts = samples.expertise.flatMap(({ chapters = [] }, series) =>
    chapters.map((chapter, place) => ({
      ...chapter,
      id: `library-chapter-${series + 1}-${place + 1}`,
      expertiseId: idOf('expertise', series),
      place,
      body: textOf(chapter),
      isPublish: Number(place < chapters.length - 1),
      createdTime: timeAgo(3 + series * 4, `09:2${place}`),
      publishedSince: timeAgo(30),
    })),
  )
  for (const part of parts) db.insert(libraryChapters).values(part).run()
}

const words = ['讲得清楚，班前会上组织大家学一遍。', '现场照着做，确实管用。', '建议再补充一张图。']

/** People write under items, and keep some. */
function useItems(people: User[]): void {
  const ids = kindNames.flatMap(kind => samples[kind].map((_, place) => idOf(kind, place)))
  // The number of comments goes round with the index: none, one, two, three, then none again.
  const comments = ids.flatMap((sourceId, index) =>
    words.slice(0, index % 4).map((body, turn) => {
      // The turn is the second digit of the hour, so three comments under one item come at 10:15,
      // 11:15 and 12:15 of one day.
      const createdTime = timeAgo(1 + (index % 3), `1${turn}:15`)
      // Comments are listed by id, so the id is made from the same moment as `createdTime`.
      return { id: idAt(createdTime), sourceId, userId: pick(people, index + turn).id, body, createdTime }
    }),
  )
  db.insert(libraryComments).values(comments).run()
  const collects = ids.flatMap((itemId, index) =>
    people.slice(0, index % 5).map(({ id: userId }) => ({ itemId, userId, createdTime: timeAgo(1) })),
  )
  db.insert(libraryCollects).values(collects).run()
}

/** The team of the demo accounts has something of every kind to learn, and has begun. */
function issueItems(): void {
  const leader = leadersOf('team-1-1')[0]!
  const members = usersOf(['team-1-1'], Role.member)
  // Needs at least two people in the district, since `others[0]` issues something below.
  const [head, ...others] = districtUsersOf('district-1') as [User, ...User[]]
  // `days` tells how long ago it was issued, `left` how many days from today it ends: 10 is ten
  // days ahead, -2 is two days ago, and 0 sets no date.
  const issue = (issuer: User, users: User[], title: string, items: [LibraryKind, number][], days: number, left = 10) =>
    issueLearning(
      {
        items: items.map(([kind, place]) => ({ id: idOf(kind, place), kind })),
        userIds: users.map(({ id }) => id),
        endTime: left ? `${daysAgo(-left)} 23:59:59` : '',
        title,
      },
      issuer,
      timeAgo(days, '08:40'),
    )

  // Pairs of kind and place. Whatever `studyIssued` visits has to be among them.
  const all: [LibraryKind, number][] = [
    ['skillDisclose', 0],
    ['expertise', 0],
    ['expertise', 1],
    ['expertise', 5],
    ['accidentCases', 0],
    ['accidentCases', 1],
    ['accidentCases', 3],
    ['docLearning', 0],
    ['docLearning', 4],
  ]
  // Kept in a variable because `studyIssued` finds these distributions again by their title.
  const week = `${daysAgo(1)}安全学习周`
  issue(leader, members, week, all, 1)
  issue(leader, members, `${daysAgo(12)}事故案例`, [['accidentCases', 0]], 12, -2)
  issue(head, [leader, ...members, ...others], `${daysAgo(2)}文件学习`, [['docLearning', 1]], 2, 0)
  issue(others[0]!, [head, leader], `${daysAgo(3)}技术交底`, [['skillDisclose', 0]], 3)

  studyIssued(members.slice(0, 4), week)
}

/** The first has opened one of the items, the next one two, and so on. */
function studyIssued(members: User[], title: string): void {
  const issues = db.select().from(distributions).where(eq(distributions.title, title)).all()
  // The last two visits are chapters of one item and share its distribution, so the fourth member
  // makes four visits to three items.
  const visits = [
    { itemId: idOf('skillDisclose', 0), seconds: 260 },
    { itemId: idOf('accidentCases', 0), seconds: 95 },
    { itemId: idOf('expertise', 1), chapterId: 'library-chapter-2-1', seconds: 40 },
    { itemId: idOf('expertise', 1), chapterId: 'library-chapter-2-2', seconds: 130 },
  ]
  const createdTime = timeAgo(0, '06:20')
  const rows = members.flatMap(({ id: userId }, index) =>
    visits.slice(0, index + 1).map(({ seconds, ...visit }) => {
      // The `!` holds as long as each visited item was issued under this title.
      const { id: distributionId, kind } = issues.find(({ itemId }) => itemId === visit.itemId)!
      // Each further member takes 17 seconds more: the third stays 260 + 34 = 294 seconds with the
      // first item.
      const studyDuration = seconds + index * 17
      return { id: idAt(createdTime), userId, kind, distributionId, studyDuration, createdTime, ...visit }
    }),
  )
  db.insert(studies).values(rows).run()
  // Each row names one person in one distribution; the two chapter visits name the same entry
  // twice.
  for (const { distributionId, userId } of rows)
    advance(and(eq(distributionUsers.distributionId, distributionId), eq(distributionUsers.userId, userId)))
}

export function libraryDemo(): void {
  addItems()
  useItems(usersOf(['team-1-1', 'district-1']))
  issueItems()
}
