// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { push } from '../../platform/navigator'
import { emptyPage, settled, startApp } from '../../testing'
import { pages } from './pages'

const CALL = '/pagesC/vpagesA/signIn/index'
/** The screens are read from disk when they first open. */
const soon = (check: () => void) => vi.waitFor(check, 20_000)

test('a roll call counts as submitted only once it is known who rests', async () => {
  let isReached = false
  const sent: string[] = []
  vi.stubGlobal('fetch', async (address: string, { method }: RequestInit = {}) => {
    if (method === 'POST') sent.push(new URL(address, location.href).pathname.split('/').at(-1)!)
    const resting = [{ shiftType: '休', personSchedulingDetailList: [{ userId: 'user-1', name: '夏继业' }] }]
    const [code, data] = address.includes('querySchedulingGroup') ? [Number(!isReached), resting] : [0, {}]
    return new Response(JSON.stringify({ code, msg: '', data }))
  })
  const root = startApp([emptyPage('/start'), ...pages])
  const top = () => root.querySelector<HTMLElement>('.page:not(.covered)')!
  const submit = () => top().querySelector<HTMLElement>('.page-footer button')!.click()

  push(CALL)
  await soon(() => expect(top().querySelector('[role=alert] button')).toBeTruthy())
  submit()
  await settled()
  expect([top().dataset.path, sent]).toEqual([CALL, []])

  isReached = true
  push(CALL)
  await soon(() => expect(top().textContent).toContain('夏继业'))
  submit()
  await soon(() => expect(document.body.textContent).toContain('提交成功'))
  expect(sent).toEqual(['addAttendanceForRest'])
})
