import { Role } from '../../../contract/core/roles'
import { InspectStatus, IsRectify, RectifyWayState } from '../../../contract/core/recordModel'
import type { Accident, IssueRecord, Violation } from '../../../contract/issues/endpoints'
import type { IssueKind } from '../../../contract/issues/kinds'
import type { InfoRow } from '../../components/records/infoRows'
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
export const infoRowOf = ({ label, value, files, preview }: Row, record: AnyRecord, look: Lookups): InfoRow => ({
  label,
  value: value?.(record, look),
  files: files?.(record),
  preview,
})

type Key<Value> = { [K in keyof AnyRecord]-?: Value extends AnyRecord[K] ? K : never }[keyof AnyRecord]

export const text = (label: string, key: Key<string>): Row => ({ label, value: record => record[key] })
export const day = (label: string, key: Key<string>): Row => ({ label, value: record => fdate(record[key]) })
export const code = (label: string, key: Key<string>, dict: string): Row => ({
  label,
  value: (record, look) => look.label(dict, record[key]),
})

/** Not every kind has types. */
export const type = ({ typeLabel, typeDict }: IssueKind) =>
  typeDict ? code(`${typeLabel}：`, 'type', typeDict) : undefined
/** A heading made of the type. */
export const typeHead = ({ typeDict = '' }: IssueKind, ending = ''): Row => ({
  label: '',
  value: ({ type }, look) => look.label(typeDict, type) + ending,
})
export const description = ({ descriptionLabel }: IssueKind, key: 'description' | 'reason' = 'description') =>
  text(`${descriptionLabel}：`, key)

/** People are named with their job numbers. */
const people = (label: string, key: 'directorUsers' | 'rectifyHelpers'): Row => ({
  label,
  value: record => (record[key] ?? []).map(({ userName, jobNumber }) => `${userName}-${jobNumber}`).join(','),
})

/** The same row for some records only. */
export const only = (test: Test, row: Row): Row => ({
  ...row,
  when: record => test(record) && (row.when?.(record) ?? true),
})

export const isAllocated: Test = ({ status }) => status !== InspectStatus.Wait.value
const isOrdered: Test = ({ client }) => client === Role.district
/** Members do not say what was done about it. */
export const isByStaff: Test = ({ client }) => client !== Role.member
export const isKept: Test = ({ isRectify }) => isRectify === IsRectify.NO.value
export const isToRectify: Test = record => !isKept(record)

export const plan = text('所属计划：', 'planName')
export const urgency = code('紧急程度：', 'urgencyDegree', 'urgency_degree')
export const level = code('检查级别：', 'checkLevel', 'check_level')
export const checkDay = day('检查时间：', 'checkDate')
export const directors = people('内部责任人：', 'directorUsers')
export const handling = text('处理结果：', 'dealResult')
export const pictures: Row = { label: '图片', files: ({ fileList }) => fileList }

/** What the district asks for, on every record or only where it gave the order. */
export const ordered = (row: Row) => only(isOrdered, row)
export const team = text('整改班组：', 'teamName')
export const period = day('整改期限：', 'rectifyPeriod')
export const require = text('整改要求：', 'rectifyRequire')
export const keepReason = text('不整改原因：', 'keepReason')

export const leader = text('负责人：', 'rectifyLeaderName')
/** Whoever comes from outside has none. */
export const deadline = day('整改期限：', 'teamRectifyPeriod')
const ways = RectifyWayState.toDictMap()
/** The allocation, with the page's word for what the leader demands. */
export const allocation = (demand: '整改要求：' | '整改说明：'): Row[] => [
  { label: '整改途径：', value: ({ rectifyWayState }) => fdict(rectifyWayState, ways) },
  leader,
  people('协同人员：', 'rectifyHelpers'),
  deadline,
  text(demand, 'teamRectifyRequire'),
]
export const result: Row[] = [
  day('整改时间：', 'rectifyTime'),
  text('整改方案：', 'rectifyResult'),
  { label: '图片', files: ({ rectifyFileList }) => rectifyFileList },
]

export const created = text('提交时间：', 'createdTime')
