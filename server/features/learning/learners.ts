/*
 * Tells who has learned an issued course, or one chapter of it, and who has not, as two paged
 * lists and as a report. All three endpoints go through learnersOf, which finds the issue for the
 * user, splits its receivers and gives each person a team as of one fixed day. The lists are built
 * whole and sorted before a page is cut from them.
 */
import type { learning } from '../../../contract/learning/endpoints'
import type { Learner } from '../../../contract/learning/records'
import { today } from '../../core/dates'
import { slice } from '../../core/paging'
import { storeReport } from '../../core/reports'
import { findRow } from '../../core/rows'
import type { Handlers, Me, Only } from '../../core/session'
import { orgNames, unitLookup, usersById } from '../directory/service'
import { findDistribution, receiversOf } from '../issuedLearning/service'
import { findCourse } from './courses'
import { chapters } from './tables'

type Names = `GET /ReUserLearning/${'learnedPage' | 'unLearnPage' | 'exportPdf'}`

/**
 * The people to whom a course was issued, by the teams in which they are, or were when it ended: those who have learned
 * it or a chapter of it, and the others.
 */
function learnersOf(distributionId: string, chapterId: string | undefined, me: Me) {
  const issue = findDistribution(distributionId, me)
  const { learned, others } = receiversOf(issue, chapterId)
  const teams = orgNames()
  // The earlier of the end and today, as days in this form sort correctly as text. A course that
  // ended three days ago gives that day, one that ends next month gives today, and an empty end
  // also gives today.
  const day = [issue.endTime.slice(0, 10) || today(), today()].sort()[0]!
  const unitOf = unitLookup([...learned, ...others], day)
  // Takes the team of that day, or the present one if none is known. Sorting by team id and job
  // number together keeps teams in one block; the comparison is by text, so 10 comes before 2. A
  // team without a name shows as empty.
  const listed = (ids: string[]): Learner[] =>
    [...usersById(ids).values()]
      .map(user => ({ ...user, orgId: unitOf(user.id, day) || user.orgId }))
      .sort((a, b) => (a.orgId + a.jobNumber < b.orgId + b.jobNumber ? -1 : 1))
      .map(({ id, name, jobNumber, orgId }) => ({ id, name, jobNumber, teamName: teams.get(orgId) ?? '' }))
  return { issue, learned: listed(learned), others: listed(others) }
}

/**
 * The order must match the cells that rowsOf returns, as nothing else ties a cell to its heading.
 */
const columns = [{ label: '序号', width: 40 }, { label: '工号' }, { label: '姓名' }, { label: '班组' }]
/**
 * The first cell is a running number that starts again at 1 in each table.
 */
const rowsOf = (people: Learner[]) =>
  people.map(({ name, jobNumber, teamName }, index) => [index + 1, jobNumber, name, teamName])

export const learnerHandlers: Handlers<Only<typeof learning, Names>> = {
  'GET /ReUserLearning/learnedPage': ({ distributionId, subKnowledgeBaseId, ...paging }, me) =>
    slice(learnersOf(distributionId, subKnowledgeBaseId, me).learned, paging),
  'GET /ReUserLearning/unLearnPage': ({ distributionId, subKnowledgeBaseId, ...paging }, me) =>
    slice(learnersOf(distributionId, subKnowledgeBaseId, me).others, paging),

  'GET /ReUserLearning/exportPdf'({ distributionId, subKnowledgeBaseId }, me) {
    // Both tables and the total come from this one call, so the figures in the report add up.
    const { issue, learned, others } = learnersOf(distributionId, subKnowledgeBaseId, me)
    // The chapter's line is left out of the report when no chapter was asked for or its row is not
    // found.
    const chapter = subKnowledgeBaseId ? findRow(chapters, subKnowledgeBaseId)?.name : undefined
    return storeReport({
      title: '必学课程学习统计表',
      facts: {
        课程: findCourse(issue.itemId).name,
        ...(chapter && { 章节: chapter }),
        学习截止日期: issue.endTime.slice(0, 10),
        下发总人数: `${learned.length + others.length}人`,
      },
      tables: [
        { heading: `未学名单（${others.length}人）`, columns, rows: rowsOf(others) },
        { heading: `已学名单（${learned.length}人）`, columns, rows: rowsOf(learned) },
      ],
    })
  },
}
