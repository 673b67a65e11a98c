// @vitest-environment happy-dom
import { afterAll, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { push } from '../platform/navigator'
import { pageWith, settled, startApp, top } from '../testing'
import { today } from './dates'
import { monthOf, useCurrent } from './useToday'

// Only the date is faked. Timers go on by themselves, so waiting for pages to settle still works.
vi.useFakeTimers({ toFake: ['Date'] })
afterAll(() => void vi.useRealTimers())

const page = (path: string, setup: () => () => unknown) =>
  pageWith(path, defineComponent({ setup: () => setup() as () => string }))

const views = page('/views', () => {
  // Three followers side by side: a day, a month, and below them a day that is held while
  // something unsent is in the field.
  const [day, month, unsent] = [useCurrent(), useCurrent(monthOf), ref('')]
  const kept = useCurrent(undefined, () => !!unsent.value)
  return () => [
    h('p', [day, month, kept].map(({ value }) => value).join(' ')),
    h('button', { onClick: () => ([day.value, month.value] = ['2026-12-29', '2026-10']) }),
    h('input', { onInput: ({ target }: Event) => (unsent.value = (target as HTMLInputElement).value) }),
  ]
})
/**
 * Asks for today once, in its setup, and does not follow the day. A new date can appear here only
 * when the page is set up anew.
 */
const form = page('/form', () => {
  const values = ref({ begin: today(), reason: '' })
  return () => [
    h('p', `${values.value.begin} ${values.value.reason}`),
    h('input', { onInput: ({ target }: Event) => (values.value.reason = (target as HTMLInputElement).value) }),
  ]
})
startApp([pageWith('/start'), views, form])

const text = () => top().querySelector('p')!.textContent
const at = (time: string) => vi.setSystemTime(new Date(time))
/** What happens in the same instant in which a button has come is not for it. */
const later = () => vi.setSystemTime(Date.now() + 1000)
async function open(path: string): Promise<void> {
  push(path)
  await settled()
}
/**
 * Types as a user would: the value is set first, then the event is sent that the handlers listen
 * to.
 */
async function type(value: string): Promise<void> {
  later()
  const field = top().querySelector('input')!
  field.value = value
  field.dispatchEvent(new Event('input', { bubbles: true }))
  await settled()
}
/** The phone has slept, and the app comes back to the foreground. */
async function wake(): Promise<void> {
  document.dispatchEvent(new Event('visibilitychange'))
  await settled()
}

test('a page stays on its day while it is seen, and starts with the new one when it comes back', async () => {
  at('2026-12-30T23:50:00')
  await open('/views')
  expect(text()).toBe('2026-12-30 2026-12 2026-12-30')
  later()
  top().querySelector<HTMLElement>('main button')!.click()
  await settled()
  // The click chose a day and a month; `kept` was not touched by it.
  expect(text()).toBe('2026-12-29 2026-10 2026-12-30')

  // Midnight has passed, but nothing told the page that it came back, so all three stay.
  at('2026-12-31T00:04:00')
  await settled()
  expect(text()).toBe('2026-12-29 2026-10 2026-12-30')
  await wake()
  // The month is still the same, and so is what was chosen.
  expect(text()).toBe('2026-12-31 2026-10 2026-12-31')

  // From here on `unsent` is not empty, which holds `kept` at 2026-12-31 through the next wake,
  // while the day and now also the month move on, chosen or not.
  await type('98')
  at('2027-01-01T06:30:00')
  await wake()
  expect(text()).toBe('2027-01-01 2027-01 2026-12-31')
})

test('a form that nobody has touched proposes the new day, and one that is half filled in keeps its own', async () => {
  at('2026-12-31T22:00:00')
  await open('/form')
  // Nothing has been entered yet, so waking may replace the whole form, and the date with it.
  at('2027-01-01T06:30:00')
  await wake()
  expect(text()).toBe('2027-01-01 ')
  // One entry is enough to keep the form: the next wake leaves both the text and the date it was
  // begun with.
  await type('发烧')
  at('2027-01-02T06:30:00')
  await wake()
  expect(text()).toBe('2027-01-01 发烧')
})
