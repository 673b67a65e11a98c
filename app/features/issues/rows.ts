import { Role } from '../../../contract/core/roles'
import { IsRectify, RectifyWayState } from '../../../contract/core/recordModel'
import type { Accident, IssueRecord, Violation } from '../../../contract/issues/endpoints'
import type { IssueKind } from '../../../contract/issues/kinds'
import type { InfoRow } from '../../components/infoRows'
import { fdate, fdict } from '../../core/filters'
import type { Lookups } from './useLookups'

/** A record of any kind. */
export type AnyRecord = Partial<IssueRecord & Violation & Accident>
export type Test = (record: AnyRecord) => boolean

/** One thing that records say, and which of them. */
export interface Row {
  label: string
  value?: (record: AnyRecord, look: Lookups) => InfoRow['value']
  files?: (record: AnyRecord) => InfoRow['files']
  preview?: InfoRow['preview']
  when?: Test
}

/** What a row says of this record. */
export const tell = ({ label, value, files, preview }: Row, record: AnyRecord, look: Lookups): InfoRow =>
  ({ label, value: value?.(record, look), files: files?.(record), preview })

type Key<Value> = { [K in keyof AnyRecord]-?: Value extends AnyRecord[K] ? K : never }[keyof AnyRecord]

export const text = (label: string, key: Key<string>): Row => ({ label, value: record => record[key] })
export const day = (label: string, key: Key<string>): Row => ({ label, value: record => fdate(record[key]) })
export const code = (label: string, key: Key<string>, dict: string): Row => ({ label, value: (record, look) => look.label(dict, record[key]) })

export const type = ({ typeLabel, typeDict = '' }: IssueKind) => code(`${typeLabel}：`, 'type', typeDict)
/** A heading made of the type. */
export const typeHead = ({ typeDict = '' }: IssueKind, ending = ''): Row => ({ label: '', value: ({ type }, look) => look.label(typeDict, type) + ending })
export const description = ({ descriptionLabel }: IssueKind, key: 'description' | 'reason' = 'description') => text(`${descriptionLabel}：`, key)

/** People are named with their job numbers. */
const people = (label: string, key: 'directorUsers' | 'rectifyHelpers'): Row =>
  ({ label, value: record => (record[key] ?? []).map(({ userName, jobNumber }) => `${userName}-${jobNumber}`).join(',') })

/** The same row for some records only. */
export const only = (when: Test, row: Row): Row => ({ ...row, when })

export const isAllocated: Test = ({ status }) => status !== 0
export const isOrdered: Test = ({ client }) => client === Role.district
/** Members do not say what was done about it. */
export const isByStaff: Test = ({ client }) => client !== Role.member
export const isKept: Test = ({ isRectify }) => isRectify === IsRectify.NO.value
export const isOutside: Test = ({ rectifyWayState }) => rectifyWayState === RectifyWayState.EXTRENAL.value

export const plan = text('所属计划：', 'planName')
/** As the plan is called now. */
export const currentPlan: Row = { ...plan, value: ({ planId, planName }, look) => look.plan(planId) ?? planName }
/** Only plans that the role's own list has. */
export const listedPlan: Row = { ...plan, value: ({ planId }, look) => look.listedPlan(planId) }

export const urgency = code('紧急程度：', 'urgencyDegree', 'urgency_degree')
export const level = code('检查级别：', 'checkLevel', 'check_level')
export const checkDay = day('检查时间：', 'checkDate')
export const directors = people('内部责任人：', 'directorUsers')
export const handling = text('处理结果：', 'dealResult')
export const pictures: Row = { label: '图片', files: ({ fileList }) => fileList }

/** What the district asks for. */
export const team = text('整改班组：', 'teamName')
export const period = day('整改期限：', 'rectifyPeriod')
export const require = text('整改要求：', 'rectifyRequire')
export const keepReason = text('不整改原因：', 'keepReason')

/** The allocation. Whoever comes from outside has no deadline. */
const ways = RectifyWayState.toDictMap()
export const way: Row = { label: '整改途径：', value: ({ rectifyWayState }) => fdict(rectifyWayState, ways) }
export const leader = text('负责人：', 'rectifyLeaderName')
export const helpers = people('协同人员：', 'rectifyHelpers')
export const deadline = day('整改期限：', 'teamRectifyPeriod')
export const insideDeadline: Row = { ...deadline, value: record => isOutside(record) ? '' : fdate(record.teamRectifyPeriod) }
export const demand = text('整改要求：', 'teamRectifyRequire')

export const rectifyTime = day('整改时间：', 'rectifyTime')
export const result = text('整改方案：', 'rectifyResult')
export const resultPictures: Row = { label: '图片', files: ({ rectifyFileList }) => rectifyFileList }

export const created = text('提交时间：', 'createdTime')
