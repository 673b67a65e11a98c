import { IsRectify, RectifyWayState } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import type { AnyReport } from '../../../contract/issues/endpoints'
import type { IssueKind } from '../../../contract/issues/kinds'

export type Control = 'plan' | 'dict' | 'day' | 'person' | 'people' | 'team' | 'text' | 'pictures'

/** What a form holds: what the report will say, but people as whole records. */
export type Values = { [Key in keyof AnyReport]?: unknown }

/** One field of a report. */
export interface Field {
  key: keyof AnyReport
  label: string
  control: Control
  /** What is said when it is missing. Without it the field may stay empty. */
  missing?: string
  /** What else is wrong with it. */
  fault?: (value: unknown) => string | false
  preset?: unknown
  /** What its control takes. */
  props?: Record<string, unknown>
  /** What its control takes from other fields. */
  linked?: (form: Values) => object
  when?: (form: Values) => boolean
  /** Whose reports have it; by default everybody's. */
  roles?: readonly Role[]
  /** Names the group that it begins. */
  heading?: string
}

const above: readonly Role[] = [Role.leader, Role.district]
const filled = (label: string) => `${label}为必填项`

export const dict = (key: Field['key'], label: string, dict: string, missing = filled(label)): Field => ({
  key,
  label,
  control: 'dict',
  props: { dict },
  missing,
})
export const line = (key: Field['key'], label: string, missing?: string, props = {}): Field => ({
  key,
  label,
  control: 'text',
  props,
  missing,
})
/** What a long text asks for on the pages that decide on an issue. */
export const hintFor = (role: Role) => (role === Role.district ? '说点什么，不能超过200个字~' : '请输入')
/** Written or spoken. */
export const story = (key: Field['key'], label: string, missing = filled(label)): Field => ({
  key,
  label,
  control: 'text',
  props: { type: 'textarea' },
  missing,
})

export const type = ({ typeLabel = '', typeDict = '' }: IssueKind, missing?: string) =>
  dict('type', typeLabel, typeDict, missing)
export const description = ({ descriptionLabel }: IssueKind, missing?: string) =>
  story('description', descriptionLabel, missing)

export const people = (key: Field['key'], label: string, missing?: string): Field => ({
  key,
  label,
  control: 'people',
  missing,
  props: { multiple: true, idKey: 'id', nameKey: 'name' },
})

export const plan: Field = { key: 'planId', label: '所属计划', control: 'plan' }
export const urgency: Field = { ...dict('urgencyDegree', '紧急程度', 'urgency_degree'), roles: above }
export const level = (missing: string) => dict('checkLevel', '检查级别', 'check_level', missing)
export const pictures: Field = { key: 'fileList', label: '图片', control: 'pictures' }
export const handling: Field = { ...line('dealResult', '处理结果'), roles: above }

const tenYearsBack = () => new Date(new Date().getFullYear() - 10, 0).getTime()
/** A day that has been. */
export const pastDay = (key: Field['key'], label: string, missing: string): Field => ({
  key,
  label,
  control: 'day',
  missing,
  linked: () => ({ minDate: tenYearsBack(), maxDate: Date.now() }),
})

const isRectified = ({ isRectify }: Values) => isRectify !== IsRectify.NO.value
const isInside = (form: Values) =>
  isRectified(form) && (form.rectifyWayState ?? form.rectifyType) === RectifyWayState.INSIDE.value

/** Leaders decide at once: whether it is put right, by whom and until when. */
export const decision = (
  way: 'rectifyWayState' | 'rectifyType',
  { mayBeKept = true, helpers = '协同人员' } = {},
): Field[][] => {
  const whether: Field = {
    key: 'isRectify',
    label: '是否需要整改',
    control: 'dict',
    missing: '是否需要整改',
    preset: IsRectify.YES.value,
    props: { type: 'radio', dict: IsRectify.toMap() },
  }
  const groups: Field[][] = [
    mayBeKept ? [whether] : [],
    [
      {
        key: way,
        label: '整改途径',
        control: 'dict',
        missing: filled('整改途径'),
        preset: RectifyWayState.INSIDE.value,
        props: { type: 'button', dict: RectifyWayState.toMap() },
        when: isRectified,
      },
      {
        key: 'rectifyLeaderId',
        label: '负责人',
        control: 'person',
        missing: filled('整改负责人'),
        linked: form => ({ excludeIds: form.rectifyHelperList }),
        when: isInside,
      },
      {
        ...people('rectifyHelperList', helpers),
        linked: form => ({ excludeId: form.rectifyLeaderId }),
        when: isInside,
      },
      { key: 'teamRectifyPeriod', label: '整改期限', control: 'day', missing: filled('整改期限'), when: isInside },
      { ...line('keepReason', '不整改原因', filled('不整改原因')), when: form => !isRectified(form) },
    ],
    [{ ...story('teamRectifyRequire', '整改要求'), when: isInside }],
  ]
  return groups.map(group => group.map(field => ({ ...field, roles: [Role.leader] })))
}

/** A district says which of its teams has to deal with it. */
export const order = (team: string, period: string): Field[][] => {
  const groups: Field[][] = [
    [
      { key: 'teamId', label: team, control: 'team', missing: `请选择${team}` },
      { key: 'rectifyPeriod', label: period, control: 'day', missing: filled('整改期限') },
    ],
    [story('rectifyRequire', '整改要求')],
  ]
  return groups.map(group => group.map(field => ({ ...field, roles: [Role.district] })))
}

/** The team that a district's entry in a register is about. */
export const teamOf = (label: string): Field => ({
  key: 'teamId',
  label,
  control: 'team',
  missing: `请选择${label}`,
  roles: [Role.district],
})
