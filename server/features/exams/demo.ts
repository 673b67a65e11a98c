import { db } from '../../core/database'
import { daysAgo, timeAgo } from '../../core/demo'
import { users } from '../directory/tables'
import { examPapers, examTakers } from './tables'

const papers = [
  { id: 'paper-safety', title: '冬季安全生产应知应会考试', paperType: '安全考试', from: 3, to: -10 },
  { id: 'paper-rescue', title: '应急避险与自救互救考试', paperType: '应急考试', from: 1, to: -20, fixedIn: 2 },
  { id: 'paper-last', title: '上月岗位技能考核', paperType: '技能考试', from: 40, to: 12 },
]

export function examsDemo(): void {
  const takers = db.select({ userId: users.id }).from(users).all()
  for (const { from, to, fixedIn, ...paper } of papers) {
    db.insert(examPapers).values({
      ...paper, validityTimeStart: `${daysAgo(from)} 00:00:00`, validityTimeEnd: `${daysAgo(to)} 23:59:59`,
      fixedTimeStart: fixedIn ? `${daysAgo(-fixedIn)} 14:00:00` : null, fraction: 100, duration: 60, createdTime: timeAgo(from, '10:00'),
    }).run()
    db.insert(examTakers).values(takers.map(({ userId }, index) => ({
      paperId: paper.id, userId, ...(to > 0 || index % 6 === 4) && { score: 72 + index % 27, finishTime: timeAgo(Math.max(to + 1, 0), '20:15') },
    }))).run()
  }
}
