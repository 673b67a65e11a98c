import { spawn, type ChildProcess } from 'node:child_process'
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import type { Envelope } from '../contract/core/endpoint'

const folder = mkdtempSync(join(tmpdir(), 'restart-'))
const running = new Set<ChildProcess>()

/** A server of its own, as `npm start` runs it, over the same folder. Answers its address, or its last words. */
async function run(env = {}): Promise<{ server: ChildProcess; said: string; address: string }> {
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, DATA_DIR: folder, PORT: '0', ...env },
  })
  running.add(server)
  let said = ''
  const address = await new Promise<string>(resolve => {
    for (const stream of [server.stdout, server.stderr])
      stream.on('data', text => {
        said += text
        const [address] = /http:\S+/.exec(said) ?? []
        if (address) resolve(address)
      })
    server.once('close', () => resolve(''))
  })
  return { server, said, address }
}

async function kill(server: ChildProcess): Promise<void> {
  server.kill('SIGKILL')
  await once(server, 'close')
  running.delete(server)
}

afterAll(async () => {
  await Promise.all([...running].filter(({ exitCode }) => exitCode === null).map(kill))
  rmSync(folder, { recursive: true })
})

async function ask<T>(url: string, token: string, body?: object, name?: string): Promise<Envelope<T>> {
  const headers = { token, 'content-type': 'application/json', ...(name && { 'request-name': name }) }
  const reply = await fetch(url, { headers, ...(body && { method: 'POST', body: JSON.stringify(body) }) })
  return (await reply.json()) as Envelope<T>
}

const logIn = async (address: string, username: string) => {
  const password = createHash('md5').update('Demo1234').digest('hex')
  return (await ask<{ access_token: string }>(`${address}/login`, '', { username, password })).data.access_token
}

test('what was answered before a crash is not carried out again after it', async () => {
  const first = await run()
  const tokens = { A1001: await logIn(first.address, 'A1001'), A1002: await logIn(first.address, 'A1002') }
  const leave = { leaveTypeId: 'attendance-type-7', beginTime: '2030-03-01', endTime: '2030-03-02', fliePath: [] }
  const overtime = { beginTime: '2030-03-05 08:00', endTime: '2030-03-05 12:00', overtimeReason: '检修', fliePath: [] }

  /** Sends a form, always under the same name. Answers what was said, and how many applications that person has. */
  async function apply(address: string, who: keyof typeof tokens, path: string, form: object) {
    const { code, msg } = await ask(address + path, tokens[who], form, 'same')
    const { data } = await ask<{ totalElements: number }>(`${address}/Apply/pageQuery`, tokens[who])
    return { code, msg, applications: data.totalElements }
  }

  const sent = await apply(first.address, 'A1001', '/LeaveDetail/addAudit', { ...leave, leaveReason: '复查' })
  expect(sent).toMatchObject({ code: 0, msg: '' })
  await kill(first.server)
  const { server, address } = await run()
  expect(await apply(address, 'A1001', '/LeaveDetail/addAudit', { ...leave, leaveReason: '复查' })).toEqual(sent)
  const changed = await apply(address, 'A1001', '/LeaveDetail/addAudit', { ...leave, leaveReason: '住院' })
  expect(changed).toEqual({ ...sent, msg: '之前提交的内容已保存，本次修改未生效' })

  // For something else, or from somebody else, the same name is another one.
  const other = await apply(address, 'A1001', '/OvertimeDetai/addAudit', overtime)
  expect(other).toEqual({ ...sent, applications: sent.applications + 1 })
  const own = await apply(address, 'A1002', '/LeaveDetail/addAudit', { ...leave, leaveReason: '复查' })
  expect(own).toMatchObject({ code: 0, msg: '' })
  await kill(server)
})
