import { minus } from '../../../contract/core/amounts'
import { tooMuchDone } from '../../../contract/tasks/progress'
import { twoDecimals } from '../../components/forms/amountRules'
import type { GoodsRow } from './goods'

export const emptyReport = () => ({
  completedNum: '',
  completedHours: '',
  precautions: '',
  goodsList: [] as GoodsRow[],
})

/** Whoever has begun keeps what he has entered, although somebody else may have ended the task. */
export const isBegun = (report: ReturnType<typeof emptyReport>) => Object.values(report).some(({ length }) => length)

type Work = Parameters<typeof tooMuchDone>[1]

/** What nobody has done yet of the work that a daily task belongs to. */
export const leftOf = ({ taskNum, completedNum }: Work) => Math.max(0, minus(taskNum, completedNum))

const noFigure = (value: string) => !(Number(value) >= 0) && '请输入正确的数字'

/** 0 can be reported, but not more than the task asks for, or than is left of it. */
export const reportRules = (work: () => Work | undefined) => ({
  completedNum: [
    '完成数量不能为空',
    noFigure,
    twoDecimals('完成数量'),
    (value: string) => work() && tooMuchDone(value, work()!),
  ],
  completedHours: ['实际工时不能为空', noFigure, twoDecimals('实际工时')],
})
