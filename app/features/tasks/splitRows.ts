import { minus } from '../../../contract/core/amounts'
import type { DailyTaskRow } from '../../../contract/dailyTasks/endpoints'
import type { SubTask, TeamTask } from '../../../contract/tasks/endpoints'
import { addsUp, isAllGiven } from '../../../contract/tasks/progress'
import { ProcessType } from '../../../contract/tasks/types'
import { requiredAmount } from '../../components/forms/amountRules'
import { withoutTags } from '../../components/forms/typedMarkup'
import { afterBegin, useForm } from '../../components/forms/useForm'
import { getDateMidnight } from '../../core/dates'
import type { withDays } from '../../core/filters'

/** The form values of one sub-task. */
export interface Row {
  /** Missing for new sub-tasks. */
  id?: string
  teamTaskId: string
  type: number
  taskName: string
  operationId?: string
  beginTime: number
  endTime: number
  directorId: string
  directorName: string
  memberList: { membersId: string; membersName: string }[]
  taskNum: string
  unit: string
  weight: string
  operationStandard: string
  safetyStandard: string
  note: string
  description: string
}

/** As it travels. */
export type SentRow = ReturnType<typeof withDays<Row>>

const noTexts = { operationStandard: '', safetyStandard: '', note: '', description: '' }

export function newRow(task: TeamTask): Row {
  const now = Date.now()
  return {
    teamTaskId: task.id,
    type: ProcessType.STANDARD.value,
    taskName: '',
    beginTime: now,
    endTime: now,
    directorId: '',
    directorName: '',
    memberList: [],
    taskNum: '',
    unit: task.unit,
    weight: '',
    ...noTexts,
  }
}

export const customRow = (task: TeamTask): Row => ({
  ...newRow(task),
  type: ProcessType.CUSTOM.value,
  operationStandard: withoutTags(task.operationStandard),
  safetyStandard: withoutTags(task.safetyStandard),
  note: withoutTags(task.note),
  description: withoutTags(task.description),
})

/** The form values for an existing sub-task or daily task. */
export function rowOf(record: SubTask | DailyTaskRow): Row {
  const { teamTaskId, type, taskName, operationId, directorId, directorName, memberList, unit } = record
  // Standard work has the texts of its operation, which nobody can change here.
  const { operationStandard, safetyStandard, note, description } = type === ProcessType.CUSTOM.value ? record : noTexts
  return {
    teamTaskId,
    type,
    taskName,
    operationId,
    directorId,
    directorName,
    memberList,
    unit,
    operationStandard,
    safetyStandard,
    note,
    description,
    beginTime: getDateMidnight(record.beginTime)!,
    endTime: getDateMidnight(record.endTime)!,
    taskNum: String(record.taskNum),
    weight: String(record.weight || ''),
  }
}

export const copyOf = (row: Row): Row => JSON.parse(JSON.stringify(row))

let keys = 0

/** A row with its rules. `source` is the history record that it was copied from. */
export const rowForm = (row: Row, source?: string) => ({
  key: ++keys,
  source,
  ...useForm(row, {
    taskName: '请输入任务内容',
    endTime: afterBegin(),
    directorId: '请选择负责人员',
    taskNum: requiredAmount('数量'),
    unit: '请选择计量单位',
    weight: requiredAmount('任务占比', 100),
  }),
})
export type RowForm = ReturnType<typeof rowForm>

/** The percentage of the task that is left after these rows. */
export const leftWeight = (rows: Row[], remaining: number) => minus(remaining, ...rows.map(({ weight }) => weight))

/** The quantity of the task that is left after these rows. Where work does not add up to one, there is no end to it. */
export const leftNum = (rows: Row[], task: TeamTask, before?: SubTask): number =>
  task.surplusNum === null || !addsUp(task, rows)
    ? Infinity
    : minus(task.surplusNum, -(before?.taskNum ?? 0), ...rows.map(row => row.taskNum))

/** How much of the task is given out in its own unit, with these rows. */
export const givenNum = (rows: Row[], task: TeamTask, before?: SubTask): number =>
  minus(
    task.givenNum,
    before?.unit === task.unit ? before.taskNum : 0,
    ...rows.map(row => (row.unit === task.unit ? -row.taskNum : 0)),
  )

/**
 * The quantity that nobody will do: the last share of the task goes with these rows, to work in other units. None where
 * nothing is done in its own unit, because then the shares stand for its quantity.
 */
export function undoneNum(rows: Row[], task: TeamTask, remaining: number, before?: SubTask): number {
  const given = givenNum(rows, task, before)
  const left = leftWeight(rows, remaining)
  const isLast = left >= 0 && isAllGiven(left) && leftNum(rows, task, before) === Infinity
  return isLast && task.taskNum !== null && given > 0 ? Math.max(0, minus(task.taskNum, given)) : 0
}
