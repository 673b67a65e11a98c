/*
 * Sends real uploads to a listening server and checks both the replies and what remains in the
 * folders for arriving and stored files. They go over one connection at a time, so a request left
 * partly unread would hold up the next. The tests share the server, its folders and its settings,
 * which is why stored files are counted before and after, and changed limits are put back.
 */
import { Agent, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { setTimeout as pause } from 'node:timers/promises'
import fs, { existsSync, readdirSync, utimesSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, expect, test, vi } from 'vitest'
import { testServer } from '../testing'
import { dataFolder, settings } from './settings'
import { dropUploads } from './uploads'

const { server, call, tokenOf } = await testServer()
// Port 0 lets the system choose a free one, which is read back from the address.
await server.listen({ port: 0, host: '127.0.0.1' })
const { port } = server.server.address() as AddressInfo
/** One connection for all, as a phone keeps it. */
const agent = new Agent({ keepAlive: true, maxSockets: 1 })
afterAll(async () => {
  agent.destroy()
  await server.close()
})

interface Sent {
  url?: string
  /** How many bytes are missing. */
  cut?: number
  /**
   * The job number whose token is sent along.
   */
  who?: string
  /** What happens before the line breaks. */
  untilBroken?: () => Promise<unknown>
}

async function upload(
  name: string,
  size: number,
  { cut = 0, who = 'A1001', untilBroken, url = '/functionCommon/upload' }: Sent = {},
) {
  const form = new FormData()
  form.append('file', new Blob([new Uint8Array(size)]), name)
  // Response encodes the form, so that the boundary in the header is the one used in the body.
  const sent = new Response(form)
  const type = sent.headers.get('content-type')!
  const body = Buffer.from(await sent.arrayBuffer())
  return new Promise((resolve, reject) => {
    const headers = { authorization: tokenOf(who), 'content-type': type }
    const sent = request({ port, agent, method: 'POST', path: url, headers }, reply => resolve(json(reply))).on(
      'error',
      reject,
    )
    // With a cut but no untilBroken the request still ends properly; only the multipart body lacks
    // its closing boundary. With untilBroken the connection itself is destroyed, and the promise
    // rejects with that error.
    const part = body.subarray(0, body.length - cut)
    if (untilBroken) sent.write(part, () => untilBroken().then(() => sent.destroy(new Error('gone')), reject))
    else sent.end(part)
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
    expect(await upload(name, size, { cut })).toMatchObject({ isSuccess: false, msg, data: { msg } })
    // Sent after each refusal, to show that the connection is still usable. The path in the name
    // is dropped, and the stored name keeps only the ending.
    expect(await upload('../../现场.png', 10)).toMatchObject({
      isSuccess: true,
      data: { fileName: '现场.png', filePath: expect.stringMatching(/\/files\/\w+\.png$/) },
    })
  }
})

test('the older address for files answers in its own way', async () => {
  const url = '/file/pub/upload'
  // The ending is put in lower case before it is looked up and stored, so .PNG becomes .png in the
  // address.
  expect(await upload('现场.PNG', 10, { url })).toEqual({
    ...{ success: true, code: 0, msg: '' },
    obj: expect.stringMatching(/^http.*\/files\/\w+\.png$/),
  })
  expect(await upload('page.html', 10, { url })).toEqual({
    success: false,
    code: 1,
    msg: '不支持的文件类型',
    obj: null,
  })
})

const stored = () => readdirSync(join(dataFolder, 'files')).length
const arriving = () => readdirSync(join(dataFolder, 'arriving')).length

test('an upload that breaks off leaves nothing behind', async () => {
  const before = stored()
  // Breaks the line only once the file exists in the arriving folder; otherwise there might be
  // nothing to clean up.
  const untilBroken = async () => expect.poll(arriving).toBe(1)
  await expect(upload('现场.mp4', 5 << 20, { cut: 1 << 20, untilBroken })).rejects.toThrow('gone')
  // Polled, because the server removes the file some time after the sender has already failed.
  await expect.poll(arriving).toBe(0)
  expect(stored()).toBe(before)
})

test('files stay once their form has arrived, and go a month after it has not', async () => {
  const store = async () => {
    const { data } = (await upload('头像.png', 10, { who: 'A1005' })) as { data: { filePath: string } }
    return new URL(data.filePath).pathname
  }
  const [sent, unsent, refused] = [await store(), await store(), await store()]
  const change = (id: string, avatar: string) => call('A1005', 'PUT /User/modifyAvatar', { id, avatar })
  expect(await change('user-A1005', `http://phone.example${sent}`)).toMatchObject({ code: 0 })
  // A1005 may not change the avatar of another user, so this form is refused and its file does not
  // count as used.
  expect(await change('user-A1001', refused)).not.toMatchObject({ code: 0 })
  for (const [name, hours] of Object.entries({ 'left.mp4': 25, 'moving.mp4': 1 })) {
    const path = join(dataFolder, 'arriving', name)
    writeFileSync(path, '')
    // Sets the time of last change back by so many hours, given in seconds. The file of 25 hours
    // is dropped below, the one of a single hour stays.
    utimesSync(path, new Date(), Date.now() / 1000 - hours * 3600)
  }

  await dropUploads()
  expect(readdirSync(join(dataFolder, 'arriving'))).toEqual(['moving.mp4'])
  const left = () => [sent, unsent, refused].map(address => existsSync(join(dataFolder, address)))
  expect(left()).toEqual([true, true, true])
  const afterDays = async (days: number) => {
    // Only Date is faked, so that timers and file access go on as usual. Real time returns after
    // each call, so 29 and 31 days both count from now and do not add up.
    vi.useFakeTimers({ now: Date.now() + days * 86_400_000, toFake: ['Date'] })
    await dropUploads()
    vi.useRealTimers()
  }
  await afterDays(29)
  expect(left()).toEqual([true, true, true])
  await afterDays(31)
  expect(left()).toEqual([true, false, false])
})

test('everybody uploads so much in a day, and no file takes the last of the disk', async () => {
  // A copy, because the limits are changed in the shared object itself.
  const limits = { ...settings }
  settings.dailyUploads = 5
  const refused = { isSuccess: false, code: 507 }
  const often = { msg: '今天上传的文件过多，请明天再试', ...refused }
  expect(await upload('一.mp4', 3 << 20, { who: 'A1002' })).toMatchObject({ code: 0 })
  // 3 MB and 3 MB would exceed the 5 of a day. What the refused file had used is given back, so
  // the 1 MB after it still fits, and A1003 has a count of his own.
  expect(await upload('二.mp4', 3 << 20, { who: 'A1002' })).toMatchObject(often)
  expect(await upload('三.png', 1 << 20, { who: 'A1002' })).toMatchObject({ code: 0 })
  expect(await upload('二.mp4', 3 << 20, { who: 'A1003' })).toMatchObject({ code: 0 })
  // Not a whole day later: the file would count as left behind while it arrives.
  vi.useFakeTimers({ now: new Date().setHours(24, 0), toFake: ['Date'] })
  expect(await upload('二.mp4', 3 << 20, { who: 'A1002' })).toMatchObject({ code: 0 })
  vi.useRealTimers()

  // So much has to stay free that even 10 bytes are refused.
  settings.diskReserve = 1e9
  const full = { msg: '服务器存储空间不足，请联系管理员', code: 507 }
  const before = stored()
  const { open } = fs
  // Opens files 50 ms late, so that the refusal comes before the file has been created. Removing
  // it without waiting for that would leave it behind.
  const busyDisk = vi.spyOn(fs, 'open').mockImplementation((...sent) => void setTimeout(() => open(...sent), 50))
  expect(await upload('现场.png', 10, { who: 'A1004' })).toMatchObject(full)
  busyDisk.mockRestore()
  // Longer than the delay, so that a file created late would show up in the counts below.
  await pause(100)
  expect(await call('A1004', 'GET /Device/exportPdf')).toMatchObject(full)
  expect([stored(), arriving()]).toEqual([before, 0])
  Object.assign(settings, limits)
})
