/*
 * Defines where to-dos come from. `search` wraps a list endpoint into a function that loads one
 * part, tags its rows with their kind and a time to sort by, and finds out the total. From it are
 * built the requests that `searches` arranges by role and scope for the to-do page, and
 * `homeSearches` by role for the home page. Nothing is requested until one of these functions is
 * called.
 */
import { AT_ONCE } from '../../../contract/core/lists'
import type { PageResult } from '../../../contract/core/schema'
import { Role } from '../../../contract/core/roles'
import { dataOf, getFrom, type PathOf } from '../../core/api'
import type { RowOf } from '../../core/page'
import { getOrgId, getUserId } from '../../core/session'

type Tagged<Kind extends string, Path extends PathOf<'GET'>> = RowOf<Path> & { localType: Kind; sortTime: string }

/** A to-do of any kind. */
export type Todo =
  | Tagged<'process', '/userTask/taskListByCategorySearchList'>
  | Tagged<'dailyTask', '/DailyTask/queryApp'>
  | Tagged<'problemSolve', '/ProblemRectification/queryHelper'>
  | Tagged<'device', '/DeviceCheckRecord/deviceTask/query'>
  | Tagged<'assess', '/Assess/query'>
  | Tagged<'handover', '/TaskHandover/queryMin'>
  | Tagged<'study', '/LearningDistribution/forMeList'>
  | Tagged<'studymyIssued', '/LearningDistribution/myIssuedList'>
  | Tagged<'exam', '/ExaminationPaper/personalExaminationPaperList'>

export type Order = 'desc' | 'asc'
/** A long list comes in parts, its newest to-dos first unless the oldest are asked for. */
export interface Part {
  /**
   * Counted from 0, which is also the default.
   */
  page?: number
  order?: Order
}
/** To-dos of one kind, and how many there are. */
export interface Found {
  rows: Todo[]
  /**
   * May be larger than `rows.length`, which tells that further parts exist.
   */
  total: number
}
/** Loads to-dos of one kind. Throws unless the answer is a list. */
export type Search = (blurry: string, part?: Part) => Promise<Found>

/** Lists that may be longer than one answer, and what counts them. */
const counters: Partial<Record<PathOf<'GET'>, PathOf<'GET'>>> = {
  '/DailyTask/queryApp': '/DailyTask/countApp',
  '/ProblemRectification/queryHelper': '/ProblemRectification/countHelper',
  '/DeviceCheckRecord/deviceTask/query': '/DeviceCheckRecord/deviceTask/count',
  '/TaskHandover/queryMin': '/TaskHandover/countMin',
}

/**
 * A paged answer that is not the last one states its total itself. Otherwise the number of rows
 * counts, unless the path has a counter and the answer is full.
 */
async function totalOf(path: PathOf<'GET'>, query: object, answer: object, length: number): Promise<number> {
  const { last, totalElements } = answer as Partial<PageResult<unknown>>
  if (totalElements !== undefined && !last) return totalElements
  const counter = counters[path]
  // Fewer rows than `AT_ONCE` mean that nothing was cut off, which saves the second request.
  return counter && length >= AT_ONCE ? Number(await dataOf(getFrom(counter, query))) : length
}

/**
 * `query` is a function because the searches below are created when the module loads, whereas the
 * user and team have to be read from the session at each request.
 */
function search(kind: Todo['localType'], path: PathOf<'GET'>, query: () => object = () => ({})): Search {
  return async (blurry, { page = 0, order } = {}) => {
    // Kept apart from `part`, because the counter gets these filters too but neither page nor
    // order.
    const of = { ...query(), ...(blurry && { blurry }) }
    // Page 0 and the order 'desc' send nothing and leave the server to its defaults; page 1 in
    // order 'asc' sends all three fields.
    const part = { ...(page && { page }), ...(order === 'asc' && { sort: 'ASC', orderBy: 'submitTime_ASC' }) }
    const data = (await dataOf(getFrom(path, { ...of, ...part }))) as object
    // Some answers are pages with their rows in `content`, others are the bare list.
    const rows = 'content' in data ? data.content : data
    // Rejecting keeps a malformed answer from passing as an empty list.
    if (!Array.isArray(rows)) throw { msg: '' }
    // The creation time comes under either of two names. A row with neither gets an empty
    // `sortTime`, which sorts last.
    return {
      rows: (rows as { createdTime?: string; createTime?: string }[]).map(
        row => ({ ...row, localType: kind, sortTime: row.createTime ?? row.createdTime ?? '' }) as Todo,
      ),
      total: await totalOf(path, of, data, rows.length),
    }
  }
}

const team = () => ({ orgId: getOrgId() })
/**
 * The given filters are spread after the team and would win over it.
 */
