/*
 * Keeps a running server busy for five seconds, then yields the requests answered per second and
 * the memory it holds. Thirty-two loops share one counter and one pool of 32 connections, and each
 * loop sends its next request once the last is answered.
 */
import { readFileSync } from 'node:fs'
import { Agent, request } from 'node:http'
import type { Figures } from './measure'

const SECONDS = 5
const agent = new Agent({ keepAlive: true, maxSockets: 32 })

const ask = (url: string, token: string) =>
  new Promise<void>((resolve, reject) => {
    request(url, { agent, headers: { token } }, reply => {
      // Unless the body is read, 'end' does not come and the socket never goes back to the agent.
      reply.resume().once('end', resolve)
    })
      .once('error', reject)
      .end()
  })

/** What phones ask most, from many of them at once, with the server on one core. */
export async function* measureServer(address: string, token: string, pid: number): Figures {
  const paths = ['/getLoginUser', '/User/findById?id=user-A1001', '/DataDictType/findByDataDictTypeKey?key=check_level']
  const end = Date.now() + SECONDS * 1000
  let answered = 0
  await Promise.all(
    Array.from({ length: 32 }, async () => {
      while (Date.now() < end) await ask(address + paths[answered++ % paths.length], token)
    }),
  )
  // Linux gives VmRSS in kB: 204800 becomes 200 MB. It is read after the load, not before.
  const memory = Number(/VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))![1]) / 1024
  yield { name: 'Requests answered', value: answered / SECONDS, unit: 'a second', least: 1000 }
  yield { name: 'Memory of the server', value: memory, unit: 'MB', most: 300 }
}
