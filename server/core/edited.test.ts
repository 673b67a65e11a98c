/*
 * Checks how a sent form is merged with a stored record that others may have changed, and what a
 * refusal says where both have changed the same. Most cases go through save, which lays the
 * changes of others over one stored task and names two parts, one of them a number with its unit.
 * Where message, code and data matter, refusalOf turns the thrown refusal into a plain object.
 */
import { expect, test } from 'vitest'
import { OVERTAKEN, type Known } from '../../contract/core/endpoint'
import { edited, editEach, mustStillBe } from './edited'
import { refuse } from './refusal'

interface Task {
  name?: string
  num: number | string
  unit: string
  begin?: string | null
}
const stored: Task = { name: '打锚杆', num: 10, unit: '根', begin: null }
/**
 * Equal to the stored task although num is a text here and begin is missing: values are compared
 * as trimmed text, and null counts like undefined.
 */
const loaded = [{ name: '打锚杆', num: '10', unit: '根' }]
const save = (sent: Task & Known<Task>, now: Partial<Task> = {}) =>
  edited(sent, { ...stored, ...now }, { 名称: ['name'], 数量: ['num', 'unit'] }, '王建国')

// Each row holds a title, what is sent, what others have changed meanwhile, and what the result
// has beyond that.
test.each<[string, Task & Known<Task>, Partial<Task>, Partial<Task>]>([
  ['what somebody has changed', { ...stored, num: 12, loaded }, {}, { num: 12 }],
  ['everything, where it is not told what it was', stored, { num: 12 }, { num: 10 }],
  [
    'nothing over what somebody else has changed',
    { ...stored, num: 12, loaded },
    { name: '换绳' },
    { name: '换绳', num: 12 },
  ],
  [
    'both parts of a quantity, or none',
    { ...stored, name: '换绳', loaded },
    { unit: '米' },
    { name: '换绳', unit: '米' },
  ],
  ['the same change of two people', { ...stored, num: 12, loaded }, { num: 12 }, { num: 12 }],
  [
    'a correction of his own try',
    { ...stored, num: 13, loaded: [...loaded, { ...stored, num: 12 }] },
    { num: 12 },
    { num: 13 },
  ],
  [
    'the old value after his own try',
    { ...stored, loaded: [...loaded, { ...stored, num: 12 }] },
    { num: 12 },
    { num: 10 },
  ],
])('stored is %s', (_, sent, now, expected) => expect(save(sent, now)).toEqual({ ...stored, ...now, ...expected }))

test('whoever changes what somebody else has changed learns all of it, and can mean it', () => {
  // Only the unit differs from what was loaded, but num and unit are one part, so the whole
  // quantity is refused as 12根.
  const sent = { name: '换绳', num: 10, unit: '米', loaded }
  const now = { name: '', num: 12 }
  expect(() => save(sent, now)).toThrow('名称已改为空，数量已改为12根，最后由王建国修改，请核对后再提交')
  // Loaded as it is stored now, nothing counts as changed since, and the form wins.
  expect(save({ ...sent, loaded: [{ ...loaded[0], ...now }] }, now)).toMatchObject({
    name: '换绳',
    num: 10,
    unit: '米',
  })
})

test('whoever takes back his own try learns what somebody else has made of it', () => {
  // He loaded 10, tried 12 and sends 10 again, while 11 is stored. The try makes the old value a
  // change of his own, so it is refused and not quietly replaced by 11.
  const back = { ...stored, loaded: [...loaded, { ...stored, num: 12 }] }
  expect(() => save(back, { num: 11 })).toThrow('数量已改为11根')
  // An empty second entry is no try, so the untouched 10 gives way to the stored 11.
  expect(save({ ...stored, loaded: [...loaded, {}] }, { num: 11 })).toMatchObject({ num: 11 })
})

/**
 * Undefined means that nothing was refused.
 */
const refusalOf = (work: () => unknown) => {
  try {
    work()
  } catch (refusal) {
    const { message, code, data } = refusal as { message: string; code: number; data: object }
    return { message, code, data }
  }
  return undefined
}

test('a refusal brings along what the phone needs to go on', () => {
  expect(refusalOf(() => save({ ...stored, num: 13, loaded }, { num: 12 }))).toEqual({
    message: '数量已改为12根，最后由王建国修改，请核对后再提交',
    code: OVERTAKEN,
    data: { num: 12, unit: '根' },
  })
})

test('of a list all is told at once that others have changed, and any other refusal as it is', () => {
  // Each number is what is stored when 13 is sent over a loaded 10. So 10 is unchanged and 13 is
  // already what was wanted; any other number is refused.
  const edit = (...nums: number[]) =>
    refusalOf(() => editEach(nums, num => void save({ ...stored, num: 13, loaded }, { num })))?.message
  expect(edit(10, 13)).toBe(undefined)
  expect(edit(10, 12)).toBe('数量已改为12根，最后由王建国修改，请核对后再提交')
  // Several refusals are joined into a new one, which no longer names who changed them.
  expect(edit(11, 10, 12)).toBe('数量已改为11根，数量已改为12根，请核对后再提交')
  expect(edit(1, 2, 3, 4, 5, 6)).toContain('数量已改为5根等6处，请核对')
  expect(refusalOf(() => editEach([1, 2], () => refuse('库存不足')))?.message).toBe('库存不足')
})

test('what is the same in another order or another form has not changed', () => {
  const now = { people: [{ id: 'a', name: '王' }], day: null, num: 5, note: '' }
  const shown = { people: [{ name: '王', id: 'a' }], day: '', num: '5 ', note: undefined }
  const check = (changes: object) =>
    refusalOf(() => mustStillBe<object>({ ...shown, ...changes }, now, { 数量: ['num'] as never }))
  expect(check({})).toBe(undefined)
  expect(refusalOf(() => mustStillBe(undefined, now, {}))).toBe(undefined)
  expect(check({ num: 6 })).toMatchObject({ message: '数量已改为5，请核对后再提交', data: now })
  expect(check({ note: '急用' })?.message).toBe('内容已改为空，请核对后再提交')
  const noted = { ...now, note: '先检查顶板和支护' }
  expect(refusalOf(() => mustStillBe<object>(now, noted, {}))?.message).toBe(
    '内容已改为先检查顶板和支护，请核对后再提交',
  )
  // One character more than the 40 that a message quotes.
  const long = { ...now, note: '长'.repeat(41) }
  expect(refusalOf(() => mustStillBe<object>(now, long, {}))?.message).toBe(
    `内容已改为${'长'.repeat(40)}…，请核对后再提交`,
  )
})
