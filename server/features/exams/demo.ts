import { db } from '../../core/database'
import { daysAgo, idAt, timeAgo } from '../../core/demo'
import { users } from '../directory/tables'
import { examPapers, examTakers, paperTypes } from './tables'

const types = ['安全考试', '应急考试', '技能考试'].map((name, sort) => ({ id: `paper-type-${sort + 1}`, name, sort }))

const papers = [
  { id: 'paper-safety', title: '安全生产应知应会考试', paperTypeId: 'paper-type-1', from: 3, to: -10, repeatAnswer: 1 },
  { id: 'paper-rescue', title: '应急避险与自救互救考试', paperTypeId: 'paper-type-2', from: 1, to: -180, fixedIn: 2 },
  { id: 'paper-last', title: '上月岗位技能考核', paperTypeId: 'paper-type-3', from: 40, to: 12 },
]

/** Everybody gets all papers. Some have answered the first one, and most the last one, which has expired. */
export function examsDemo(): void {
  db.insert(paperTypes).values(types).run()
  const takers = db.select().from(users).all()
  for (const { from, to, fixedIn, ...paper } of papers) {
    const createdTime = timeAgo(from, '10:00')
    db.insert(examPapers)
      .values({
        ...paper,
        validityTimeStart: `${daysAgo(from)} 00:00:00`,
        validityTimeEnd: `${daysAgo(to)} 23:59:59`,
        fixedTimeStart: fixedIn ? `${daysAgo(-fixedIn)} 14:00:00` : null,
        fraction: 100,
        duration: 60,
        createdTime,
      })
      .run()
    const finishTime = timeAgo(Math.max(to + 1, 1), '20:15')
    const hasAnswered = (jobNumber: string) => !fixedIn && (Number(jobNumber.slice(1)) % 6 === 4) !== to > 0
    db.insert(examTakers)
      .values(
        takers.map(({ id: userId, jobNumber }, index) => ({
          paperId: paper.id,
          userId,
          ...(hasAnswered(jobNumber) && { userPaperId: idAt(finishTime), score: 72 + (index % 27), finishTime }),
        })),
      )
      .run()
  }
}
