// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { settled, top } from '../../testing'
import { seen, show, startPlaces } from '../testing'
import MonthsChart from './MonthsChart.vue'
import RingChart from './RingChart.vue'

beforeAll(() => startPlaces())

test('a part of a ring says its figure when it is touched', async () => {
  const parts = [
    { name: '完成', value: 3, color: 'green' },
    { name: '无', value: 0, color: 'grey' },
    { name: '停止', value: 1, color: 'red' },
  ]
  // Without a given total the ring counts its parts: 3 + 0 + 1 = 4. The part with 0 stays in the
  // legend but gets no arc.
  const { props } = await show(RingChart, { parts })
  expect(seen()).toBe('总数量 4 4 总数量 完成 3 无 0 停止 1')
  // The points fit a ring around (70, 70) that begins at the right and runs clockwise: right is
  // 0%, below 25%, above 75%. So 完成 covers the first two touches and 停止 starts at the third. The
  // last point lies too near the centre to hit the ring.
  const touch = async (clientX: number, clientY: number) => {
    top().querySelector('[role=img]')!.dispatchEvent(new MouseEvent('click', { clientX, clientY }))
    await settled()
    return top().querySelector('[role=status]')?.textContent
  }
  expect([await touch(125, 70), await touch(70, 125), await touch(70, 15), await touch(70, 60)]).toEqual([
    '完成:3',
    '完成:3',
    '停止:1',
    undefined,
  ])
  // Decimals after the first are cut off, not rounded. The full circle is 364.4 long, so 3 of 4
  // gives 273.3, and the second arc is shifted back by that length.
  const arcs = () =>
    [...top().querySelectorAll('circle:not(.ground)')].map(arc =>
      ['stroke', 'stroke-dasharray', 'stroke-dashoffset'].map(name =>
        arc.getAttribute(name)!.replace(/(\.\d)\d+/g, '$1'),
      ),
    )
  expect(arcs()).toEqual([
    ['green', '273.3 364.4', '0'],
    ['red', '91.1 364.4', '-273.3'],
  ])
  // With a total of 8 the same parts fill only half of the ring: 3/8 is 136.6 and 1/8 is 45.5. The
  // point above, at 75%, now belongs to no part.
  Object.assign(props, { total: 8, subtitle: '任务' })
  await settled()
  expect(seen()).toBe('任务 8 8 任务 完成 3 无 0 停止 1')
  expect(arcs()).toEqual([
    ['green', '136.6 364.4', '0'],
    ['red', '45.5 364.4', '-136.6'],
  ])
  expect([await touch(125, 70), await touch(70, 15)]).toEqual(['完成:3', undefined])
})

test('months without any are drawn at the bottom', async () => {
  // With a highest value of 0 there is nothing to scale by, and 0/0 would be NaN. The point has to
  // be on the base line at 144.
  await show(MonthsChart, { labels: ['1月'], series: [{ name: '隐患', color: 'red', data: [0] }] })
  expect(top().querySelector('[role=img] circle')!.getAttribute('cy')).toBe('144')
})

test('the months of a chart are read out, and drawn by their height', async () => {
  await show(MonthsChart, { labels: ['1月', '2月'], series: [{ name: '隐患', color: 'red', data: [0, 4] }] })
  expect(seen()).toBe('隐患：1月0，2月4 1月 2月 隐患')
  // Two months stand in columns 86 wide, so their middles are 43 and 129. The value 0 lies at 144
  // and the highest, 4, at 12. The path bends halfway, at 86, then closes along the base line to
  // fill the area.
  const points = [...top().querySelectorAll('circle')].map(point => [
    point.getAttribute('cx'),
    point.getAttribute('cy'),
  ])
  expect([points, top().querySelector('[role=img] path')!.getAttribute('d')]).toEqual([
    [
      ['43', '144'],
      ['129', '12'],
    ],
    'M43 144C86 144 86 12 129 12V144H43Z',
  ])
})
