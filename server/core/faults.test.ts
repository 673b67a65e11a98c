/*
 * Lets two endpoints of a real server fail, one while parsing what was sent and one in the
 * database, and compares what each prints through console.error.
 */
import { Type } from '@sinclair/typebox'
import { expect, test, vi } from 'vitest'
import { endpoint } from '../../contract/core/endpoint'
import { client } from './database'
import { addEndpoints, createServer } from './http'
import type { Me } from './session'

test('a fault is printed with its time, its endpoint and who met it, and without what he had sent', async () => {
  client.exec('CREATE TABLE note (words text PRIMARY KEY)')
  const note = endpoint(Type.Object({ words: Type.String() }), Type.Null())
  const server = createServer()
  addEndpoints(
    server,
    () => ({ id: 'user-1', jobNumber: 'A1001' }) as Me,
    { 'POST /note/read': note, 'POST /note/store': note },
    {
      'POST /note/read': ({ words }) => void JSON.parse(words),
      'POST /note/store'({ words }) {
        // The second insert of the same words violates the primary key.
        for (const value of [words, words]) client.prepare('INSERT INTO note VALUES (?)').run(value)
      },
    },
  )
  const printed = vi.spyOn(console, 'error').mockImplementation(() => {})
  for (const url of ['/note/read', '/note/store']) {
    // The second line looks like a line of a stack trace. It would be printed as one if the
    // message, which quotes it, were not cut out of the stack first.
    const payload = { words: 'secret\n    at secret' }
    const reply = await server.inject({ method: 'POST', url, payload, headers: { token: 'a' } })
    expect(reply.json()).toMatchObject({ code: 500 })
  }
  const [reading, storing] = printed.mock.calls.map(([words]) => String(words)) as [string, string]
  expect(reading).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d POST \/note\/read A1001 SyntaxError\n {4}at .*faults\.test/s)
  expect(storing).toContain('POST /note/store A1001 SqliteError SQLITE_CONSTRAINT_PRIMARYKEY UNIQUE constraint failed')
  expect(reading + storing).not.toContain('secret')
})
