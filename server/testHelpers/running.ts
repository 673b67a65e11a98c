import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll } from 'vitest'

/** For tests of what happens to a server as a whole: room for data folders, and scripts in processes of their own. */
export const room = mkdtempSync(join(tmpdir(), 'running-'))
const running = new Set<ChildProcess>()

afterAll(async () => {
  await Promise.all([...running].map(kill))
  rmSync(room, { recursive: true })
})

/** Runs a script until it names its address, or has ended. */
export async function run(script = 'server/main.ts', env: Record<string, string> = {}, ...args: string[]) {
  const server = spawn(process.execPath, ['--import', 'tsx', script, ...args], {
    env: { ...process.env, DATA_DIR: join(room, 'data'), PORT: '0', ...env },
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
    server.once('close', () => {
      running.delete(server)
      resolve('')
    })
  })
  return { server, said, address }
}

/** As whoever runs it ends it: what had to be stored is in the database. */
export async function end(server: ChildProcess, signal: NodeJS.Signals = 'SIGTERM'): Promise<void> {
  server.kill(signal)
  await once(server, 'close')
}

/** As a power cut ends it. */
export const kill = (server: ChildProcess) => end(server, 'SIGKILL')
