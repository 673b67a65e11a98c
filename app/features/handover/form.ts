import type { HandedTask, HandoverForm, LikelyHandover, Tool } from '../../../contract/handover/endpoints'
import { isTyped } from '../../components/goods/quantities'

/** A tool in the form, with the quantity as it is typed. */
export type HandedTool = Tool & { num: string }

export const faultOfNumber = ({ num }: { num: string }) => (isTyped('1 or more', num) ? undefined : '只能输入整数')

export const emptyHandover = () => ({
  planId: '',
  onDutyDate: '',
  onDutyClass: '',
  nextShiftDate: '',
  nextShiftTeamId: '',
  nextShiftClass: '',
  nextShiftDirectorId: '',
  description: '',
  tools: [] as HandedTool[],
})
export type Fields = ReturnType<typeof emptyHandover>

/** In the order in which they are asked for, and in which one empties the next. */
export const needed = {
  planId: '所属计划不能为空',
  onDutyDate: '当班日期是必填项',
  onDutyClass: '当班班次是必填项',
  nextShiftDate: '下一班日期是必填项',
  nextShiftTeamId: '下一班班组是必填项',
  nextShiftClass: '下一班班次是必填项',
  nextShiftDirectorId: '下一班负责人是必填项',
} satisfies Partial<Record<keyof Fields, string>>

/** Takes over all choices, in an order in which none empties another. */
export function fill(form: Fields, choices: LikelyHandover): void {
  for (const field of Object.keys(needed) as (keyof LikelyHandover)[]) form[field] = choices[field]
}

/** The first thing that is missing or wrong. */
export function faultOf(form: Fields, taskList: HandedTask[]): string | undefined {
  if (!taskList.length) return '任务进度信息不能为空'
  const tool = form.tools.find(faultOfNumber)
  if (tool) return tool.num ? faultOfNumber(tool) : '交接数量是必填项'
  return Object.entries(needed).find(([field]) => !form[field as keyof Fields])?.[1]
}

export const toSend = ({ tools, ...form }: Fields, taskList: HandedTask[]): HandoverForm => ({
  ...form,
  taskList,
  toolList: tools.map(({ id, num, ...tool }) => ({ ...tool, toolsId: id, num: Number(num) })),
})
