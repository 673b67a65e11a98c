/*
 * Fills the exam tables for a demonstration: paper types, then per paper its questions, attempts
 * and takers, and at the end the daily questions. The users must be there already, since attempts
 * and takers are made from them. Attempts are marked by the same function that the exams use, on
 * the paper and questions as stored, so the scores follow from the answers. Dates count from the
 * current day.
 */
import { QuestionType } from '../../../contract/exams/questions'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { users } from '../directory/tables'
import { attemptOf, questionsOf } from './attempts'
import { dailyDemo } from './demoDays'
import { entriesFor, machines, rescue, safety, type DemoQuestion } from './demoQuestions'
import { examAttempts, examPapers, examQuestions, examTakers, paperTypes } from './tables'

const types = ['安全考试', '应急考试', '技能考试'].map((name, sort) => ({ id: `paper-type-${sort + 1}`, name, sort }))

/**
 * Taken by place, so the order of the names above decides which paper gets which type.
 */
const [safetyType, rescueType, skillType] = types.map(({ id }) => id) as [string, string, string]
/**
 * Used twice: as the remainder that picks the few people, and as the length of the cycle in which
 * answers go wrong. Changing it alters both.
 */
const FEW = 4

/** Published and closed so many days ago. `answered`: by everybody but a few, or by these few alone. */
const papers = [
  { id: 'paper-safety', title: '安全生产应知应会考试', paperTypeId: safetyType, from: 3, to: -10, repeatAnswer: 1 },
  { id: 'paper-rescue', title: '应急避险与自救互救考试', paperTypeId: rescueType, from: 1, to: -180, fixedIn: 2 },
  { id: 'paper-machines', title: '机电设备操作考试', paperTypeId: skillType, from: 2, to: -15, mode: '1' },
  { id: 'paper-week', title: '本周安全一刻钟测验', paperTypeId: safetyType, from: 6, to: -4, answered: true },
  { id: 'paper-last', title: '上月岗位技能考核', paperTypeId: skillType, from: 40, to: 12, answered: true },
  { id: 'paper-missed', title: '节前安全知识测验', paperTypeId: safetyType, from: 30, to: 16 },
]
/**
 * Keyed by paper id. A paper without an entry here would stop the demo when its questions are
 * inserted.
 */
const questions: Record<string, DemoQuestion[]> = {
  'paper-safety': safety,
  'paper-rescue': rescue,
  'paper-machines': machines,
  'paper-week': [...safety.slice(0, 4), ...rescue.slice(2, 4)],
  'paper-last': [...machines, ...rescue.slice(0, 2)],
  'paper-missed': safety.slice(0, 3),
}

type Question = typeof examQuestions.$inferSelect

/** One answer in four leaves something out or is wrong. */
const answerOf = ({ id, type, questionoption, rightanswer }: Question, isGood: boolean) => {
  // A short answer is typed as one text, so its scoring points are joined into a single entry.
  const rights =
    type === QuestionType.short ? [{ value: rightanswer.map(({ value }) => value).join('，') }] : rightanswer
  const wrong = questionoption.filter(option => !rightanswer.includes(option))
  return { id, myanswer: isGood ? rights : rights.length > 1 ? rights.slice(1) : wrong.slice(0, 1) }
}

/** Everybody gets all papers. */
export function examsDemo(): void {
  db.insert(paperTypes).values(types).run()
  const takers = db.select().from(users).all()
  for (const { from, to, fixedIn, answered = false, ...fields } of papers) {
    // Negative days lie ahead. Seen from 10 March, the safety paper with from 3 and to -10 runs
    // from 7 to 20 March, and fixedIn 2 puts the rescue paper on the 12th at 14:00.
    const paper = {
      ...fields,
      validityTimeStart: `${daysAgo(from)} 00:00:00`,
      validityTimeEnd: `${daysAgo(to)} 23:59:59`,
      fixedTimeStart: fixedIn ? `${daysAgo(-fixedIn)} 14:00:00` : null,
      fraction: 10,
      duration: 30,
      createdTime: timeAgo(from, '10:00'),
    }
    const [stored] = db.insert(examPapers).values(paper).returning().all()
    db.insert(examQuestions)
      .values(
        questions[paper.id]!.map((question, sort) => ({
          id: `${paper.id}-${sort + 1}`,
          paperId: paper.id,
          sort,
          type: question.type,
          title: question.title,
          fraction: paper.fraction,
          questionoption: entriesFor(question).options,
          rightanswer: entriesFor(question).corrects,
          wanted: question.wanted,
          answeranalysis: question.why,
        })),
      )
      .run()
    // Read back after the insert, because marking needs the questions as they are stored.
    const asked = questionsOf(paper.id)
    // The evening before the closing day, but yesterday at the latest. With to 12 it is 13 days
    // ago; with to -4 the sum is -3, and the limit makes it 1.
    const finishTime = timeAgo(Math.max(to + 1, 1), '20:15')
    // The few are those whose number leaves 4 when divided by 6: 1006 does, 1001 leaves 5. So
    // A1006 has answered the safety paper and not the weekly one, and A1001 the other way round. A
    // paper with a fixed start has no attempts yet.
    const hasAnswered = (jobNumber: string) => !fixedIn && (Number(jobNumber.slice(1)) % 6 === FEW) !== answered

    // The answers to spoil move with the person: the first one here fails the third question, the
    // next one the second.
    const attempts = takers
      .filter(({ jobNumber }) => hasAnswered(jobNumber))
      .map(({ id: userId }, index) =>
        attemptOf(
          stored!,
          asked,
          {
            examList: asked.map((question, place) => answerOf(question, (index + place) % FEW !== 2)),
            answerTime: 420 + pick([35, 190, 264, 507], index),
            finishStatus: 1,
          },
          { userId, finishTime, id: idAt(finishTime) },
        ),
      )
    // Drizzle refuses an insert without rows, and the paper with a fixed start has none.
    if (attempts.length) db.insert(examAttempts).values(attempts).run()
    const attemptBy = new Map(attempts.map(attempt => [attempt.userId, attempt]))
    db.insert(examTakers)
      .values(
        takers.map(({ id: userId }) => {
          // Everybody gets a row as a taker. Without an attempt the spread adds nothing, and the
          // paper stays open for that person.
          const attempt = attemptBy.get(userId)
          return {
            paperId: paper.id,
            userId,
            ...(attempt && { userPaperId: attempt.id, score: attempt.score, finishTime }),
          }
        }),
      )
      .run()
  }
  dailyDemo()
}
