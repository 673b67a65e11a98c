/*
 * Serves the course library: types, pages of courses, single courses, their chapters and what a
 * user has collected. Course rows pass through `described`, which adds the counts and the user's
 * own mark. Where something was issued to him, his signatures are laid over courses and chapters
 * by their ids. Collecting a course is what writes here through `setMark`.
 */
import { and, asc, desc, eq, exists, inArray, ne } from 'drizzle-orm'
import type { learning } from '../../../contract/learning/endpoints'
import { db } from '../../core/database'
import { setMark } from '../../core/marks'
import { now } from '../../core/dates'
import { mapPage, pageOf } from '../../core/paging'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { chainOf, scopeOf } from '../directory/service'
import { openIssued, openItem, signaturesOf } from '../issuedLearning/service'
import { described, findCourse } from './courses'
import { chapters, courseCollects, courses, courseTypes } from './tables'

/** Courses belong to units at any height, and people look for them from below and from above. */
const onBranchOf = (orgId: string | undefined) =>
  orgId === undefined ? undefined : inArray(courses.orgId, [...chainOf(orgId).map(({ id }) => id), ...scopeOf(orgId)])

export const courseHandlers: Handlers<Only<typeof learning, `GET /${'' | 'Sub'}Knowledge${string}`>> = {
  'GET /KnowledgeBaseType/list': ({ orgId }) =>
    db.select().from(courseTypes).where(eq(courseTypes.orgId, orgId)).orderBy(asc(courseTypes.sort)).all(),

  'GET /KnowledgeBaseType/findListWithNonEmptyFile'({ orgId }) {
    // Refers to the type of the outer query, so a type whose courses are all unpublished is left
    // out, like one without courses.
    const held = and(eq(courses.knowledgeBaseTypeId, courseTypes.id), eq(courses.isPublish, 1))
    const isHeld = exists(db.select({ id: courses.id }).from(courses).where(held))
    const where = and(eq(courseTypes.orgId, orgId), isHeld)
    return db.select().from(courseTypes).where(where).orderBy(asc(courseTypes.sort)).all()
  },

  'GET /KnowledgeBase/page'({ orgId, knowledgeBaseTypeId, blurry, neId, ...paging }, me) {
    // `neId` names a course whose companions are wanted: it is left out itself and sets the order
    // below.
    const where = and(
      eq(courses.isPublish, 1),
      onBranchOf(orgId),
      equals(courses.knowledgeBaseTypeId, knowledgeBaseTypeId),
      neId ? ne(courses.id, neId) : undefined,
      contains(blurry, courses.name, courses.author),
    )
    // What goes with a course is first of all what its own unit has of the same type.
    const like = neId ? findRow(courses, neId) : undefined
    // A comparison is 1 or 0 in SQLite, so descending order puts matches first. The unit outweighs
    // the type: same unit and type (1, 1), then same unit (1, 0), then another unit with the same
    // type (0, 1), then the rest. Within each group the newest comes first.
    const order = [
      ...(like
        ? [desc(eq(courses.orgId, like.orgId)), desc(eq(courses.knowledgeBaseTypeId, like.knowledgeBaseTypeId))]
        : []),
      desc(courses.createdTime),
      desc(courses.id),
    ]
    return mapPage(pageOf(courses, where, paging, order), rows => described(rows, me.id))
  },

  'GET /KnowledgeBase/findById': ({ id }, me) => ({
    ...described([findCourse(id)], me.id)[0]!,
    isSignature: false,
    signatureUrl: '',
  }),

  'GET /KnowledgeBase/findByIdWithIsSign'({ id, distributionId }, me) {
    openItem(me)
    if (distributionId) openIssued(distributionId, id, me)
    // No signature under the course's id gives an empty address, and `isSignature` is drawn from
    // it, so the two cannot disagree.
    const signatureUrl = signaturesOf(distributionId, me.id).get(id) ?? ''
    // The first element is there for certain: `findCourse` refuses an unknown id, and `described`
    // returns one course for each row.
    return { ...described([findCourse(id)], me.id)[0]!, isSignature: !!signatureUrl, signatureUrl }
  },

  'GET /SubKnowledgeBase/list'({ knowledgeBaseId, distributionId, isPublish }, me) {
    // Fetched once for the whole list, then looked up by chapter id. Unpublished chapters are
    // listed too unless `isPublish` is set.
    const signatures = signaturesOf(distributionId, me.id)
    return db
      .select()
      .from(chapters)
      .where(and(eq(chapters.knowledgeBaseId, knowledgeBaseId), isPublish ? eq(chapters.isPublish, 1) : undefined))
      .orderBy(asc(chapters.createdTime), asc(chapters.id))
      .all()
      .map(chapter => {
        const signatureUrl = signatures.get(chapter.id) ?? ''
        // Chapters go out with their creation time as the time of publication.
        return { ...chapter, publishTime: chapter.createdTime, isSignature: !!signatureUrl, signatureUrl }
      })
  },

  'GET /KnowledgeCollect/collect'({ knowledgeBaseId, isOn }, me) {
    // Going through `findCourse` refuses an unknown id before a mark is set for it.
    const entry = { userId: me.id, knowledgeBaseId: findCourse(knowledgeBaseId).id }
    const mine = and(eq(courseCollects.userId, me.id), eq(courseCollects.knowledgeBaseId, entry.knowledgeBaseId))
    setMark(courseCollects, mine, { ...entry, createdTime: now() }, isOn)
  },

  /** `isCollect` stays 0 here: only then do phones offer to take a course out again. */
  'GET /KnowledgeCollect/page'({ knowledgeBaseTypeId }, me) {
    // A course that is no longer published drops out of this list, but its mark is not removed
    // here, so it appears again once it is published.
    const rows = db
      .select({ course: courses })
      .from(courseCollects)
      .innerJoin(courses, eq(courses.id, courseCollects.knowledgeBaseId))
      .where(
        and(
          eq(courseCollects.userId, me.id),
          eq(courses.isPublish, 1),
          eq(courses.knowledgeBaseTypeId, knowledgeBaseTypeId),
        ),
      )
      .orderBy(desc(courseCollects.createdTime), asc(courses.id))
      .all()
    // The 0 stands after the spread because `described` has already counted the user's mark.
    return described(
      rows.map(({ course }) => course),
      me.id,
    ).map(course => ({ knowledgeBaseId: course.id, knowledgeBaseBo: { ...course, isCollect: 0 } }))
  },
}
