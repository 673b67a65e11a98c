/*
 * Makes the forms for the tasks of a new plan. customForm takes down a task described by hand;
 * itemForm turns such a task or a chosen operation into a full form with days, amount, unit and
 * weight.
 */
import type { WorkTexts } from '../../../contract/plans/endpoints'
import { requiredAmount, twoDecimals } from '../../components/forms/amountRules'
import type { ChosenOperation } from '../../components/choosers/operations'
import { afterBegin, useForm } from '../../components/forms/useForm'

/** A custom task, described by the district. */
export type CustomWork = { operationLabel: string } & WorkTexts

const own: CustomWork = { operationLabel: '', operationStandard: '', safetyStandard: '', note: '', description: '' }
/**
 * Shared by both sorts of form, so a key is not given out twice while the module is loaded.
 */
let keys = 0

export const customForm = () => ({ key: ++keys, ...useForm({ ...own }, { operationLabel: '请输入任务内容' }) })

/**
 * The presence of `operationLabel` tells the two sorts apart. A chosen operation starts with blank
 * texts and carries its id along.
 */
const textsOf = (work: CustomWork | ChosenOperation): CustomWork & { isStandard: number; operationId?: string } =>
  'operationLabel' in work
    ? { isStandard: 0, ...work }
    : { ...own, isStandard: 1, operationId: work.id, operationLabel: work.label }

/** The form for one task of a new plan. `day` is preset as its first and last day. */
export const itemForm = (work: CustomWork | ChosenOperation, day: number) => ({
  key: ++keys,
  ...useForm(
    {
      ...textsOf(work),
      beginTime: day,
      endTime: day,
      taskNum: '',
      unit: '',
      weight: '',
    },
    {
      endTime: afterBegin(),
      taskNum: requiredAmount('任务数量', undefined, '任务数量必须为0。01~9999999999.99'),
      unit: '请选择计量单位',
      weight: ['请输入任务占比', weight => Number(weight) > 100 && '任务占比不能大于100', twoDecimals('任务占比')],
    },
  ),
})
export type ItemForm = ReturnType<typeof itemForm>
