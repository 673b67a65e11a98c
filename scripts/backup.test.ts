/*
 * Runs the backup script against a live server that is being written to, then starts a second
 * server on the result and reads the data back. The round is done twice into the same folder,
 * first as a full copy and then as an update of an older backup. Afterwards it checks file
 * permissions and two targets that have to fail.
 */
import { cpSync, mkdirSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { kill, room, run } from '../server/testHelpers/running'
import { call, logIn } from './client'

/**
 * The mask drops the bits for the kind of file, which leaves entries such as `teams.db 600`.
 */
const modesOf = (folder: string) =>
  readdirSync(folder).map(name => `${name} ${(statSync(join(folder, name)).mode & 0o777).toString(8)}`)

test('a backup that is made while people write goes on as a server, and is brought up to date', async () => {
  const { server, address } = await run()
  const { token } = await logIn(address, 'A1001')
  let written = 0
  const write = () =>
    call(
      `${address}/User/modifySignature`,
      token,
      { id: 'user-A1001', signature: String(++written) },
      { method: 'PUT' },
    )

  const copy = join(room, 'copy')
  // From a server that did not mind who reads.
  mkdirSync(join(copy, 'files'), { recursive: true, mode: 0o755 })
  for (const state of ['new', 'newer']) {
    await write()
    // Only writes answered before the backup began must be in it. Those made meanwhile may be
    // missing, hence "at least" below.
    const before = written
    let isRunning = true
    const backup = run('scripts/backup.ts', {}, copy).finally(() => (isRunning = false))
    while (isRunning) await write()
    expect((await backup).said).toContain('已备份到')
    expect(readdirSync(join(copy, 'files'))).toEqual(readdirSync(join(room, 'data/files')))

    const DATA_DIR = join(room, state)
    // The server gets a copy of the backup, because it makes an `arriving` folder where it runs,
    // and the next round would then be refused.
    cpSync(copy, DATA_DIR, { recursive: true })
    const restored = await run('server/main.ts', { DATA_DIR })
    const { data } = await call<{ signature: string }>(`${restored.address}/User/findById?id=user-A1001`, token)
    expect(Number(data.signature)).toBeGreaterThanOrEqual(before)
    await kill(restored.server)
  }
  expect(modesOf(copy)).toEqual(['drive 700', 'files 700', 'teams.db 600'])
  expect(modesOf(join(room, 'data'))).not.toContain('teams.db 644')
  await kill(server)
  // The target is a file here, so no folder can be made of it.
  expect((await run('scripts/backup.ts', {}, join(copy, 'teams.db'))).said).toMatch(/^备份未完成/)
  expect((await run('scripts/backup.ts', {}, join(room, 'new'))).said).toContain('请指定另一个')
})
