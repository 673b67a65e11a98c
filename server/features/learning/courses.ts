/*
 * Finds courses, refusing unknown ids, and adds to course rows the figures that go with them.
 * `described` asks for each figure with one grouped query over all the given ids, so a longer list
 * needs no more queries.
 */
import { and, count as countRows, eq, inArray } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Course } from '../../../contract/learning/records'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { distributions } from '../issuedLearning/tables'
import { chapters, courseCollects, courses } from './tables'

export type CourseRow = typeof courses.$inferSelect

export const findCourse = (id: string): CourseRow => must(findRow(courses, id), '课程不存在')

/** The course that a chapter belongs to. */
export const courseOfChapter = (chapterId: string): CourseRow =>
  findCourse(must(findRow(chapters, chapterId), '章节不存在').knowledgeBaseId)

/** How many rows of a table belong to each of these courses. */
function countsOf(table: SQLiteTable, column: SQLiteColumn, ids: string[], where = inArray(column, ids)) {
  // Grouping yields no row for a course without entries, hence the 0 below. A condition passed in
  // replaces the default one, so it has to limit the ids itself.
  const rows = db.select({ id: column, rows: countRows() }).from(table).where(where).groupBy(column).all()
  const counts = new Map(rows.map(({ id, rows }) => [id as string, rows]))
  return (id: string) => counts.get(id) ?? 0
}

/** Courses as they travel, as this user sees them. */
export function described<Row extends CourseRow>(rows: Row[], userId: string): (Row & Course)[] {
  const ids = rows.map(({ id }) => id)
  const ofCourse = inArray(chapters.knowledgeBaseId, ids)
  const chapterNum = countsOf(chapters, chapters.knowledgeBaseId, ids)
  // With five chapters of which three are published, `chapterNum` is 5 and `publishedChapterNum`
  // is 3.
  const published = countsOf(chapters, chapters.knowledgeBaseId, ids, and(ofCourse, eq(chapters.isPublish, 1)))
  const issuedNum = countsOf(distributions, distributions.itemId, ids)
  const { knowledgeBaseId } = courseCollects
  const collected = and(inArray(knowledgeBaseId, ids), eq(courseCollects.userId, userId))
  // Counts this user's marks alone, so a course that only others have collected stays at 0.
  const isCollect = countsOf(courseCollects, knowledgeBaseId, ids, collected)
  return rows.map(course => ({
    ...course,
    chapterNum: chapterNum(course.id),
    publishedChapterNum: published(course.id),
    issuedNum: issuedNum(course.id),
    isCollect: isCollect(course.id),
  }))
}
