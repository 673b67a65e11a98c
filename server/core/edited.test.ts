import { expect, test } from 'vitest'
import type { Known } from '../../contract/core/endpoint'
import { edited } from './edited'

interface Task {
  name?: string
  num: number | string
  unit: string
  begin?: string | null
}
const stored: Task = { name: '打锚杆', num: 10, unit: '根', begin: null }
const loaded = [{ name: '打锚杆', num: '10', unit: '根' }]
const save = (sent: Task & Known<Task>, now: Partial<Task> = {}) =>
  edited(sent, { ...stored, ...now }, { 名称: ['name'], 数量: ['num', 'unit'] }, '王建国')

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
  const sent = { name: '换绳', num: 10, unit: '米', loaded }
  const now = { name: '', num: 12 }
  expect(() => save(sent, now)).toThrow('名称已改为空，数量已改为12根，最后由王建国修改，请核对后再提交')
  expect(save({ ...sent, loaded: [{ ...loaded[0], ...now }] }, now)).toMatchObject({
    name: '换绳',
    num: 10,
    unit: '米',
  })
})

test('whoever takes back his own try learns what somebody else has made of it', () => {
  const back = { ...stored, loaded: [...loaded, { ...stored, num: 12 }] }
  expect(() => save(back, { num: 11 })).toThrow('数量已改为11根')
  expect(save({ ...stored, loaded: [...loaded, {}] }, { num: 11 })).toMatchObject({ num: 11 })
})
