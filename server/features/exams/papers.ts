/*
 * Answers requests for the paper types, for a user's papers and for the begin of an attempt. The
 * paper lists run through `papersOf`, which starts from the user's taker rows and adds paper and
 * type. Each filter is a condition or `undefined`, and `and` leaves the undefined ones out. Times
 * are compared as text, so they need one format with the year first.
 */
import { and, asc, desc, eq, gte, isNotNull, isNull, lt, lte, sql } from 'drizzle-orm'
import type { papers } from '../../../contract/exams/papers'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { slice } from '../../core/paging'
import { equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { openPaper } from './opening'
import { examPapers, examQuestions, examTakers, paperTypes } from './tables'

const [ANSWERED, OPEN] = [0, 1]

// The last day counts to its end, whatever time it has.
const isValid = () => and(lte(examPapers.validityTimeStart, now()), gte(examPapers.validityTimeEnd, today()))
/**
 * An end of "2027-03-10 08:00" is not below "2027-03-10", as the longer text sorts later: it
 * expires on the 11th.
 */
const isExpired = () => lt(examPapers.validityTimeEnd, today())

/**
 * The place is the `queryStatus` asked for: 0 handed in, 1 still open, 2 missed. They are
 * functions so that each request takes the current day.
 */
const stateConditions = [
  () => isNotNull(examTakers.finishTime),
  () => and(isNull(examTakers.finishTime), gte(examPapers.validityTimeEnd, today())),
  () => and(isNull(examTakers.finishTime), isExpired()),
]

/** The papers that can be answered in a year, also those that were published in the one before. */
const isOfYear = (year: number | undefined) =>
  year === undefined
    ? undefined
    : and(lt(examPapers.validityTimeStart, String(year + 1)), gte(examPapers.validityTimeEnd, String(year)))

const isFinishedIn = (month: string | undefined) =>
  month === undefined ? undefined : eq(sql`substr(${examTakers.finishTime}, 1, 7)`, month)

/**
 * Counted in a subquery, as joining the questions would repeat each paper once per question.
 */
const totalNumber = sql<number>`(select count(*) from ${examQuestions} where ${examQuestions.paperId} = ${examPapers.id})`

/**
 * The taker row has no `id` of its own, so `id` stays that of the paper. Papers created at the
 * same time are ordered by id, which keeps pages stable.
 */
export const papersOf = (me: Pick<Me, 'id'>, ...conditions: Parameters<typeof and>) =>
  db
    .select({ paper: examPapers, taker: examTakers, type: paperTypes.name, totalNumber })
    .from(examTakers)
    .innerJoin(examPapers, eq(examPapers.id, examTakers.paperId))
    .innerJoin(paperTypes, eq(paperTypes.id, examPapers.paperTypeId))
    .where(and(eq(examTakers.userId, me.id), ...conditions))
    .orderBy(desc(examPapers.createdTime), examPapers.id)
    .all()
    .map(({ paper, taker, ...rest }) => ({
      ...paper,
      ...taker,
      ...rest,
      finish: taker.finishTime ? ANSWERED : OPEN,
    }))

export const paperHandlers: Handlers<
  Only<typeof papers, `${string}/ExaminationPaperType/${string}` | `${string}/ExaminationPaper/${string}`>
> = {
  'GET /ExaminationPaperType/list': () => db.select().from(paperTypes).orderBy(asc(paperTypes.sort)).all(),

  'GET /ExaminationPaper/queryUserPaperPage': (
    { paperTypeId, queryStatus, publicYear, finish, finishYearMonth, ...paging },
    me,
  ) =>
    slice(
      papersOf(
        me,
        equals(examPapers.paperTypeId, paperTypeId),
        stateConditions[queryStatus ?? -1]?.(),
        finish === ANSWERED ? isNotNull(examTakers.finishTime) : undefined,
        isOfYear(publicYear),
        isFinishedIn(finishYearMonth),
      ),
      paging,
    ),

  'GET /ExaminationPaper/begin'(asked, me) {
    const { startedTime, secondsLeft, follows } = openPaper(asked, me)
    return { startedTime, secondsLeft, follows }
  },

  'GET /ExaminationPaper/personalExaminationPaperList': (_, me) =>
    papersOf(me, isNull(examTakers.finishTime), isValid()).map(paper => ({ ...paper, paperType: paper.type })),
}
