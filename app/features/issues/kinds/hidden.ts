import { Role } from '../../../../contract/core/roles'
import { rectifiedKinds } from '../../../../contract/issues/kinds'
import * as field from '../fields'
import type { Look } from '../looks'
import * as row from '../rows'

const kind = rectifiedKinds.hidden
const type = row.type(kind)
const description = row.description(kind)
const ending = [description, row.only(row.isOrdered, row.period), row.only(row.isOrdered, row.require), row.pictures]

export const hidden: Look = {
  form: [
    [field.plan, field.type(kind), field.urgency, field.level('检查级别为必填项'), field.pastDay('checkDate', '检查时间', '检查时间为必填项')],
    [field.description(kind)],
    [field.pictures],
    ...field.decision('rectifyWayState', { mayBeKept: false }),
    ...field.order('处理班组', '整改期限'),
  ],
  card: {
    [Role.leader]: { head: { label: '', value: () => '隐患问题' }, date: 'createdTime', rows: [type, row.level, description] },
    [Role.district]: { head: row.typeHead(kind, '因素'), date: 'createdTime', rows: [row.listedPlan, row.checkDay, description] },
  },
  heading: { [Role.member]: '隐患问题', [Role.leader]: kind.title, [Role.district]: kind.title },
  details: {
    [Role.leader]: [{ rows: [row.currentPlan, type, row.urgency, row.level, row.checkDay, ...ending] }],
    [Role.member]: [{ rows: [row.currentPlan, type, row.only(row.isAllocated, row.urgency), row.level, row.checkDay, ...ending] }],
    [Role.district]: [{ rows: [row.currentPlan, type, row.urgency, row.level, row.checkDay, row.team, ...ending] }],
  },
  allocation: { [Role.leader]: [row.way, row.leader, row.helpers, row.insideDeadline, row.demand] },
  year: [description, type, row.plan, row.created],
}
