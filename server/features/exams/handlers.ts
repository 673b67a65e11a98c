import { and, desc, eq, gte, isNull, lte } from 'drizzle-orm'
import type { exams } from '../../../contract/exams/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import type { Handlers } from '../../core/session'
import { examPapers, examTakers, paperTypes } from './tables'

const OPEN = 1

export const examsHandlers: Handlers<typeof exams> = {
  'GET /ExaminationPaper/personalExaminationPaperList': (_, me) =>
    db
      .select()
      .from(examTakers)
      .innerJoin(examPapers, eq(examPapers.id, examTakers.paperId))
      .innerJoin(paperTypes, eq(paperTypes.id, examPapers.paperTypeId))
      .where(
        and(
          eq(examTakers.userId, me.id),
          isNull(examTakers.finishTime),
          lte(examPapers.validityTimeStart, now()),
          gte(examPapers.validityTimeEnd, now()),
        ),
      )
      .orderBy(desc(examPapers.createdTime), examPapers.id)
      .all()
      .map(({ exam_paper: paper, paper_type: { name } }) => ({
        ...paper,
        paperId: paper.id,
        paperType: name,
        finish: OPEN,
      })),
}
