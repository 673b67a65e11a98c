// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref, type Component, type Ref } from 'vue'
import type { CheckedItem } from '../devices/checkedItem'
import DatePopup from '../dates/DatePopup.vue'
import TimeChose from '../dates/TimeChose.vue'
import CheckEntry from '../devices/CheckEntry.vue'
import GoodsTable from '../goods/GoodsTable.vue'
import KtUtabs from '../layout/KtUtabs.vue'
import KtCodeInput from './KtCodeInput.vue'

// Tests mount into the same body and `find` takes the first match in the document, so a field left
// by the test before would be found instead of the new one.
beforeEach(() => void document.body.replaceChildren())

/** A field with its value, which changes with what is done to it. */
function mount<Value>(field: Component, value: Ref<Value>, props: object = {}): void {
  const update = (changed: Value) => (value.value = changed)
  const root = document.body.appendChild(document.createElement('div'))
  // The props are spread inside the render function, so a getter among them, such as `show`
  // further down, is read anew on each render and what it reads is tracked. The value goes round
  // as with v-model: an update sets the ref, and the next render hands it back as modelValue.
  createApp(() => h(field, { modelValue: value.value, 'onUpdate:modelValue': update, ...props })).mount(root)
  // A tap within the millisecond in which something was drawn is not meant for it.
  for (const drawn = Date.now(); Date.now() === drawn;);
}
const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
async function type(text: string, event = 'input'): Promise<void> {
  // Setting the value from a script fires no event, so the field hears of it only through the one
  // dispatched next.
  find('input').value = text
  find('input').dispatchEvent(new Event(event))
  await nextTick()
}

test('a code has six digits, whatever is pasted, and is sent once', async () => {
  const [code, finish] = [ref(''), vi.fn()]
  mount(KtCodeInput, code, { onFinish: finish })
  // Five digits do not finish the code. The paste loses its space and its seventh digit and gives
  // 123456; the last text is cut to the same six, so no second call is expected.
  for (const typed of ['12345', '123 4567', '1234568']) await type(typed)
  expect([code.value, finish.mock.calls]).toEqual(['123456', [['123456']]])
})

test('a second tap takes back what was found at an item', async () => {
  const item = ref<CheckedItem>({
    ...{ checkBody: '油位', checkStandard: '够', description: '', imgList: [] },
    checkResult: null,
  })
  mount(CheckEntry, item, { number: 1 })
  const found = []
  // Radio 0 gives 0 and radio 1 gives 1; the second tap on radio 1 gives null. The 0 is a result
  // of its own, not to be mixed up with null.
  for (const place of [0, 1, 1, 0]) {
    document.querySelectorAll<HTMLElement>('[role=radio]')[place]!.click()
    await nextTick()
    found.push(item.value.checkResult)
  }
  expect(found).toEqual([0, 1, null, 0])
})

test('a quantity is judged once it may be whole, or its field is left', async () => {
  const faultOf = vi.fn(() => undefined)
  mount(GoodsTable, ref([{ name: '锚杆', num: '' }]), {
    columns: [{ label: '数量', key: 'num', typed: true }],
    faultOf,
  })
  // Each of these can still grow into 0.05, so none may be judged yet.
  for (const typed of ['0', '0.', '0.0']) await type(typed)
  expect(faultOf).not.toHaveBeenCalled()
  await type('0.05')
  expect(faultOf).toHaveBeenCalledTimes(1)
  // Leaving ends the typing, so even the unfinished "0." is judged now.
  await type('0.', 'blur')
  expect(faultOf).toHaveBeenCalledTimes(2)
})

test('a tab that is tapped once more says so', async () => {
  const [tab, again] = [ref(0), vi.fn()]
  mount(KtUtabs, tab, { list: ['一', '二'].map((label, value) => ({ label, value })), onAgain: again })
  for (const place of [1, 1]) {
    document.querySelectorAll<HTMLElement>('[role=tab]')[place]!.click()
    await nextTick()
  }
  expect([tab.value, again.mock.calls.length]).toEqual([1, 1])
})

test('a range begins with its earlier day, whichever was chosen first', async () => {
  const answer = vi.fn()
  mount(TimeChose, ref(), { startDate: '2027-03-05', endDate: '2027-03-01', onReturnDate: answer })
  await nextTick()
  find('.van-picker__confirm').click()
  await nextTick()
  expect(answer).toHaveBeenCalledWith({ startTime: '2027-03-01', endTime: '2027-03-05', isclose: false })
})

test('the wheel for the end of something opens at its beginning rather than before it', async () => {
  const [date, isOpen] = [ref('2027-03-01'), ref(false)]
  mount(DatePopup, date, {
    get show() {
      return isOpen.value
    },
    after: '2027-03-05',
  })
  isOpen.value = true
  await nextTick()
  await nextTick()
  // Confirmed without turning the wheel: the answer is the day it opened at, 2027-03-05, though
  // the value was 2027-03-01.
  find('.van-picker__confirm').click()
  await nextTick()
  expect(date.value).toBe('2027-03-05')
})
