import { Agent, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { afterAll, expect, test } from 'vitest'
import { testServer } from '../testing'

const { server, tokenOf } = await testServer()
await server.listen({ port: 0, host: '127.0.0.1' })
const { port } = server.server.address() as AddressInfo
const authorization = tokenOf('A1001')
/** One connection for all, as a phone keeps it. */
const agent = new Agent({ keepAlive: true, maxSockets: 1 })
afterAll(async () => {
  agent.destroy()
  await server.close()
})

async function upload(name: string, size: number, cut = 0) {
  const form = new FormData()
  form.append('file', new Blob([new Uint8Array(size)]), name)
  const sent = new Response(form)
  const type = sent.headers.get('content-type')!
  const body = Buffer.from(await sent.arrayBuffer())
  return new Promise((resolve, reject) => {
    request(
      { port, agent, method: 'POST', path: '/functionCommon/upload', headers: { authorization, 'content-type': type } },
      reply => resolve(json(reply)),
    )
      .on('error', reject)
      .end(body.subarray(0, body.length - cut))
  })
}

test('what cannot be stored is refused in words, and the next file gets through', async () => {
  for (const [name, size, cut, msg] of [
    ['现场.png', 21 << 20, 0, '文件不能超过20MB'],
    ['现场.png', 0, 0, '文件内容为空'],
    ['现场.png', 5000, 2000, '文件上传中断，请重新上传'],
    ['page.html', 10, 0, '不支持的文件类型'],
    ['photo', 10, 0, '不支持的文件类型'],
  ] as const) {
    expect(await upload(name, size, cut)).toMatchObject({ isSuccess: false, msg, data: { msg } })
    expect(await upload('../../现场.png', 10)).toMatchObject({
      isSuccess: true,
      data: { fileName: '现场.png', filePath: expect.stringMatching(/\/files\/\w+\.png$/) },
    })
  }
})
