/*
 * Describes how hidden dangers are reported and shown to each role. The form ends with the
 * decision and the order to a team; the views are put together from two shared lists, one for what
 * was found and one for what follows from it.
 */
import { Role } from '../../../../contract/core/roles'
import { rectifiedKinds } from '../../../../contract/issues/kinds'
import * as field from '../fields'
import type { Look } from '../looks'
import * as row from '../rows'

const kind = rectifiedKinds.hidden
const type = row.type(kind)
const description = row.description(kind)
const found = [row.plan, type, row.urgency, row.level, row.checkDay]
/**
 * The deadline and the demand carry a condition: they belong only to records whose `client` is the
 * district.
 */
const ending = [description, row.ordered(row.period), row.ordered(row.require), row.pictures]

/**
 * The decision is told that the issue may not be kept, and accordingly no view here has a row for
 * such a reason. In the full record, a member's urgency row waits until the issue has left the
 * waiting state.
 */
export const hidden: Look = {
  form: [
    [
      field.plan,
      field.type(kind),
      field.urgency,
      field.level('检查级别为必填项'),
      field.pastDay('checkDate', '检查时间', '检查时间为必填项'),
    ],
    [field.description(kind)],
    [field.pictures],
    ...field.decision('rectifyWayState', { mayBeKept: false }),
    ...field.order('处理班组', '整改期限'),
  ],
  card: {
    [Role.leader]: {
      head: { label: '', value: () => '隐患问题' },
      date: 'createdTime',
      rows: [type, row.level, description],
    },
    [Role.district]: {
      head: row.typeHead(kind, '因素'),
      date: 'createdTime',
      rows: [row.plan, row.checkDay, description],
    },
  },
  heading: { [Role.member]: '隐患问题', [Role.leader]: kind.title, [Role.district]: kind.title },
  details: {
    [Role.leader]: [{ rows: [...found, ...ending] }],
    [Role.member]: [
      { rows: [row.plan, type, row.only(row.isAllocated, row.urgency), row.level, row.checkDay, ...ending] },
    ],
    [Role.district]: [{ rows: [...found, row.team, ...ending] }],
  },
  year: [description, type, row.plan, row.created],
}