const dailyTasks = (query: () => object) =>
  search('dailyTask', '/DailyTask/queryApp', () => ({ ...team(), ...query() }))
/**
 * `status` is 0 for open issues and 1 for those dealt with, as the lists below use it.
 */
const problems = (status: number) =>
  search('problemSolve', '/ProblemRectification/queryHelper', () => ({ ...team(), workerId: getUserId(), status }))
const devices = (query: () => object) => search('device', '/DeviceCheckRecord/deviceTask/query', query)
const assessments = (status: number) => search('assess', '/Assess/query', () => ({ ...team(), status }))
const handovers = (query: () => object) =>
  search('handover', '/TaskHandover/queryMin', () => ({ ...team(), ...query() }))

/**
 * Appears both in the waiting and in the started list of leaders.
 */
const toConfirm = dailyTasks(() => ({ statusList: '3' }))
/**
 * The leader's variant of the member's request below: the same director, but with `statusList` in
 * place of `status`.
 */
const toReport = dailyTasks(() => ({ directorId: getUserId(), statusList: '1' }))
/** Members ask for one state. */
const ownToReport = dailyTasks(() => ({ directorId: getUserId(), status: 1 }))
const createdDevices = devices(() => ({ createdBy: getUserId() }))
const createdHandovers = handovers(() => ({ createdBy: getUserId(), taskStatus: '0' }))
const doneDevices = devices(() => ({ isHandle: 1, liableId: getUserId() }))
const confirmedHandovers = handovers(() => ({ nextShiftDirectorId: getUserId(), taskStatus: '1' }))
const learning = search('study', '/LearningDistribution/forMeList', () => ({
  isBacklog: 1,
  userId: getUserId(),
  learningUserId: getUserId(),
}))
/**
 * Used for the started lists of leaders and districts; members have no such request.
 */
const issuedLearning = search('studymyIssued', '/LearningDistribution/myIssuedList', () => ({
  issuedBy: getUserId(),
  groupPackage: 1,
  isExpired: 0,
}))
/** What somebody has reported, with what has become of it. */
const reported = search('problemSolve', '/ProblemRectification/pageQuery', () => ({
  ...team(),
  submitterId: getUserId(),
  size: 1000,
}))
/** All of them, whatever is searched for. */
const exams: Search = () => search('exam', '/ExaminationPaper/personalExaminationPaperList')('')

/**
 * What waits for a person as such, shared by members and leaders. Each role puts its own daily
 * tasks in front.
 */
const ofPerson = [
  problems(0),
  devices(() => ({ isHandle: 0, liableId: getUserId() })),
  handovers(() => ({ nextShiftDirectorId: getUserId(), taskStatus: '0' })),
  learning,
  exams,
]

/** The three lists of the to-do page. */
export const Scope = { waiting: 1, done: 2, started: 3 } as const
/**
 * Shares its name with the constant and stands for its values, 1, 2 or 3.
 */
export type Scope = (typeof Scope)[keyof typeof Scope]

const { waiting, started, done } = Scope

/** The requests for each role and scope. */
export const searches: Record<Role, Partial<Record<Scope, Search[]>>> = {
  [Role.member]: {
    [waiting]: [ownToReport, ...ofPerson],
    [started]: [dailyTasks(() => ({ directorId: getUserId(), statusList: '3' })), createdDevices, createdHandovers],
    [done]: [
      dailyTasks(() => ({ directorId: getUserId(), statusList: '4' })),
      problems(1),
      doneDevices,
      confirmedHandovers,
    ],
  },
  [Role.leader]: {
    [waiting]: [toConfirm, toReport, assessments(0), ...ofPerson],
    [started]: [toConfirm, toReport, createdDevices, createdHandovers, issuedLearning],
    [done]: [
      dailyTasks(() => ({ assignId: getUserId(), directorId: getUserId(), status: 4 })),
      problems(1),
      doneDevices,
      assessments(1),
      confirmedHandovers,
    ],
  },
  [Role.district]: {
    [waiting]: [exams, learning],
    [started]: [issuedLearning, reported],
  },
}

/**
 * Asked for on the home page only, by leaders and districts; no list of the to-do page contains
 * it.
 */
const approvals = search('process', '/userTask/taskListByCategorySearchList', () => ({ sort: 'DESC' }))
/** The list is shown even if this request fails. */
const optional =
  (search: Search): Search =>
  blurry =>
    search(blurry).catch(() => ({ rows: [], total: 0 }))

/** The requests of the home page. */
export const homeSearches: Record<Role, Search[]> = {
  [Role.member]: searches[Role.member][waiting]!,
  [Role.leader]: [approvals, ...searches[Role.leader][waiting]!],
  [Role.district]: [approvals, learning, optional(exams)],
}
