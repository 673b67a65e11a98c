/*
 * Describes how quality issues are reported and shown, including a check across two fields that no
 * single field can make. The three full views share their first and last rows and differ in the
 * middle, where the district's order stands.
 */
import { Role } from '../../../../contract/core/roles'
import { rectifiedKinds } from '../../../../contract/issues/kinds'
import * as field from '../fields'
import type { Look } from '../looks'
import * as row from '../rows'

const kind = rectifiedKinds.quality
const type = row.type(kind)
const description = row.description(kind)
/**
 * The handling is left out of records that a member reported, since members do not enter one.
 */
const found = [
  row.plan,
  type,
  row.level,
  row.checkDay,
  row.text('外部责任人：', 'exDirectorName'),
  row.directors,
  row.only(row.isByStaff, row.handling),
  description,
]
/**
 * The leader's view wraps this row in a second condition, and `only` joins the two. For a
 * district's record with `isRectify` set to NO, the leader's row is hidden while the member's and
 * the district's still show it.
 */
const require = row.ordered(row.require)
const ending = [row.only(row.isKept, row.keepReason), row.pictures]
const period = row.ordered(row.period)

export const quality: Look = {
  form: [
    [
      { ...field.plan, missing: '所属计划为必填项' },
      field.type(kind),
      field.level('检查级别是必填值'),
      field.pastDay('checkTime', '检查时间', '检查时间是必填值'),
      field.urgency,
    ],
    [
      { ...field.line('exDirectorName', '外部责任人', undefined, { maxlength: 50 }), heading: '责任人信息' },
      field.people('directorList', '内部责任人'),
    ],
    [field.handling],
    [field.description(kind)],
    [field.pictures],
    ...field.decision('rectifyType', { helpers: '协同人' }),
    ...field.order('整改班组', '整改时间'),
  ],
  // A name of spaces counts as empty. With ' ' and no directors a leader gets the message; one
  // director makes the result false, which means no fault. Members are exempt.
  fault: ({ exDirectorName, directorList }, role) =>
    role !== Role.member &&
    !String(exDirectorName).trim() &&
    !(directorList as []).length &&
    '外部责任人和内部责任人至少填一个',
  card: {
    [Role.leader]: { rows: [row.plan, type, row.directors, row.text('整改人员：', 'rectifyUserName'), row.deadline] },
    [Role.member]: { rows: [row.plan, type, row.directors, row.only(row.isAllocated, row.deadline)] },
    [Role.district]: {
      head: row.typeHead(kind, '因素'),
      date: 'createdTime',
      rows: [row.plan, row.urgency, row.checkDay],
    },
  },
  heading: { [Role.leader]: kind.title, [Role.district]: kind.title },
  details: {
    [Role.leader]: [{ rows: [...found, period, row.only(row.isToRectify, require), ...ending] }],
    [Role.member]: [{ rows: [...found, period, require, ...ending] }],
    [Role.district]: [{ rows: [...found, row.team, period, require, ...ending] }],
  },
  year: [description, type, row.plan, row.created],
}
