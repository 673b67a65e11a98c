// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { stack } from '../platform/stack'
import { onRefusal } from '../platform/page'
import { onSignal } from '../platform/signal'
import { storage } from '../platform/storage'
import { inPage, soon } from '../testing'
import { $api, dataOf, isAsking, isDone, sending, waitFor, whyNot } from './api'
import { once } from './guards'
import { Page } from './page'

let sent: { address: string; method?: string; body?: unknown; headers?: Record<string, string> }[]
let reply: object
// Stands in for the network: each request is noted in `sent` and answered with whatever `reply`
// holds when the request goes out. A test therefore sets `reply` before it asks, and may change it
// between two questions.
vi.stubGlobal('fetch', async (address: string, { method, body, headers }: RequestInit) => {
  // A form is kept as its text, such as 'id=7', other bodies are parsed from JSON, and a request
  // without one stays `undefined`.
  const text = body instanceof URLSearchParams ? String(body) : body && JSON.parse(String(body))
  sent.push({ address: address.replace(location.origin, ''), method, body: text, headers: headers as never })
  return Response.json(reply)
})
const message = () => document.querySelector('.van-toast')?.textContent

// `sent` and `reply` are shared by the tests below, so they start afresh for each. The token has
// to be in the storage before anything is asked, as the expected headers carry it.
beforeEach(() => {
  sent = []
  reply = { code: 0, msg: '', data: null }
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  storage.set('token', 'of li')
  storage.set('userId', 'li')
})

test.each<[string, () => Promise<unknown>, object]>([
  [
    'a question',
    () => $api.get('/DailyTask/pageQuery', { statusList: [1, 3], orgId: undefined, blurry: '' }),
    { address: '/DailyTask/pageQuery?statusList=1%2C3&blurry=' },
  ],
  [
    'a question about what stands in its path',
    () => $api.get('/monitoring/taskHistory/:instanceId', { instanceId: 'a/b' }),
    { address: '/monitoring/taskHistory/a%2Fb' },
  ],
  ['a step', () => $api.act('/TaskHandover/finish', { id: '7' }), { address: '/TaskHandover/finish?id=7' }],
  [
    'a record',
    () => $api.payload('/DailyTask/add', [{ subTaskId: '7' }]),
    { address: '/DailyTask/add', method: 'POST', body: [{ subTaskId: '7' }] },
  ],
  [
    'a form',
    () => $api.post('/ExamDetail/collectiondel', { id: '7' }),
    { address: '/ExamDetail/collectiondel', method: 'POST', body: 'id=7' },
  ],
  [
    'a change',
    () => $api.put('/User/modifySignature', { id: 'li', signature: '安全' }),
    { address: '/User/modifySignature', method: 'PUT', body: { id: 'li', signature: '安全' } },
  ],
  [
    'a record that goes',
    () => $api.delete('/Task/deleteById', { id: '7' }),
    { address: '/Task/deleteById?id=7', method: 'DELETE' },
  ],
  [
    'several that go',
    () => $api.delete('/LeaveDetail/delete', ['7', '8']),
    { address: '/LeaveDetail/delete', method: 'DELETE', body: ['7', '8'] },
  ],
])('%s travels as the server reads it', async (_, ask, expected) => {
  await ask()
  // The array must match in length, so a second request would fail here. Within the one request
  // only the named fields are compared: a row without `method` does not check it.
  expect(sent).toMatchObject([{ ...expected, headers: { token: 'of li' } }])
})

