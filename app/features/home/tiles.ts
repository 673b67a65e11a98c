/*
 * Holds the tiles of the home pages and of the workbenches for each role. One table gives every
 * feature its picture and page, and the lists below it refer to features by name only. `tile`
 * turns a name into what is shown, and `group` puts several under a title. Everything is built
 * once on loading, so the exported lists are shared by whoever imports them.
 */
import { Role } from '../../../contract/core/roles'

/** The picture and the page of each feature. */
const tiles = {
  点名签到: ['roll-call', 'vpageA/signIn/index'],
  点名总览: ['roll-call', 'vpageA/signIn/signIn'],
  任务分派: ['task-dispatch', 'vpageA/task/index'],
  新建任务: ['new-task', 'vpageA/task/add'],
  计划下发: ['plan-issue', 'vpageA/plan/index'],
  新建计划: ['new-plan', 'vpageA/plan/add'],
  请假申请: ['leave', 'vpageA/leave/leave'],
  加班: ['overtime', 'vpageA/workOvertime/workOvertime'],
  交接班: ['shift-handover', 'vpageA/changeShifts/index'],
  每日考核: ['daily-assessment', 'vpageA/assessmentToday/assessmentToday'],
  月度考核: ['monthly-assessment', 'vpageA/monthlyAssessment/monthlyAssessment'],
  排班: ['scheduling', 'vpageA/personSchedu/index'],
  活动剪影: ['activities', 'vpageA/activity/index'],
  学习专栏: ['learning', 'learning/index'],
  考试专栏: ['exams', '/pagesD/qualityImprovement/group/exam/index'],
  每日一题: ['daily-question', 'learning/dailyQuestion/index'],
  物资入库: ['material-in', 'vpageA/materialwarehousing/index'],
  物资退库: ['material-return', 'vpageA/materialReturn/index'],
  物资转移: ['material-transfer', 'vpageA/materialTransfer/index'],
  设备档案: ['device-archive', '/pagesD/deviceManagement/equipmentArchives/index'],
  设备点检: ['device-check', '/pagesD/deviceManagement/deviceCheck/index'],
  设备保养: ['device-maintenance', '/pagesD/deviceManagement/maintenance/index'],
  换件登记: ['part-replacement', '/pagesD/deviceManagement/deviceReplace/index'],
  换件记录: ['replacement-records', '/pagesD/deviceManagement/deviceReplace/replacementRecord'],
  隐患登记: ['hidden-danger', 'vpageA/hiddenDanger/hiddenDanger'],
  三违登记: ['three-violations', 'vpageA/threeDisobeying/threeDisobeying'],
  事故登记: ['accident', 'vpageA/accident/accident'],
  质量登记: ['quality', 'vpageA/quality/quality'],
  标准化登记: ['standards', 'vpageA/standard/standard'],
  其他登记: ['other', 'vpageA/else/else'],
} as const

/**
 * `page` is written either without a tree, such as `vpageA/leave/leave`, or from the root with a
 * leading slash.
 */
export interface Tile {
  sname: string
  picture: string
  page: string
}
/**
 * Taken from the keys of the table, so a misspelt feature in a list below does not compile.
 */
type Name = keyof typeof tiles

/**
 * For example, 加班 becomes the picture `/static/images/tiles/overtime.svg` with the page
 * `vpageA/workOvertime/workOvertime`.
 */
const tile = (name: Name): Tile => {
  const [picture, page] = tiles[name]
  // Districts have another page for roll calls, under the same name.
  return { sname: name === '点名总览' ? '点名签到' : name, picture: `/static/images/tiles/${picture}.svg`, page }
}
/**
 * The tiles keep the order in which their names are given.
 */
const group = (title: string, ...names: Name[]) => ({ title, navs: names.map(tile) })

/**
 * All three workbenches spread this list, so a change here reaches every role. The materials below
 * go to leaders and members only.
 */
const devices: Name[] = ['设备档案', '设备点检', '设备保养', '换件登记', '换件记录']
const materials: Name[] = ['物资入库', '物资退库', '物资转移']

export const workbenches = {
  [Role.leader]: [
    group(
      '常用工具',
      '点名签到',
      '任务分派',
      '新建任务',
      '请假申请',
      '交接班',
      '每日考核',
      '月度考核',
      '排班',
      '加班',
      '活动剪影',
    ),
    group('素质提升', '学习专栏', '考试专栏', '每日一题'),
    group('物料与设备管理', ...materials, ...devices),
    group('巡检管理', '隐患登记', '三违登记', '事故登记', '质量登记', '标准化登记', '其他登记'),
  ],
  [Role.member]: [
    group('素质提升', '学习专栏', '考试专栏', '每日一题'),
    group('物料与设备管理', ...materials, ...devices),
    group('巡检管理', '隐患登记', '质量登记', '标准化登记', '其他登记'),
    group('其他', '请假申请', '交接班', '加班', '活动剪影'),
  ],
  [Role.district]: [
    group('常用工具', '点名总览', '计划下发', '新建计划', '排班', '活动剪影'),
    group('素质提升', '学习专栏', '考试专栏'),
    group('物料与设备管理', ...devices),
    group('巡检管理', '隐患登记', '三违登记', '事故登记', '质量登记', '标准化登记', '其他登记'),
  ],
}

/**
 * Without `as const` the names would widen to plain strings, which `tile` does not accept.
 */
export const homeTiles = {
  [Role.leader]: (['点名签到', '每日一题', '任务分派', '每日考核'] as const).map(tile),
  [Role.member]: (['每日一题', '请假申请', '物资入库', '设备点检'] as const).map(tile),
  [Role.district]: (['点名总览', '新建计划', '计划下发', '三违登记'] as const).map(tile),
}
