/*
 * Sends requests with chosen remote addresses and forwarding headers to a small server whose
 * handler answers the address it was given.
 */
import { expect, test } from 'vitest'
import { openEndpoint } from '../../contract/core/endpoint'
import { Text, Type } from '../../contract/core/schema'
import { addEndpoints, createServer } from './http'
import { settings } from './settings'

// The header counts only if the remote address matches the proxy setting, and then its last entry
// is taken. Of the newer addresses the first four groups stay, so ::1 becomes 0:0:0:0.
test.each([
  ['', '10.0.0.1', '1.2.3.4', '10.0.0.1'],
  ['', '::ffff:10.0.0.1', '', '10.0.0.1'],
  ['10.0.0.1', '10.0.0.1', '6.6.6.6, 1.2.3.4', '1.2.3.4'],
  ['10.0.0.1', '5.6.7.8', '1.2.3.4', '5.6.7.8'],
  ['10.0.0.0/8, 127.0.0.1', '::ffff:127.0.0.1', '2001:db8:1::7:8', '2001:db8:1:0'],
  ['', '2001:db8:1:2:3:4:5:6', '', '2001:db8:1:2'],
  ['', '::1', '', '0:0:0:0'],
])('with the proxy "%s" a request from %s for "%s" comes from %s', async (proxy, remoteAddress, forwarded, line) => {
  settings.trustedProxy = proxy
  const server = createServer()
  addEndpoints(
    server,
    () => undefined,
    { 'GET /line': openEndpoint(Type.Object({}), Text) },
    { 'GET /line': (_, { address }) => address },
  )
  const reply = await server.inject({ url: '/line', remoteAddress, headers: { 'x-forwarded-for': forwarded } })
  expect(reply.json().data).toBe(line)
})
