/*
 * Describes how violations of the rules are reported and shown. The form asks for the people
 * involved and the penalty instead of an order to rectify. The rows are shared by the cards, the
 * full records and the yearly overview, each role getting its own selection and order.
 */
import { Role } from '../../../../contract/core/roles'
import { registers } from '../../../../contract/issues/kinds'
import * as field from '../fields'
import type { Look } from '../looks'
import * as row from '../rows'

const kind = registers.three
/**
 * The record holds only a code; the text is looked up in this dictionary when the row is shown.
 */
const nature = row.code('三违性质：', 'nature', 'three_violations_nature')
const type = row.type(kind)
const day = row.day('检查时间：', 'occurTime')
const team = row.text('违规班组：', 'teamName')
const people = row.text('违规人员：', 'userNames')
const description = row.description(kind)
const handling = row.text('处理结果：', 'disposeResult')
const basis = row.text('处罚依据：', 'punishBasis')
/**
 * A copy with its own preview setting, so the shared pictures row stays as it is for other kinds.
 */
const pictures = { ...row.pictures, preview: 'one' } as const
/**
 * The leader's card calls the type 三违类别, while the full records keep the label of the kind.
 */
const told = [nature, { ...type, label: '三违类别：' }, people, handling]

export const three: Look = {
  form: [
    [
      field.plan,
      field.dict('nature', '三违性质', 'three_violations_nature', '请选择三违性质'),
      field.type(kind, '请选择三违类型'),
      field.level('请选择检查级别'),
      field.pastDay('occurTime', '检查时间', '请选择点检时间'),
      field.teamOf('违规班组'),
      {
        ...field.people('userList', '违规人员', '请选择违规人员'),
        // The choice of people follows the team chosen above. An untouched team is an empty string
        // and becomes undefined, so that no empty `orgId` is passed on.
        linked: ({ teamId }) => ({ orgId: teamId || undefined }),
      },
    ],
    [field.description(kind, '请填写三违描述')],
    [field.line('disposeResult', '处理结果', '请输入处理结果'), field.line('punishBasis', '处罚依据')],
    [field.pictures],
  ],
  card: {
    [Role.leader]: { head: row.plan, date: 'createdTime', rows: told },
    [Role.district]: { head: row.typeHead(kind), date: 'createdTime', rows: [row.plan, nature, team, people] },
  },
  details: {
    [Role.leader]: [
      { head: row.plan, date: 'createdTime', rows: [nature, type, row.level, day, people, description] },
      { rows: [handling, basis] },
      { rows: [pictures] },
    ],
    [Role.member]: [
      { rows: [row.plan, nature, type, row.level, people, day, description] },
      { rows: [handling, basis] },
      { rows: [pictures] },
    ],
    [Role.district]: [
      { rows: [row.plan, nature, type, row.level, day, team, people] },
      { rows: [description, handling, basis, pictures] },
    ],
  },
  year: [description, type, people, row.created],
}
