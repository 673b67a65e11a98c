// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import RqCalendar from './RqCalendar.vue'

test('the strip shows the day that its page is about, and leads back to today', async () => {
  HTMLElement.prototype.scrollTo = () => undefined
  const day = ref('2026-03-05')
  const root = document.createElement('div')
  const range = { startDate: '2026-03-01', endDate: '2026-03-09', value: '2026-03-02' }
  // The page owns the day: the strip only reports a change, and shows it once the new `day` is
  // passed in.
  const onChange = (date: string) => (day.value = date)
  createApp(() => h(RqCalendar, { ...range, day: day.value, onChange })).mount(root)
  const chosen = () => root.querySelector('[aria-pressed=true]')?.textContent
  // The button is there only while another day than `value` is shown, so it is looked up anew and
  // is undefined after the return.
  const back = () => [...root.querySelectorAll('button')].find(({ textContent }) => textContent === '回到今日')

  expect(chosen()).toContain('05')
  back()!.click()
  await nextTick()
  expect([day.value, back()]).toEqual(['2026-03-02', undefined])
  expect(chosen()).toContain('02')
})
