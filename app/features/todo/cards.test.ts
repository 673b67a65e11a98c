/*
 * Checks the cards that `cardOf` builds for the viewer "me" in different roles. A table covers
 * title, button text and opened page for the kinds of to-do; the tests after it cover what the
 * table cannot show, such as an exam that has not begun, query fields, dates and short titles. The
 * rows are small base objects that single cases override.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { cardOf } from './cards'
import type { Todo } from './todos'

const { member, leader, district } = Role
const card = (role: Role, todo: object) =>
  cardOf({ id: 'row', createdTime: '2026-01-02 08:00:00', ...todo } as Todo, { role, userId: 'me', dict: {} })
// One test fakes the clock; without this the fake time would leak into later tests.
afterEach(() => void vi.useRealTimers())

/**
 * In progress and directed by the viewer, hence the button that handles it. Other cases change
 * just the status or the director.
 */
const daily = { localType: 'dailyTask', status: 1, directorId: 'me', taskNum: 5, unit: '米' }
const device = { localType: 'device', taskType: '1', isHandle: 0, liableId: 'me', orgId: 'team', teamId: 'team' }
/**
 * Task type 0 is the assignment of a hidden danger issue; the cases below turn it into 4, a
 * quality result, and 5, an outside quality result.
 */
const problem = { localType: 'problemSolve', taskType: 0, status: 0, workerId: 'me', problemId: 'issue' }
const study = { localType: 'study', isPackage: 0, knowledgeBaseId: 'course', packageId: '' }
const exam = { localType: 'exam', finish: 1, paperId: 'paper', title: '考试' }

/** Who sees what: title, words of the action, page that opens. Nothing means that there is no card. */
test.each<[string, Role, object, [string, string, string]?]>([
  ["a daily task of one's own", member, daily, ['日常任务', '去处理', 'vpageB/task/dailyTask/gohandle']],
  [
    'a daily task of somebody else',
    leader,
    { ...daily, directorId: 'other' },
    ['日常任务', '查看', 'vpageB/task/dailyTask/detail'],
  ],
  [
    'a report for the leader',
    leader,
    { ...daily, status: 3 },
    ['日常任务确认', '直接确认', 'vpageB/task/dailyTask/detail'],
  ],
  ["a report of one's own", member, { ...daily, status: 3 }, ['日常任务', '', 'vpageB/task/dailyTask/detail']],
  ['a spot check', member, device, ['设备点检', '去点检', 'vpageB/task/spotCheck/spotCheck']],
  [
    'a finished maintenance',
    member,
    { ...device, taskType: '0', isHandle: 1 },
    ['设备保养', '', 'vpageB/task/maintenance/maintenance'],
  ],
  [
    'a fault that another has to handle',
    leader,
    { ...device, taskType: '2', liableId: 'other' },
    ['设备点检处理异常', '', 'vpageB/task/exceptionHandling/exceptionHandling'],
  ],
  ['a device task of no known kind', leader, { ...device, taskType: '7' }, undefined],
  ['an issue to assign', leader, problem, ['隐患问题下发', '去分配', 'vpageB/task/hiddenProblem/hiddenAssign']],
  ['an issue to assign is nothing for members', member, problem, undefined],
  [
    'a result',
    member,
    { ...problem, taskType: 4 },
    ['质量问题结果提交', '去处理', 'vpageB/task/qualityProblem/qualityProblem'],
  ],
  [
    'a result that was sent',
    member,
    { ...problem, taskType: 4, status: 1 },
    ['质量问题结果提交', '', 'vpageB/task/qualityProblem/qualityProblem'],
  ],
  [
    "an outside result in the members' words",
    member,
    { ...problem, taskType: 5, workerId: 'other' },
    ['质量外部结果提交', '', 'vpageB/task/qualityProblem/qualityProblem'],
  ],
  ['a course', leader, study, ['学习', '去学习', 'learning/videoDetail']],
  ['a package', district, { ...study, isPackage: 1 }, ['学习', '去学习', 'learning/packageList']],
  [
    'a course that was issued to others',
    leader,
    { ...study, localType: 'studymyIssued' },
    ['学习', '', 'learning/courseManagementDetails'],
  ],
  ['an exam', member, exam, ['考试', '去答题', '/pagesD/qualityImprovement/group/exam/examing']],
])('%s', (_, role, todo, expected) => {
  const shown = card(role, todo)
  // A missing card gives no action here, and `shown &&` below then yields undefined, which matches
  // a case without a fourth entry.
  const [action] = shown?.actions ?? []
  // The page of the button comes first, that of the card second: an exam has only the former, a
  // device task only the latter.
  expect(shown && [shown.title, action?.text ?? '', (action?.opens ?? shown.opens)?.page]).toEqual(expected)
})

test('only the action of an exam reacts, and says so when it is too early', () => {
  expect(card(member, exam)).not.toHaveProperty('opens')
  expect(card(member, { ...exam, finish: 0 })?.actions).toEqual([{ text: '去答题' }])

  // One minute before the start at 08:01:00. Both times lack an offset, so the clock is set in
  // local time.
  vi.useFakeTimers({ now: new Date('2026-01-02T08:00:00') })
  const fixed = { ...exam, fixedTimeStart: '2026-01-02 08:01:00' }
  const early = card(member, fixed)!
  const [action] = early.actions!
  // The start is appended as a third line, shown without its seconds.
  expect([early.tags, early.lines.at(-1)]).toMatchObject([[{ text: '未开始' }], ['开始时间：', '2026-01-02 08:01']])
  expect(action!.refusal!()).toBe('定点考试未开始！')
  // The page may have stood open since.
  vi.setSystemTime(new Date('2026-01-02T08:01:01'))
  // The same action object is asked again one second after the start, so the refusal has to be
  // worked out at the tap and not when the card was built.
  expect(action!.refusal!()).toBeUndefined()
  // A card built now has lost the line with the start and is back to two.
  expect([card(member, fixed)!.tags, card(member, fixed)!.lines]).toMatchObject([[{ text: '进行中' }], [{}, {}]])
})

test('a task in numbers keeps its unit, a fault tells leaders its team', () => {
  // The number 5 and the unit 米 are joined without a space.
  expect(card(leader, daily)?.lines[1]).toEqual(['任务数量: ', '5米'])
  expect(card(leader, { ...device, taskType: '2' })?.opens?.query).toMatchObject({ orgId: 'team', teamId: 'team' })
  expect(card(member, { ...device, taskType: '2' })?.opens?.query).not.toHaveProperty('teamId')
})

test('work that was issued the evening before names the day that it is for', () => {
  // The base row was created on 2026-01-02, so a date taken from `createdTime` would fail here.
  expect(card(member, { ...daily, dailyTime: '2026-01-03' })!.date).toBe('2026-01-03')
})

test('the checks of one machine are told apart by their cycle, in the short form too', () => {
  const titles = ['每天', '每周'].map(checkCycle => card(member, { ...device, checkCycle })!.briefTitle)
  expect(titles).toEqual(['设备点检（每天）', '设备点检（每周）'])
})
