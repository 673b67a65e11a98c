/*
 * Fills the database with sample plans for each workshop, dated by days before or after today so
 * that they stay current. `plansDemo` picks a set of scenes by the position of the workshop, and
 * `add` writes each scene as a plan with its items. The rows go straight into the tables without
 * the checks that `addPlan` makes, so the scenes themselves must keep its rules, such as weights
 * that add up to 100 and an end that isn't before the beginning.
 */
import { PlanListStatus, PlanStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { districtUsersOf, leadersOf, orgsOf, personText, teamsOf } from '../directory/service'
import { copyStandard, findOperation } from '../operations/service'
import { planItems, plans } from './tables'

/** An operation by its code, or work in its own words, with its quantity, unit and weight. */
type Item = [work: string, taskNum: number, unit: string, weight: number]
/** A plan of a district that began and ends so many days ago. */
interface Scene {
  name: string
  /**
   * Only the beginning of the plan code; `add` appends the month and the place of the scene.
   */
  code: string
  status: Exclude<keyof typeof PlanStatus, 'toMap' | 'toDictMap'>
  /**
   * Days before today, so a negative number lies ahead: 26 began 26 days ago, -9 begins in 9 days.
   */
  from: number
  /**
   * Counted the same way, so it is never greater than `from` in a valid scene.
   */
  to: number
  items: Item[]
  description: string
}

/**
 * Texts for work that isn't a standard operation. The keys must equal the work named in the items
 * letter for letter, or the item is stored without them.
 */
const custom: Record<string, Partial<typeof planItems.$inferInsert>> = {
  巷道文明生产整治: {
    operationStandard: '巷道内无浮煤、无积水、无杂物，材料码放整齐并挂牌管理。',
    safetyStandard: '搬运材料时挤伤手脚；湿滑地面滑倒。',
    note: '搬运时口号一致，地面铺设防滑垫。',
    description: '每班结束前拍照留存。',
  },
  设备列车前移: {
    operationStandard: '每次前移不超过 20 m，移后重新生根固定，电缆、管路吊挂整齐。',
    safetyStandard: '绞车钢丝绳断绳伤人；列车跑车。',
    note: '前移时下方及绳道内严禁有人，阻车器齐全有效。',
    description: '',
  },
}

/**
 * The weights make 45 + 30 + 15 + 10 = 100.
 */
const face: Item[] = [
  ['ZC010101', 240, '刀', 45],
  ['ZC0201', 180, '米', 30],
  ['巷道文明生产整治', 60, '处', 15],
  ['设备列车前移', 12, '次', 10],
]
const moving: Item[] = [
  ['ZC0202', 90, '根', 55.5],
  ['JD0102', 60, '架', 44.5],
]

/**
 * The place in this list matters: it goes into the plan code, chooses the team whose leaders share
 * the charge, and can decide the day of creation. The two scenes with code HS stand at indexes 4
 * and 7, so their codes end in 5 and 8 and can't clash.
 */
const mining: Scene[] = [
  {
    name: '3106综采工作面安装准备',
    code: 'AZ',
    status: 'NotStart',
    from: -9,
    to: -45,
    items: face,
    description: '三采区接续工作面，安装前完成两巷整修。',
  },
  {
    name: '3104综采工作面回采',
    code: 'HC',
    status: 'Processing',
    from: 26,
    to: -180,
    items: face,
    description: '保证正规循环率不低于85%，每月验收一次。',
  },
  {
    name: '3104运输巷超前支护加强',
    code: 'ZH',
    status: 'Delay',
    from: 44,
    to: 3,
    items: [
      ['ZC0201', 150, '米', 70],
      ['巷道文明生产整治', 20, '处', 30],
    ],
    description: '受邻近工作面采动影响，两巷压力显现，需加强支护。',
  },
  {
    name: '主运输巷带式输送机改造',
    code: 'GZ',
    status: 'Pause',
    from: 31,
    to: -12,
    items: [
      ['JD0202', 8, '个', 60],
      ['JD0201', 120, '个', 40],
    ],
    description: '等待新输送带到货后继续。',
  },
  { name: '3102综采工作面回撤', code: 'HS', status: 'Finish', from: 78, to: 41, items: moving, description: '' },
  {
    name: '采煤机井下中修',
    code: 'ZX',
    status: 'DelayFinish',
    from: 96,
    to: 67,
    items: [['JD0101', 20, '次', 100]],
    description: '',
  },
  {
    name: '回风巷局部扩修',
    code: 'KX',
    status: 'Cancel',
    from: 38,
    to: 10,
    items: [['JJ0201', 40, '排', 100]],
    description: '设计变更，改由掘进队施工。',
  },
  { name: '3101综采工作面回撤', code: 'HS', status: 'Finish', from: 402, to: 365, items: moving, description: '' },
]

/**
 * Three plans in a row: the last one ended 23 days ago, the current one began a day later and runs
 * 16 more days, and the next begins in 8 days, before the current one is over.
 */
const ofOthers = (work: string, items: Item[]): Scene[] => [
  { name: `${work}下月计划`, code: 'XY', status: 'NotStart', from: -8, to: -38, items, description: '' },
  { name: `${work}本月计划`, code: 'BY', status: 'Processing', from: 22, to: -16, items, description: '' },
  { name: `${work}上月计划`, code: 'SY', status: 'Finish', from: 53, to: 23, items, description: '' },
]

const districts: Scene[][] = [
  mining,
  ofOthers('3201运输巷掘进', [
    ['JJ0101', 150, '米', 60],
    ['JJ0201', 190, '排', 40],
  ]),
  ofOthers('机电设备检修', [
    ['JD0301', 160, '台', 70],
    ['JD0302', 900, '米', 30],
  ]),
  ofOthers('通风防尘', [
    ['TF0101', 300, '米', 40],
    ['TF0201', 120, '次', 60],
  ]),
  ofOthers('主运系统维护', [
    ['JD0201', 260, '个', 55],
    ['JD0202', 12, '个', 45],
  ]),
]

function add(orgId: string, { name, code, status, from, to, items, description }: Scene, index: number): void {
  // A plan is written four days before it begins: one from 26 days ago was created 30 days ago.
  // For a plan that lies ahead `from + 4` can be negative, and then `index % 3` keeps the creation
  // at 0 to 2 days ago.
  const createdTime = timeAgo(Math.max(from + 4, index % 3), '15:20')
  const planId = idAt(createdTime)
  // The first user of the district comes first and is also stored as the creator, so a district
  // needs at least one user.
  const directors = [districtUsersOf(orgId)[0]!, ...leadersOf(pick(teamsOf(orgId), index).id)]
  const days = { beginTime: daysAgo(from), endTime: daysAgo(to) }
  db.insert(plans)
    .values({
      id: planId,
      orgId,
      planCode: `${code}-${days.beginTime.slice(2, 7).replace('-', '')}-${index + 1}`,
      planName: name,
      planStatus: PlanStatus[status].value,
      directorIds: directors.map(({ id }) => id),
      directorName: personText(...directors),
      ...days,
      description,
      createdBy: directors[0]!.id,
      createdTime,
    })
    .run()

  // Each item spans the whole plan, as `days` is shared.
  items.forEach(([work, taskNum, unit, weight], place) => {
    const id = idAt(createdTime)
    // Work such as ZC0201 finds its operation by this id. A text in plain words finds none, which
    // makes the text itself the label and the item non-standard.
    const operation = findOperation(`operation-${work}`)
    db.insert(planItems)
      .values({
        id,
        planId,
        place,
        isStandard: Number(!!operation),
        operationId: operation?.id,
        operationCode: operation?.operationCode,
        operationLabel: operation?.label ?? work,
        operationStatus: PlanListStatus.NOT_STARTED.value,
        taskNum,
        unit,
        weight,
        ...days,
        ...custom[work],
      })
      .run()
    if (operation) copyStandard(id, operation.id)
  })
}

/** The plans alone. `tasksDemo` gives them to the teams and records the progress. */
export function plansDemo(): void {
  // `index` starts again at 0 in each workshop, so the same code can occur in several of them;
  // codes need to differ only within one.
  orgsOf('车间').forEach(({ id }, d) => pick(districts, d).forEach((scene, index) => add(id, scene, index)))
}
