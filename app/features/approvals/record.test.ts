// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { h } from 'vue'
import { AuditStatus } from '../../../contract/core/recordModel'
import { push } from '../../platform/navigator'
import { pageWith, soon, startApp, top } from '../../testing'
import ApplicationRecord from './ApplicationRecord.vue'

const buttons = () => [...top().querySelectorAll('.page-footer button')].map(({ textContent }) => textContent)
const { Unaudit, Pass } = AuditStatus

test('a record without pictures is shown, with buttons of its own', async () => {
  const reply = async () => ({ code: 0, msg: '', data: undefined })
  // The status is widened to a number because the loop below assigns another one to the same
  // record.
  const record = { name: '梁宏伟', createdTime: '2026-03-05 08:00:00', status: Unaudit.value as number }
  const borrowed = () =>
    h(
      ApplicationRecord<typeof record>,
      {
        title: '借用申请',
        form: '',
        // Hands out a copy, so a page that is already open keeps the status it was loaded with
        // when the loop changes the record.
        load: async () => ({ code: 0, msg: '', data: { ...record } }),
        rows: () => [{ label: '工具：', value: '扳手' }],
        cancel: reply,
        remove: reply,
        hasPictures: true,
      },
      { buttons: (given: { record: typeof record }) => given.record.status === Pass.value && h('button', '归还') },
    )
  startApp([pageWith('/start'), pageWith('/record', borrowed)])
  for (const [state, offered] of [
    [Unaudit, ['撤销']],
    [Pass, ['归还']],
  ] as const) {
    // Set before the page opens, since `load` copies the record at that moment.
    record.status = state.value
    push('/record', { applyState: state.value })
    // The footer has to hold exactly these: while the slot yields `false` it adds nothing, and
    // once the record has passed, the button to withdraw is gone.
    await soon(() => expect(buttons()).toEqual(offered))
    // No word of pictures may follow the tool, although `hasPictures` is set: this record has
    // none.
    expect(top().textContent).toMatch(/扳手(?!.*图片)/)
  }
})
