import { twoDecimals } from '../../components/amountRules'
import type { GoodsRow } from './goods'

export const emptyReport = () => ({ completedNum: '', completedHours: '', precautions: '', goodsList: [] as GoodsRow[] })

const noFigure = (value: string) => !(Number(value) >= 0) && '请输入正确的数字'

/** 0 can be reported, but not more than the task asks for. */
export const reportRules = (dispatched: () => number) => ({
  completedNum: ['完成数量不能为空', noFigure, twoDecimals('完成数量'), (value: string) => Number(value) > dispatched() && '完成数量不能大于下发的任务数量'],
  completedHours: ['实际工时不能为空', noFigure, twoDecimals('实际工时')],
})
