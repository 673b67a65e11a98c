/*
 * Describes two kinds that are nearly alike: standardisation issues and the remaining ones. The
 * second takes over the first, with its form and yearly entry, and replaces the headings, the
 * details and the leader's card. A change to the shared lists or to the form therefore shows in
 * both.
 */
import { Role } from '../../../../contract/core/roles'
import { rectifiedKinds } from '../../../../contract/issues/kinds'
import * as field from '../fields'
import type { Look } from '../looks'
import * as row from '../rows'

const kind = rectifiedKinds.standard
const description = row.description(kind)
const found = [row.plan, row.urgency, row.level, row.checkDay, description]
/**
 * The reason is not tied to the district here: it appears for each record that is kept, whoever
 * reported it.
 */
const ordered = [row.ordered(row.period), row.ordered(row.require), row.only(row.isKept, row.keepReason)]
/** A district sees its own order below the pictures, and a reason only in place of what it demanded. */
const orderedLast = [
  row.pictures,
  row.team,
  row.ordered(row.period),
  row.ordered(row.only(row.isToRectify, row.require)),
  row.ordered(row.only(row.isKept, row.keepReason)),
]
/**
 * Before allocation there is no inside deadline to tell, so the row waits until the state has
 * changed.
 */
const deadline = row.only(row.isAllocated, row.deadline)
const handling = row.only(row.isByStaff, row.handling)

export const standard: Look = {
  form: [
    [
      field.plan,
      field.urgency,
      field.level('检查级别是必填值'),
      field.pastDay('checkDate', '检查时间', '检查时间是必填值'),
    ],
    [field.description(kind)],
    [field.handling],
    [field.pictures],
    ...field.decision('rectifyWayState'),
    ...field.order('整改班组', '整改时间'),
  ],
  card: {
    [Role.leader]: { rows: [row.plan, row.urgency, row.level, row.leader, deadline] },
    [Role.member]: { rows: [row.plan, row.level, deadline] },
    [Role.district]: { head: row.plan, date: 'createdTime', rows: [row.urgency, row.checkDay, row.team] },
  },
  heading: { [Role.leader]: kind.title, [Role.district]: kind.title },
  details: {
    [Role.leader]: [{ rows: [...found, handling, ...ordered, row.pictures] }],
    [Role.district]: [{ rows: [...found, handling, ...orderedLast] }],
  },
  year: [description, row.urgency, row.plan, row.created],
}

/**
 * The card is spread as well, because replacing it whole would lose the member's and district's
 * cards. Unlike in `standard`, the handling is shown to leaders and districts on each record, and
 * to members only on the district's.
 */
export const other: Look = {
  ...standard,
  card: { ...standard.card, [Role.leader]: { rows: [row.plan, row.urgency, row.level, row.leader, row.deadline] } },
  heading: { [Role.leader]: rectifiedKinds.else.title, [Role.district]: rectifiedKinds.else.title },
  details: {
    [Role.leader]: [{ rows: [...found, row.handling, ...ordered, row.pictures] }],
    [Role.member]: [{ rows: [...found, row.ordered(row.handling), ...ordered, row.pictures] }],
    [Role.district]: [{ rows: [...found, row.handling, ...orderedLast] }],
  },
}
