/*
 * Checks `/together` against a server inside the test process. `ask` posts a list of paths as one
 * member and returns the parsed envelope, whose `data` holds one answer per path in the order
 * asked. The tests compare these with single requests, then cover what is kept out, and finally
 * compression.
 */
import { gunzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { SESSION_ENDED } from '../../contract/core/endpoint'
import { testServer } from '../testing'

const { server, tokenOf } = await testServer()
const headers = { token: tokenOf('A1001') }
const ask = async (paths: string[], who: object = headers) =>
  (await server.inject({ method: 'POST', url: '/together', headers: { ...who }, payload: paths })).json()

test('several questions get the answers that each would get alone', async () => {
  const paths = [
    '/getLoginUser',
    '/User/findById?id=nobody',
    '/monitoring/taskHistory/process-1',
    '/Banner/query',
    '/StationMessage/pageQuery?page=none',
  ]
  const alone = await Promise.all(paths.map(async url => (await server.inject({ url, headers })).json()))
  expect(await ask(paths)).toEqual({ code: 0, msg: '', data: alone })
  // Two different codes show that the sample mixes outcomes, so a failing question is also
  // compared with its lone answer.
  expect(new Set(alone.map(({ code }) => code)).size).toBe(2)
})

test('nothing else goes in such a request: no changes, no files, no strangers', async () => {
  const others = [
    '/sms/sendMessage?phone=13800000000',
    '/files/a.png',
    '/together',
    '/Device/exportPdf',
    '/monitoring/taskHistory/..',
    '/monitoring/taskHistory/../../LeaveDetail/cancel?id=1',
    'http://elsewhere.example/',
  ]
  // The permitted question goes first and must still be answered, while each of the others gets
  // 404 in its own place.
  const { data } = await ask(['/getLoginUser', ...others])
  expect(data.map(({ code }: { code: number }) => code)).toEqual([0, ...others.map(() => 404)])
  // Too long a list is refused as a whole, and no part of it is answered.
  expect(await ask(Array(21).fill('/getLoginUser'))).toMatchObject({ code: 1 })
  expect(await ask(['/Banner/query'], {})).toMatchObject({ msg: SESSION_ENDED })
})

test('long answers travel packed to whoever can unpack them', async () => {
  const url = '/User/query'
  const plain = await server.inject({ url, headers })
  const packed = await server.inject({ url, headers: { ...headers, 'accept-encoding': 'gzip, deflate' } })
  expect(packed.headers['content-encoding']).toBe('gzip')
  expect(packed.rawPayload.length).toBeLessThan(plain.rawPayload.length / 3)
  expect(gunzipSync(packed.rawPayload).toString()).toBe(plain.payload)
})
