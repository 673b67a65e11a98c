// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { answers, asked, seen, show, startPlaces, tap, write } from '../../components/testing'
import { stack } from '../../platform/stack'
import { settled } from '../../testing'
import Chooser from './Chooser.vue'
import type { Wish } from './choosers'

/**
 * Ids and job numbers follow the place, so 王 is `u1` and `K1` in the cases below.
 */
const people = ['李', '王', '张'].map((name, place) => ({ id: `u${place}`, name, jobNumber: `K${place}` }))
const teams = ['早班', '夜班'].map((name, place) => ({ id: `t${place}`, name }))
const units = ['米', '根'].map((unit, place) => ({ id: `m${place}`, unit }))
/**
 * Status 0 is a plan that has not begun, which choosers for teams must leave out.
 */
const plans = [0, 1, 2].map(planStatus => {
  return { id: `p${planStatus}`, planCode: `C${planStatus}`, planName: '计划', planStatus }
})

beforeAll(() => {
  startPlaces()
  // People are really filtered by `blurry`, which the search at the end relies on. Units and plans
  // come back whatever is asked. Teams are sent with a `label`, which the chooser turns into the
  // `name` that `teams` has.
  Object.assign(answers, {
    '/User/query': ({ blurry }: { blurry: string }) =>
      people
        .filter(({ name }) => name.includes(blurry))
        .map(person => ({ ...person, orgShortNames: `${person.name}的队` })),
    '/Org/query': teams.map(({ id, name }) => ({ id, label: name })),
    '/Unit/query': units,
    '/Plan/query': plans,
    '/Plan/teamQueryPlan': plans,
  })
})

/**
 * How the list `begunPlans` looks in the address of a request.
 */
const begun = 'planStatusList=1,2,3,4,5,6'
/**
 * Both ways to exclude at once: `u0` and `u2` go, which leaves only 王.
 */
const ofOthers = { anywhere: true, orgId: 'team', excludeId: 'u0', excludeIds: ['u2'] }

test.each<[kind: string, wish: Wish, question: string, shown: string]>([
  ['people', {}, '/User/query?blurry=&orgId=own', '返回 bar 搜索 K0 李 K1 王 K2 张 确认'],
  [
    'people',
    { ...ofOthers, multiple: true, checked: ['u1'] },
    '/User/query?blurry=&orgId=team&anywhere=1',
    '返回 bar 其他区队的人员请输入姓名搜索 ✓ K1 王 王的队 确认(已选1人)',
  ],
  [
    'teams',
    { multiple: true },
    '/Org/query?parentId=own&organizationLevel=&blurry=',
    '取消 选择班组 全选 搜索 早班 夜班 确认(已选0组)',
  ],
  ['teams', {}, '/Org/query?parentId=own&organizationLevel=&blurry=', '返回 选择班组 搜索 早班 夜班 确认'],
  ['units', { checked: ['根'] }, '/Unit/query?blurry=', '请输入计量单位 语音输入 icon_yuyin@2x 搜索 米 ✓ 根 确定'],
  ['plans', {}, `/Plan/query?orgId=own&${begun}`, 'C0、计划 C1、计划 C2、计划 确定'],
  ['teamPlans', { params: { type: 1 } }, `/Plan/teamQueryPlan?orgId=own&${begun}&type=1`, 'C1、计划 C2、计划 确定'],
  ['memberPlans', {}, '/Plan/teamQueryPlan?orgId=own', 'C1、计划 C2、计划 确定'],
])('a chooser of %s for %j asks %s', async (kind, payload, question, shown) => {
  await show(Chooser, { kind }, { payload })
  // `asked` is compared as a whole, so a second request would fail the case.
  expect([asked, seen().replace('搜索 搜索 icon_search@2x ', '')]).toEqual([[question], shown])
})

const several = { multiple: true }
/**
 * Somebody no loaded list contains, known to the chooser only through `chosen`.
 */
const gone = { id: 'gone', name: '赵' }

// A second tap unticks a person, but not a unit: 米 tapped twice is still answered. With nothing
// chosen, people answer an empty list and plans null. Somebody from `chosen` stays in the answer,
// unless `excludeId` names him.
test.each<[kind: string, wish: Wish, taps: string[], answer: unknown]>([
  ['people', {}, ['K0', 'K1'], [people[1]]],
  ['people', {}, ['K0', 'K0'], []],
  ['people', { ...several, checked: ['u1'] }, ['K0'], [people[0], people[1]]],
  ['people', { ...several, checked: ['u1'] }, ['K1'], []],
  ['people', { ...several, checked: ['gone'], chosen: [gone] }, ['K0'], [gone, people[0]]],
  ['people', { ...several, checked: ['gone'], chosen: [gone], excludeId: 'gone' }, ['K0'], [people[0]]],
  ['people', { checked: ['gone'] }, [], undefined],
  ['teams', several, ['全选'], teams],
  ['teams', several, ['全选', '夜班'], [teams[0]]],
  ['teams', several, ['夜班', '全选', '全选'], []],
  ['units', { checked: ['根'] }, [], units[1]],
  ['units', { checked: ['根'] }, ['米', '米'], units[0]],
  ['plans', {}, [], null],
  ['plans', { checked: ['p1'] }, ['C2、计划'], plans[2]],
])('of %s, with %j, taps at %j answer %j', async (kind, payload, taps, answer) => {
  await show(Chooser, { kind }, { payload })
  // Starts as a word no case expects, so that an answer of undefined differs from none at all.
  let given: unknown = 'nothing'
  // Held on to here, because confirming takes it off the stack.
  const chooser = stack.at(-1)!
  chooser.answer = value => (given = value)
  await tap(...taps)
  // The label changes with the number of ticks, so the button is found by its place and its text
  // read only now.
  const [button] = [...document.querySelectorAll<HTMLElement>('.page:not(.covered) .page-footer button')]
  await tap(button!.textContent!.trim())
  expect([given, stack.includes(chooser)]).toEqual([answer, false])
})

test('who was ticked stays so while others are searched for', async () => {
  await show(Chooser, { kind: 'people' }, { payload: several })
  let given: unknown
  stack.at(-1)!.answer = value => (given = value)
  await tap('K0')
  await write('王')
  // The search starts with the enter key, not while typing.
  document
    .querySelector('.page:not(.covered) input[type=search]')!
    .dispatchEvent(new KeyboardEvent('keypress', { keyCode: 13 }))
  await settled()
  expect(asked.at(-1)).toBe('/User/query?blurry=王&orgId=own')
  expect(seen()).not.toContain('李')
  // 李 is no longer listed but still counts, hence 2 in the label.
  await tap('K1', '确认(已选2人)')
  expect(given).toEqual(people.slice(0, 2))
})
