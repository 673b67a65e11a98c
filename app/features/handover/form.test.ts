/*
 * Checks the order in which `faultOf` finds fault: missing tasks first, then the quantities of
 * tools, then the needed fields one by one.
 */
import { expect, test } from 'vitest'
import { emptyHandover, faultOf, type HandedTool } from './form'

const tasks = [{ body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus: 1 }]
const tool = (num: string) => ({ num }) as HandedTool

test('what is missing is asked for one after the other', () => {
  const form = emptyHandover()
  expect(faultOf(form, [])).toBe('任务进度信息不能为空')
  const asked: (string | undefined)[] = []
  const fields = ['planId', 'onDutyDate', 'onDutyClass', 'nextShiftDate', 'nextShiftTeamId', 'nextShiftClass'] as const
  for (const field of fields) {
    // The fault is noted before its field is filled, so each round must name the next field. Five
    // characters are enough to tell them apart.
    asked.push(faultOf(form, tasks)?.slice(0, 5))
    form[field] = 'x'
  }
  expect(asked).toEqual(['所属计划不', '当班日期是', '当班班次是', '下一班日期', '下一班班组', '下一班班次'])
  expect(faultOf(form, tasks)).toBe('下一班负责人是必填项')
  expect(faultOf({ ...form, nextShiftDirectorId: 'x' }, tasks)).toBeUndefined()
})

test.each([
  ['', '交接数量是必填项'],
  ['0', '只能输入整数'],
  ['0.5', '只能输入整数'],
  ['01', '只能输入整数'],
  ['2.', '只能输入整数'],
  ['1.234', '只能输入整数'],
  ['12345678901', '只能输入整数'],
  ['2.5', '所属计划不能为空'],
  ['1234567890', '所属计划不能为空'],
])('a quantity of tools of "%s": %s', (num, fault) => {
  // The good tool in front shows that the search goes on past it. Where the quantity is right, as
  // with '2.5', the first empty field is reported instead.
  expect(faultOf({ ...emptyHandover(), tools: [tool('1'), tool(num)] }, tasks)).toBe(fault)
})
