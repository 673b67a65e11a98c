/*
 * Describes how accidents are reported and shown: the form, the card in the list, the full record
 * and the entry in the yearly overview. The rows are built once when the module loads and shared
 * among the views, which copy a row with a new label where a role words it differently.
 */
import { Role } from '../../../../contract/core/roles'
import { registers } from '../../../../contract/issues/kinds'
import { today } from '../../../core/dates'
import { fdate } from '../../../core/filters'
import * as field from '../fields'
import type { Look } from '../looks'
import * as row from '../rows'

const kind = registers.accident
const day = row.day('事故时间：', 'accidentTime')
const type = row.type(kind)
const team = row.text('事故班组：', 'teamName')
const reason = row.description(kind, 'reason')
/**
 * Reads the same field as `reason`. Cards use this label, while the full record uses the label
 * that the kind defines.
 */
const content = row.text('内容描述：', 'reason')
const handling = row.text('处理情况：', 'disposeRes')
/**
 * A copy, since changing `row.pictures` itself would alter the pictures of the other kinds.
 */
const pictures = { ...row.pictures, preview: 'none' } as const

export const accident: Look = {
  form: [
    [
      {
        ...field.pastDay('accidentTime', '事故时间', '请选择事故时间'),
        // Compares days, not moments: a time later today gives the same day and passes, while
        // tomorrow gives the message.
        fault: time => fdate(time as number) > today() && '事故时间不能晚于今天',
      },
      { ...field.type(kind, '请选择事故类型'), props: { dict: kind.typeDict, type: 'button' } },
      field.plan,
      field.teamOf('事故班组'),
    ],
    [field.story('reason', kind.descriptionLabel, '请填写事故描述')],
    [field.line('disposeRes', '处理情况', '请填写处理情况', { labelAlign: 'top', inputAlign: 'left' })],
    [field.pictures],
  ],
  card: {
    [Role.leader]: { rows: [day, type, row.plan, content] },
    [Role.district]: { head: row.typeHead(kind, '事故'), date: 'accidentTime', rows: [row.plan, team, content] },
  },
  details: {
    [Role.leader]: [{ rows: [day, type, row.plan, reason] }, { rows: [handling] }, { rows: [pictures] }],
    [Role.member]: [
      {
        rows: [
          row.plan,
          { ...type, label: '隐患类型：' },
          row.urgency,
          row.level,
          { ...day, label: '检查时间：' },
          { ...reason, label: '隐患描述：' },
          row.text('整改说明：', 'rectifyRequire'),
        ],
      },
      { rows: [handling] },
      { rows: [pictures] },
    ],
    [Role.district]: [{ rows: [row.plan, type, day, team, reason, handling, pictures] }],
  },
  year: [reason, type, row.plan, row.created],
}