test('a list is read page by page to its end, and no further', async () => {
  const list = new Page('/StationMessage/pageQuery', { type: 2 })
  // Lays the next answer into `reply`; nothing is sent until `more` is called.
  const answer = (content: string[], number: number, last: boolean) =>
    (reply = { code: 0, msg: '', data: { content, number, last, totalElements: 3 } })
  const steps = []
  answer(['a', 'b'], 0, false)
  steps.push(await list.more())
  reply = { code: 1, msg: '没有权限', data: null }
  // The arguments are evaluated from left to right, so `reason` is read only after the refusal has
  // arrived.
  steps.push(await list.more(), list.reason)
  answer(['c'], 1, true)
  // The last call finds `hasNext` false and answers `false` without a request, which is why only
  // three addresses are expected below.
  steps.push(await list.more({ blurry: '锚杆' }), list.total, await list.more())
  expect(steps).toEqual([['a', 'b'], false, '没有权限', ['c'], 3, false])
  // Page 1 is asked for twice: the refusal left the place at 0, so the next call adds 1 to the
  // same 0. The search text belongs to its one call and is not kept in `para`.
  expect(sent.map(({ address }) => address.split('?')[1])).toEqual([
    'page=0&size=10&type=2',
    'page=1&size=10&type=2',
    'page=1&size=10&type=2&blurry=%E9%94%9A%E6%9D%86',
  ])
  await soon(() => expect(message()).toBe('没有更多数据了'))

  // A plain list counts as page 0 and the last one, so one call exhausts it. `reset` puts the
  // place back to -1 and `hasNext` to true, otherwise the second call would answer `false`.
  const whole = new Page('/Plan/query')
  reply = { code: 0, msg: '', data: ['a'] }
  expect([await whole.more(), whole.hasNext]).toEqual([['a'], false])
  whole.reset()
  expect([await whole.more(), whole.total]).toEqual([['a'], 1])
})

test('what does not change is asked for until there is an answer, and then no more', async () => {
  reply = { code: 1, msg: '', data: null }
  const ask = () => $api.cget('/DataDictType/findByDataDictTypeKey', 'key', { key: 'a' })
  await ask()
  // The code comes as the text '0' and is expected as the number 0. Three calls make two requests:
  // the refused first answer is not kept, the second one is and serves the third call.
  reply = { code: '0', msg: '', data: [] }
  expect([(await ask()).code, (await ask()).code, sent.length]).toEqual([0, 0, 2])
})

test('whoever waits learns why he got nothing, and why a page is empty', async () => {
  reply = { code: 1, msg: '没有权限', data: null }
  expect(await waitFor(() => $api.get('/Plan/query'))).toBe(undefined)
  await soon(() => expect(message()).toBe('没有权限'))
  const why = (ask: Promise<unknown>) => ask.catch(whyNot)
  // Code 1 is a final no, while the 500 below is one that may turn out otherwise when it is asked
  // again.
  expect(await why(dataOf($api.get('/Plan/query')))).toEqual({ reason: '没有权限', isFinal: true })
  reply = { code: 500, msg: '系统繁忙', data: null }
  expect(await why(dataOf($api.get('/Plan/query')))).toEqual({ reason: '系统繁忙', isFinal: false })
  expect(await isDone($api.payload('/logout', {}))).toBe(false)
  // What answers is not the server, but something on the way to it.
  reply = { error: 'gateway' }
  // An answer without a `code` is treated like a lost connection, so the user reads the network
  // message and the failure is not final.
  expect(await why($api.get('/Plan/query'))).toEqual({ reason: '网络连接失败，请稍后重试', isFinal: false })
  expect(await isDone($api.payload('/logout', {}))).toBe(false)
  expect(await isDone(undefined)).toBe(false)
})

test('what is on its way is counted, and what was done otherwise than meant is read', async () => {
  reply = { code: 0, msg: '之前提交的内容已保存', data: null }
  const change = $api.payload('/logout', {})
  // The count has to rise in the call itself, before anything is awaited, and fall once the answer
  // is there.
  expect([sending.value, isAsking()]).toEqual([1, true])
  await change
  expect([sending.value, isAsking()]).toEqual([0, false])
  await soon(() => expect(document.querySelector('.van-dialog')?.textContent).toContain('之前提交的内容已保存'))
})

