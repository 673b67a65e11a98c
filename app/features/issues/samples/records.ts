/*
 * Fixed rows for the two registers, keyed by register, so that a register without samples fails to
 * compile. In each list the first record is the fullest and has the pictures, while the later ones
 * leave out fields such as checkLevel and fileList, so a reader of these rows has to cope with
 * absent fields.
 */
import type { Register } from '../../../../contract/issues/kinds'
import type { AnyRecord } from '../rows'

/**
 * Number 2 gives 现场2 with /static/images/common/splash-img2.svg. The first record of both
 * registers holds this same array, so a change made through one shows in the other.
 */
const fileList = [1, 2, 3].map(number => ({
  fileName: `现场${number}`,
  filePath: `/static/images/common/splash-img${number}.svg`,
}))

/** Members see how the registers look, on records that are nobody's. */
export const samples: Record<Register, AnyRecord[]> = {
  three: [
    {
      planName: '综采工作面回采',
      createdTime: '2024-03-12',
      nature: '1',
      type: '2',
      checkLevel: '1',
      occurTime: '2024-03-12',
      userNames: '示例人员甲',
      description: '未系安全带登高作业',
      disposeResult: '批评教育',
      punishBasis: '安全管理规定第八条',
      fileList,
    },
    {
      planName: '主运皮带检修',
      createdTime: '2024-03-08',
      nature: '2',
      type: '2',
      userNames: '示例人员乙',
      disposeResult: '停工学习一天',
    },
    {
      planName: '回风巷道支护',
      createdTime: '2024-02-26',
      nature: '1',
      type: '3',
      userNames: '示例人员丙',
      disposeResult: '批评教育',
    },
  ],
  accident: [
    {
      planName: '综采工作面回采',
      accidentTime: '2024-03-12',
      type: '2',
      urgencyDegree: '1',
      checkLevel: '1',
      reason: '刮板输送机断链，停机两小时',
      disposeRes: '更换链条后恢复运行',
      fileList,
    },
    { planName: '主运皮带检修', accidentTime: '2024-02-19', type: '3', reason: '皮带跑偏磨损边缘' },
    { planName: '回风巷道支护', accidentTime: '2024-01-30', type: '1', reason: '巷道局部片帮，无人员受伤' },
  ],
}
