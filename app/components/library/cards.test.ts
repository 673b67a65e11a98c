// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { pageWith, settled, soon, startApp } from '../../testing'
import CollectedItems from '../unused/CollectedItems.vue'
import TechnicalItem from '../unused/TechnicalItem.vue'
import TechnicalSamples from '../unused/TechnicalSamples.vue'

/**
 * The name is part of the id, so an address that was asked shows which row it was about.
 */
const skill = (name: string) => ({
  id: `skill-${name}`,
  name,
  orgName: '综采一队',
  createdTime: '2024-03-01 08:00:00',
  publishTime: '2024-03-02 08:00:00',
  collect: true,
  collectNum: 1,
  commentNum: 2,
  issuednum: 3,
})
/**
 * Hears both the collected items and the technical ones, so a call has to be told apart by the
 * item that it carries.
 */
const told = vi.fn()
const Host = defineComponent(() => () => [
  h(CollectedItems, { kind: 'skillDisclose', slist: [skill('甲'), skill('乙')], onJumptToDetail: told }),
  h(TechnicalItem, { slist: [skill('丙')], onJumptToDetail: told }),
  h(TechnicalSamples, { place: 'collection' }),
])

let root: HTMLElement
/**
 * The reply to whatever is asked, read at the moment of the request. A test sets it before it
 * taps.
 */
let answer: object
const asked: string[] = []
/**
 * Undefined once no row has the name, which is how the tests see that an item has left the list.
 */
const buttonsOf = (name: string) =>
  [...root.querySelectorAll('li')].find(row => row.textContent!.includes(name))?.querySelectorAll('button')
const tap = async (name: string, text: string) => {
  const button = [...buttonsOf(name)!].find(
    ({ textContent, innerHTML }) => textContent!.includes(text) || innerHTML.includes(`alt="${text}"`),
  )
  button!.click()
  await settled()
}

beforeAll(async () => {
  vi.stubGlobal('fetch', async (address: string) => {
    // Drops protocol and host, so that only path and query are compared.
    asked.push(address.replace(/^.*?\/\/[^/]*/, ''))
    return new Response(JSON.stringify(answer))
  })
  root = startApp([pageWith('/host', Host), pageWith('/pagesB/vpageC/deliveryPerson')])
  // The page is drawn some time after the start, and the tests need its rows.
  await soon(() => expect(buttonsOf('甲')).toBeTruthy())
})
// `mockClear` returns the mock, which is a function. Without `void` Vitest would take it for a
// cleanup and call it after each test.
beforeEach(() => void ((asked.length = 0), told.mockClear()))

test('what is taken out of the collection leaves the list, unless that was refused', async () => {
  // Any code but 0 would do as a refusal here: the row stays, and its message is shown.
  answer = { code: 1, msg: '内容不存在' }
  await tap('甲', '取消收藏')
  expect([buttonsOf('甲'), document.body.textContent!.includes('内容不存在')].map(Boolean)).toEqual([true, true])
  answer = { code: 0, msg: '', data: false }
  await tap('甲', '取消收藏')
  expect(asked).toEqual(Array(2).fill('/SkillDisclose/collect?id=skill-%E7%94%B2&isOn=false'))
  expect([buttonsOf('甲'), buttonsOf('乙')].map(Boolean)).toEqual([false, true])
  await tap('乙', '取消收藏')
  expect(root.textContent).toContain('暂无数据')
})

test('a card tells which item was tapped, and issues it without opening it', async () => {
  await tap('丙', '丙')
  expect(told).toHaveBeenCalledExactlyOnceWith(skill('丙'))
  await tap('过断层', '取消置顶')
  expect(document.body.textContent).toContain('点击了右侧 取消置顶按钮')
  await tap('丙', '下发')
  // Still the one call from the tap on the card, so neither issuing nor the button of the sample
  // has opened anything.
  expect(told).toHaveBeenCalledOnce()
  expect(location.hash).toBe('#/pagesB/vpageC/deliveryPerson?id=skill-%E4%B8%99&type=1')
})