test.each([
  [{ code: 0, msg: '', data: { filePath: '/files/a.png' } }, { filePath: '/files/a.png' }],
  [
    { code: 507, msg: '空间不足', data: null },
    { msg: '', code: 507 },
  ],
  [
    { code: 1, msg: '', data: null },
    { msg: '上传失败，请重试', code: 1 },
  ],
])('an upload that is answered %j', async (answer, expected) => {
  // Hides the outer `sent`: here it is a flat list of texts, in the order in which the upload
  // makes its calls.
  const sent: string[] = []
  vi.stubGlobal(
    'XMLHttpRequest',
    class extends EventTarget {
      upload = new EventTarget()
      responseText = JSON.stringify(answer)
      open = (...where: string[]) => sent.push(...where)
      setRequestHeader = (...header: string[]) => sent.push(...header)
      send(form: FormData) {
        sent.push((form.get('file') as File).name)
        // The answer arrives while `send` is still running, so listeners must have been added
        // before it is called.
        this.dispatchEvent(new Event('load'))
      }
    },
  )
  // The rejection is turned into a value, so that one comparison serves both the answered file and
  // the two failures. Code 507 is expected with an empty message, code 1 with a text to show.
  expect(await $api.upload(new File(['a'], 'a.png')).catch(reason => reason)).toEqual(expected)
  expect(sent).toEqual(['POST', `${location.origin}/functionCommon/upload`, 'Authorization', 'of li', 'a.png'])
})

test('what a button sends holds its page, and a refusal has that read anew', async () => {
  const refused = vi.fn()
  await inPage(() => onRefusal(refused))
  // Reads the count of the page on top of the stack, which is the one that `inPage` has opened.
  const isSending = () => stack.at(-1)!.sending
  const send = once(() => $api.payload('/logout', {}))
  const first = send()
  // Read before the answer is awaited, as the page is held only while the request is on its way.
  expect(isSending()).toBe(1)
  await first
  expect([isSending(), refused.mock.calls.length]).toEqual([0, 0])
  reply = { code: 1, msg: '已由他人处理', data: null }
  await send()
  expect(refused).toHaveBeenCalledOnce()
  // What the app sends by itself concerns nobody.
  const own = $api.payload('/logout', {})
  // The same request without `once` around it leaves the count of the page at 0, and its refusal
  // does not reach `onRefusal`: the number of calls stays at one.
  expect(isSending()).toBe(0)
  await own
  expect(refused).toHaveBeenCalledOnce()
})

test('a question in the name of another session goes alone', async () => {
  // Six answers in one envelope, one for each question that travels in `/together`. The question
  // that goes alone gets this same envelope, but its content is not looked at.
  reply = { code: 0, msg: '', data: Array(6).fill({ code: 0, msg: '', data: [] }) }
  const questions = Array.from({ length: 6 }, () => $api.get('/Plan/query'))
  // All seven are asked in the same moment. A joint request takes the headers of its first
  // question, so the one of another session would be answered in the wrong name if it went along.
  await Promise.all([...questions, $api.get('/Plan/query', {}, { header: { token: 'of wang' } })])
  expect(sent.map(({ address, headers }) => [address, headers!.token])).toEqual(
    expect.arrayContaining([
      ['/Plan/query', 'of wang'],
      ['/together', 'of li'],
    ]),
  )
  // Six questions are more than the four lines, so they make one request, and the seventh makes
  // the second.
  expect(sent).toHaveLength(2)
})

test('a line that carries nothing is given up, and asked for again with the signal', async () => {
  vi.useFakeTimers()
  // A line that never answers: the promise settles only when the request is aborted through its
  // signal.
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) =>
      new Promise((_, fail) => signal!.addEventListener('abort', () => fail(new Error('aborted')))),
  )
  const again = vi.fn()
  const stop = onSignal(again)
  let reason: unknown
  $api.payload('/logout', {}).catch(why => (reason = why))
  // The limit is a minute: after 59 seconds the request is still waiting, and the one second more
  // below ends it.
  await vi.advanceTimersByTimeAsync(59_000)
  expect(reason).toBe(undefined)
  await vi.advanceTimersByTimeAsync(1000)
  expect(reason).toEqual({ msg: '网络连接失败，请稍后重试' })
  // The lost request has left the signal marked as gone, so its return calls the listener, and
  // exactly once.
  dispatchEvent(new Event('online'))
  expect(again).toHaveBeenCalledOnce()
  stop()
  vi.useRealTimers()
})
