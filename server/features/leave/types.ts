/*
 * Answers the read requests for kinds of attendance with a plain list, a page or a single row, all
 * from one table. The list and the page share the order by `sort` and the narrowing by name, while
 * only the plain list takes `isDefault`.
 */
import { and, asc } from 'drizzle-orm'
import type { leave } from '../../../contract/leave/endpoints'
import { db } from '../../core/database'
import { pageOf } from '../../core/paging'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { attendanceTypes } from './tables'

/**
 * Hands back whatever the lookup gives; it is `findById` below that turns a missing row into a
 * refusal.
 */
export const findType = (id: string) => findRow(attendanceTypes, id)

export const typeHandlers: Handlers<Only<typeof leave, `${string} /bAttendanceType/${string}`>> = {
  'GET /bAttendanceType/query': ({ isDefault, blurry }) =>
    db
      .select()
      .from(attendanceTypes)
      .where(and(equals(attendanceTypes.isDefault, isDefault), contains(blurry, attendanceTypes.name)))
      .orderBy(asc(attendanceTypes.sort))
      .all(),

  'GET /bAttendanceType/pageQuery': ({ blurry, ...paging }) =>
    pageOf(attendanceTypes, contains(blurry, attendanceTypes.name), paging, [asc(attendanceTypes.sort)]),

  'GET /bAttendanceType/findById': ({ id }) => must(findType(id), '考勤类型不存在'),
}
