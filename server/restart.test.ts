/*
 * Runs the server as a process of its own and checks what holds when it is killed, interrupted,
 * wrongly set up, started twice or left without a reader. A test starts it with run, talks to it
 * over HTTP at the address it gets back, and stops it with kill or end; where a start is refused,
 * the printed text in said is checked instead. Servers started without a DATA_DIR share one data
 * folder, so what one test leaves there is met by the next. The last test copies uploaded files
 * out of that folder and therefore has to run after an upload.
 */
import { once } from 'node:events'
import { cpSync, existsSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { request } from 'node:http'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import Database from 'libsql'
import { expect, test } from 'vitest'
import { call, logIn } from '../scripts/client'
import { end, kill, room, run } from './testHelpers/running'

const folder = join(room, 'data')

test('what was answered before a crash is not carried out again after it', async () => {
  const first = await run()
  const tokenOf = async (who: string) => (await logIn(first.address, who)).token
  // The tokens are fetched before the crash and used after it, so sessions have to outlive the
  // process too.
  const tokens = { A1001: await tokenOf('A1001'), A1002: await tokenOf('A1002') }
  const leave = { leaveTypeId: 'attendance-type-7', beginTime: '2030-03-01', endTime: '2030-03-02', fliePath: [] }
  const overtime = { beginTime: '2030-03-05 08:00', endTime: '2030-03-05 12:00', overtimeReason: '检修', fliePath: [] }

  /** Sends a form, always under the same name. Answers what was said, and how many applications that person has. */
  async function apply(address: string, who: keyof typeof tokens, path: string, form: object) {
    const { code, msg } = await call(address + path, tokens[who], form, { headers: { 'request-name': 'same' } })
    const { data } = await call<{ totalElements: number }>(`${address}/Apply/pageQuery`, tokens[who])
    return { code, msg, applications: data.totalElements }
  }

  const sent = await apply(first.address, 'A1001', '/LeaveDetail/addAudit', { ...leave, leaveReason: '复查' })
  expect(sent).toMatchObject({ code: 0, msg: '' })
  await kill(first.server)
  const { server, address } = await run()
  // Equality covers the count as well: a form carried out twice would answer with one application
  // more than sent.
  expect(await apply(address, 'A1001', '/LeaveDetail/addAudit', { ...leave, leaveReason: '复查' })).toEqual(sent)
  const changed = await apply(address, 'A1001', '/LeaveDetail/addAudit', { ...leave, leaveReason: '住院' })
  // A changed form under a used name still gets code 0 and the same count, but is told that the
  // first content stays.
  expect(changed).toEqual({ ...sent, msg: '之前提交的内容已保存，本次修改未生效' })

  // For something else, or from somebody else, the same name is another one.
  const other = await apply(address, 'A1001', '/OvertimeDetai/addAudit', overtime)
  // The message is empty again and the count is one higher, say 4 after 3, so this form was really
  // carried out.
  expect(other).toEqual({ ...sent, applications: sent.applications + 1 })
  const own = await apply(address, 'A1002', '/LeaveDetail/addAudit', { ...leave, leaveReason: '探亲' })
  expect(own).toMatchObject({ code: 0, msg: '' })
  await kill(server)
})

test('a server that ends leaves all in one file, which goes on elsewhere', async () => {
  const { server, address } = await run()
  const { token } = await logIn(address, 'A1001')
  await call(`${address}/User/modifySignature`, token, { id: 'user-A1001', signature: 'last' }, { method: 'PUT' })
  // Ctrl-C arrives twice: from the terminal, and by way of npm.
  server.kill('SIGINT')
  await end(server, 'SIGINT')
  // In WAL mode SQLite keeps teams.db-wal and teams.db-shm beside the database. Were they still
  // here, teams.db copied alone could lack the last signature.
  expect(readdirSync(folder).filter(name => name.startsWith('teams.db'))).toEqual(['teams.db'])

  const DATA_DIR = join(room, 'moved')
  cpSync(join(folder, 'teams.db'), join(DATA_DIR, 'teams.db'))
  const moved = await run('server/main.ts', { DATA_DIR })
  const { data } = await call<{ signature: string }>(`${moved.address}/User/findById?id=user-A1001`, token)
  expect(data.signature).toBe('last')
  await kill(moved.server)
})

test('settings that cannot be meant are refused in words, before anything is opened', async () => {
  const DATA_DIR = join(room, 'unopened')
  const wrong = { PORT: 'abc', TIME_ZONE: 'Asia/Shangai', TRUSTED_PROXY: '127.0.0.1, proxy' }
  expect((await run('server/main.ts', { DATA_DIR, HOST: '203.0.113.9' })).said).toMatch(/^HOST=203.0.113.9 无效/)
  const { said } = await run('server/main.ts', { DATA_DIR, ...wrong })
  // The pattern takes the first word of each printed line, so the three complaints have to come on
  // lines of their own and in the order of wrong.
  expect(said.match(/^\w+/gm)).toEqual(Object.keys(wrong))
  expect(existsSync(DATA_DIR)).toBe(false)
})

test('a second server started by mistake says so, and an upload goes on', async () => {
  const { server, address } = await run()
  const form = new FormData()
  form.append('file', new Blob([new Uint8Array(100_000)]), '现场.png')
  // Response encodes the form as multipart and chooses the boundary, so the content type has to be
  // read from the same object as the bytes.
  const sent = new Response(form)
  const { token } = await logIn(address, 'A1001')
  const headers = { token, 'content-type': sent.headers.get('content-type')! }
  const body = Buffer.from(await sent.arrayBuffer())
  const upload = request(`${address}/functionCommon/upload`, { method: 'POST', headers })
  upload.write(body.subarray(0, 50_000))
  // Waits until the arriving file is there, so that the upload is under way before the second
  // server starts.
  await expect.poll(() => readdirSync(join(folder, 'arriving'))).toHaveLength(1)

  const second = { PORT: new URL(address).port, DATA_DIR: join(room, 'second') }
  for (const script of ['server/main.ts', 'scripts/start.js'])
    expect((await run(script, second)).said).toMatch(/^端口\d+已被占用/)
  expect(existsSync(second.DATA_DIR)).toBe(false)
  upload.end(body.subarray(50_000))
  const [reply] = await once(upload, 'response')
  const { data } = (await json(reply)) as { data: { filePath: string } }
  expect(statSync(join(folder, new URL(data.filePath).pathname)).size).toBe(100_000)
  await kill(server)
})

test('a server goes on when nobody is there any more to read what it prints', async () => {
  const { server, address } = await run()
  const { token } = await logIn(address, 'A1001')
  const database = new Database(join(folder, 'teams.db'))
  const ask = async () => (await call(`${address}/Banner/query`, token)).code
  // With the reading ends closed, what the server prints can no longer be delivered. This comes
  // before the table is renamed, which gives the server a fault to report.
  for (const stream of [server.stdout, server.stderr]) stream.destroy()
  database.exec('ALTER TABLE banner RENAME TO lost')
  expect(await ask()).not.toBe(0)
  database.exec('ALTER TABLE lost RENAME TO banner')
  database.close()
  expect(await ask()).toBe(0)
  await kill(server)
})

test('uploads without their database, a damaged one and a folder that cannot be written start nothing', async () => {
  const lost = join(room, 'lost')
  cpSync(join(folder, 'files'), join(lost, 'files'), { recursive: true })
  const start = async (DATA_DIR: string) => (await run('server/main.ts', { DATA_DIR })).said
  expect(await start(lost)).toMatch(/^数据文件夹中有上传的文件，却没有数据库/)
  // A refused start must not leave a new database behind, or the next start would no longer notice
  // that the old one is lost.
  expect(readdirSync(lost)).toEqual(['files'])
  writeFileSync(join(lost, 'teams.db'), 'half a page')
  expect(await start(lost)).toMatch(/^数据库已损坏/)
  // Here DATA_DIR names a plain file, in which no folder can be made.
  expect(await start(join(lost, 'teams.db'))).toMatch(/^数据文件夹无法写入/)
})
