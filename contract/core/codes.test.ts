/*
 * Pins the numbers and labels of the enums and kinds by comparing them with literals written out
 * here. The enums are rendered through `toDictMap` into one line of text, the kinds are read from
 * their tables, and the task types are computed from kind and stage and then decoded again. An
 * enum member that is renumbered, relabelled, added or removed fails until its literal is changed
 * as well.
 */
import { expect, test } from 'vitest'
import { applicationKinds } from '../approvals/kinds'
import { handoverTaskStatus } from '../handover/status'
import { kindOfTask, rectifiedKinds, Stage, stageOfTask, taskTypeOf, type Rectified } from '../issues/kinds'
import { CHAPTER, libraryKinds } from '../library/kinds'
import { orderKinds } from '../materials/kinds'
import { MessageType } from '../messages/types'
import { ProcessType, TaskType } from '../tasks/types'
import { DeviceStatus } from './checkModel'
import { AuditStatus, InspectStatus, IsRectify, RectifyWayState } from './recordModel'
import { begunPlans, DailyTaskStatus, PlanListStatus, PlanStatus, SubTaskStatus, TaskStatus } from './taskModel'

/** Databases in use are full of them: a number that means something else tomorrow makes every record wrong. */
test.each([
  ['work', TaskStatus, '0未开始 1进行中 2已完成 3终止'],
  ['its parts', SubTaskStatus, '0未下发 1进行中 2已完成 4已关闭 5终止'],
  ['a day of it', DailyTaskStatus, '0未开始 1进行中 3待确认 4已确认 5已关闭'],
  ['plans', PlanStatus, '0未开始 1进行中 2延期中 3暂停中 4按时完成 5超期完成 6已取消'],
  ['their items', PlanListStatus, '0未开始 1进行中 2已完成'],
  ['where work came from', TaskType, '0区队下发 1班组创建'],
  ['what work follows', ProcessType, '0标准工序 1自定义'],
  ['issues', InspectStatus, '0待分派 1处理中 3待确认 4已完成 5驳回 6已撤销'],
  ['applications', AuditStatus, '0草稿 1待审核 2审核中 3审核通过 4驳回 5已撤销'],
  ['who puts right', RectifyWayState, '1外部整改 2内部整改'],
  ['whether it is put right', IsRectify, '0是 1否'],
  ['devices', DeviceStatus, '0正常 1待修 2闲置 3待报废 4报废'],
  [
    'work that was handed over',
    { toDictMap: () => handoverTaskStatus },
    '0未开始 1进行中 2已完成 3待确认 4已关闭 5终止',
  ],
])('the codes of %s keep their meaning', (_, { toDictMap }, meaning) => {
  // Integer-like keys are enumerated in ascending order, so the text is sorted by code however the
  // members are declared: `RectifyWayState` declares 2 first and still gives 1 before 2.
  expect(
    Object.entries(toDictMap())
      .map(([code, label]) => code + label)
      .join(' '),
  ).toBe(meaning)
})

test('a plan has begun in all states but the first', () => {
  expect(begunPlans).toEqual([1, 2, 3, 4, 5, 6])
})

test('the numbers of kinds keep their meaning', () => {
  const numbers = (kind: keyof typeof libraryKinds) => {
    const { issueType, resourceType, sourceType } = libraryKinds[kind]
    return [issueType, resourceType, sourceType]
  }
  expect({
    技术交底: numbers('skillDisclose'),
    专业技术: numbers('expertise'),
    事故案例: numbers('accidentCases'),
    文件学习: numbers('docLearning'),
    chapter: CHAPTER,
  }).toEqual({ 技术交底: [1, 1, 0], 专业技术: [4, 3, undefined], 事故案例: [2, 2, 2], 文件学习: [3, 0, 3], chapter: 4 })
  expect(Object.values(MessageType)).toEqual([0, 1, 2, 3, 4, 5, 6])
  expect(Object.values(orderKinds).map(({ flowClass, prefix }) => prefix + flowClass)).toEqual([
    'RK物料入库申请',
    'TK物料退库申请',
    'ZY物料转移申请',
  ])
  // Applications are stored by the name of their kind.
  expect(Object.values(rectifiedKinds).filter(({ application }) => !(application in applicationKinds))).toEqual([])
})

test('a task of a rectification tells its kind and its stage', () => {
  const kinds: Rectified[] = ['hidden', 'quality', 'standard', 'else']
  // Four kinds with three stages each must give twelve consecutive numbers, a block of three for
  // each kind in the order of `kinds`: `quality` has 3, 4 and 5.
  const types = kinds.flatMap(kind => Object.values(Stage).map(stage => taskTypeOf(kind, stage)))
  expect(types).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11])
  // `kindOfTask` has to undo `taskTypeOf` for all twelve types, so a change to the numbering must
  // be made in both.
  expect(types.map(kindOfTask)).toEqual(kinds.flatMap(kind => [kind, kind, kind]))
  // The slice is the block of `quality`. As it starts at 3 and not at 0, it also shows that the
  // stage is found independently of the kind.
  expect(types.slice(3, 6).map(stageOfTask)).toEqual([Stage.assign, Stage.result, Stage.outsideResult])
})
