// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { error } from '../../platform/feedback'
import FormRow from './FormRow.vue'
import { fits, holdForm, useForm } from './useForm'

// Nothing here clears the calls of these mocks between tests, so the exact list of errors expected
// in the last test needs the others to raise none.
vi.mock('../../platform/feedback')

function mount() {
  const send = vi.fn(async () => undefined)
  const state = { isUploading: false }
  let form!: ReturnType<typeof create>
  const create = () =>
    useForm(
      { code: '', isInside: true, leader: '', reason: '' },
      {
        code: ['请填写编码', fits(/^\w+$/, '编码不能包含汉字')],
        leader: '负责人为必填项',
        reason: (reason, { isInside }) => !isInside && reason.length < 3 && '原因太短',
      },
      send,
    )
  // A component of its own beneath the form: inject looks for what an ancestor provides, so
  // holdForm called in the form's own setup would not find the set provided there.
  const Pictures = { setup: () => (holdForm(() => state.isUploading && '图片上传中'), () => null) }
  const root = document.body.appendChild(document.createElement('div'))
  createApp({
    setup() {
      form = create()
      const row = (key: 'code' | 'leader' | 'reason') =>
        h(FormRow, { key, rule: form.rules[key], modelValue: form.form[key] })
      // The demands name code first, but it is drawn last of the fields: mistakes must come in the
      // order of the screen. There is no row for reason while isInside is true, so its rule is not
      // checked then.
      return () => [form.form.isInside ? row('leader') : row('reason'), row('code'), h(Pictures)]
    },
  }).mount(root)
  const messages = () => [...root.querySelectorAll('.van-field__error-message')].map(({ textContent }) => textContent)
  return { ...form, messages, send, state }
}

test('all that is wrong on the screen shows at once, in its order, and nothing of hidden fields', async () => {
  const { form, submit, check, messages, send } = mount()
  await submit()
  expect(messages()).toEqual(['负责人为必填项', '请填写编码'])
  expect(check()).toBe('负责人为必填项')

  Object.assign(form, { isInside: false, code: '计划' })
  await nextTick()
  await submit()
  expect(messages()).toEqual(['原因太短', '编码不能包含汉字'])

  Object.assign(form, { code: 'P1', reason: '已当场处理' })
  await nextTick()
  // No submit is needed for this: a rule once checked works out its message anew from the values.
  expect(messages()).toEqual([])
  await submit()
  expect(send).toHaveBeenCalledOnce()
})

test('a form is not sent while pictures are under way, nor twice at once', async () => {
  const { form, submit, send, state } = mount()
  Object.assign(form, { code: 'P1', leader: 'user-1' })
  state.isUploading = true
  await submit()
  expect(send).not.toHaveBeenCalled()
  // A plain object is enough here, because the reason is asked for at each submit.
  state.isUploading = false
  await Promise.all([submit(), submit()])
  expect(send).toHaveBeenCalledOnce()
})

test('a layout without rows tells the first mistake', async () => {
  const send = vi.fn(async () => undefined)
  const demands = { reason: '请选择原因', code: fits(/^\w+$/, '编码不能包含汉字') }
  let made!: ReturnType<typeof create>
  const create = () => useForm({ reason: '', code: '计划' }, demands, send, { withoutRows: true })
  createApp({ setup: () => ((made = create()), () => null) }).mount(document.createElement('div'))
  const { form, submit } = made
  await submit()
  // The code has been wrong from the beginning, but only the first mistake in the order of the
  // demands is told, so it comes up once reason is filled.
  form.reason = '漏水'
  await submit()
  expect(vi.mocked(error).mock.calls).toEqual([['请选择原因'], ['编码不能包含汉字']])
  form.code = 'P1'
  await submit()
  expect(send).toHaveBeenCalledOnce()
})
