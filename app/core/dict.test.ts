// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { showAgain } from '../platform/shown'
import { inPage, settled } from '../testing'
import { useDict } from './dict'

test('a dictionary that was refused is not an empty one: it is asked for again', async () => {
  let answer: object = { code: 500, msg: '', data: null }
  vi.stubGlobal('fetch', async () => Response.json(answer))
  const labels = await inPage(() => useDict('check_level'))
  expect(labels.value).toEqual({})
  answer = { code: 0, msg: '', data: [{ value: '1', label: '矿级' }] }
  // The refused load has set hasFailed and left the labels at {}, which is what lets this second
  // load happen. toMap then turns the item with value '1' into the entry 1: '矿级'.
  showAgain()
  await settled()
  expect(labels.value).toEqual({ 1: '矿级' })
})
