import { DailyTaskStatus, TaskStatus } from '../../../contract/core/taskModel'

const { IN_PROGRESS, WAIT_CONFIRM, CONFIRM, CLOSED } = DailyTaskStatus
export const [open, reported, confirmed, closed] = [IN_PROGRESS.value, WAIT_CONFIRM.value, CONFIRM.value, CLOSED.value]

/** A daily task: its age in days, its status, and the share of the sub-task that was done, at most what was left. */
export type Day = [age: number, status: number, done?: number]

/** A sub-task: its part of the task, who directs it (0 the leader), and what was done on which days. */
export interface Scene {
  share: number
  who: number
  from?: number
  to?: number
  days: Day[]
  /** Work in its own words in place of the task's operation. */
  work?: { taskName: string; operationStandard: string; safetyStandard: string; note: string; description: string }
}

const work = (taskName: string, operationStandard: string, safetyStandard: string, note: string, description = '') => ({
  taskName,
  operationStandard,
  safetyStandard,
  note,
  description,
})

const cleaning = work(
  '清理转载点浮煤',
  '浮煤清理干净，托辊、滚筒不埋压，回程带下无积煤。',
  '输送机突然启动绞伤；铁锹碰触运转部件。',
  '停机、闭锁、挂牌后方可进入清理，清理完毕清点人员。',
  '清出的大块煤放到指定地点。',
)
const tidying = work(
  '整理电缆及管路吊挂',
  '电缆钩间距不大于 1 m，管路平直，标牌齐全。',
  '登高作业坠落。',
  '登高使用专用梯台并设专人扶持。',
)
const rollers = work(
  '更换卡死、磨透的托辊',
  '新托辊转动灵活，与输送带垂直，固定牢靠。',
  '输送带下落挤伤；输送机误启动。',
  '停电闭锁挂牌，用专用工具顶起输送带。',
)
const signs = work(
  '安装避灾路线标识牌',
  '每 100 m 及每个巷道交叉口一块，字面朝向行人。',
  '登高作业坠落。',
  '两人配合，使用专用梯台。',
)
const plates = work(
  '分拣回收锚杆托盘',
  '变形超过 5 mm 的作废，其余除锈后按规格码放。',
  '锐边划伤手。',
  '戴防割手套，轻拿轻放。',
)

/** The first two tasks of a running plan. Their sub-tasks show every state that is possible today. */
export const running: Scene[][] = [
  [
    {
      share: 0.2,
      who: 1,
      days: [
        [13, confirmed, 0.25],
        [9, confirmed, 0.3],
        [6, closed],
        [0, open],
      ],
    },
    {
      share: 0.2,
      who: 1,
      days: [
        [11, confirmed, 0.2],
        [4, confirmed, 0.25],
        [0, reported, 0.2],
      ],
    },
    {
      share: 0.15,
      who: 0,
      days: [
        [8, confirmed, 0.4],
        [0, open],
      ],
    },
    { share: 0.15, who: 2, days: [] },
    {
      share: 0.1,
      who: 4,
      days: [
        [14, confirmed, 0.6],
        [10, confirmed, 0.4],
      ],
    },
    { share: 0.1, who: 5, to: 2, days: [[5, confirmed, 0.5]] },
  ],
  [
    {
      share: 0.15,
      who: 1,
      days: [
        [7, confirmed, 0.3],
        [0, confirmed, 0.35],
      ],
    },
    {
      share: 0.15,
      who: 0,
      days: [
        [3, confirmed, 0.3],
        [0, reported, 0.4],
      ],
    },
    {
      share: 0.1,
      who: 0,
      days: [
        [12, confirmed, 0.5],
        [0, confirmed, 0.25],
      ],
      work: tidying,
    },
    {
      share: 0.1,
      who: 1,
      days: [
        [2, confirmed, 0.4],
        [0, closed],
      ],
    },
    {
      share: 0.1,
      who: 0,
      days: [
        [5, confirmed, 0.4],
        [0, closed],
      ],
      work: cleaning,
    },
    { share: 0.1, who: 3, from: -3, days: [] },
  ],
]

/** A finished task: two people did a part each, on three days. */
export const finished = (from: number, to: number): Scene[] =>
  [0.6, 0.4].map((share, who) => ({
    share,
    who: who + 1,
    days: [0.2, 0.5, 0.8].map((at, index) => [Math.round(from - (from - to) * at), confirmed, index === 2 ? 1 : 0.33]),
  }))

const places = [
  '1号',
  '2号',
  '3号',
  '机头',
  '机尾',
  '端头',
  '煤仓上口',
  '设备列车处',
  '皮带机尾',
  '进风巷',
  '回风巷',
  '联络巷',
  '变电所外',
  '水仓口',
]

/** Work of everybody on each day of the last three weeks, so that there is something to assess. */
const rounds = (people: number): Scene[] =>
  Array.from({ length: people }, (_, who) => ({
    share: Math.floor(90 / people) / 100,
    who,
    days: Array.from({ length: 21 }, (_, age): Day => [age + 1, confirmed, 0.05]),
    work: { ...cleaning, taskName: `清理${places[who % places.length]}浮煤` },
  }))

/** Tasks that leaders made themselves, in every state. `people`: how many take turns at the first. */
export const own = (people: number) =>
  [
    {
      taskName: '作业地点日常清理',
      taskNum: 500,
      unit: '米',
      from: 24,
      to: -180,
      hasPlan: true,
      scenes: rounds(people),
    },
    {
      taskName: '整理班组工具间',
      taskNum: null,
      unit: '',
      from: 0,
      to: -4,
      hasPlan: false,
      introduction: '工具分类上架，建立借用登记',
      scenes: [],
    },
    {
      taskName: '更换下运带式输送机托辊',
      taskNum: 30,
      unit: '个',
      from: 1,
      to: -3,
      hasPlan: true,
      scenes: [{ share: 0.5, who: 1, days: [], work: rollers }],
    },
    {
      taskName: '补充巷道避灾路线标识',
      taskNum: 12,
      unit: '块',
      from: 20,
      to: 12,
      hasPlan: false,
      scenes: [
        {
          share: 1,
          who: 3,
          days: [
            [18, confirmed, 0.5],
            [15, confirmed, 0.5],
          ],
          work: signs,
        },
      ],
    },
    {
      taskName: '回收废旧锚杆托盘',
      taskNum: 80,
      unit: '个',
      from: 16,
      to: 6,
      hasPlan: false,
      status: TaskStatus.STOP.value,
      scenes: [
        {
          share: 0.7,
          who: 2,
          days: [
            [14, confirmed, 0.3],
            [12, closed],
          ],
          work: plates,
        },
      ],
    },
  ] satisfies {
    taskName: string
    taskNum: number | null
    unit: string
    from: number
    to: number
    hasPlan: boolean
    introduction?: string
    status?: number
    scenes: Scene[]
  }[]
