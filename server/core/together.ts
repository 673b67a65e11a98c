import { Type } from '@sinclair/typebox'
import type { FastifyInstance } from 'fastify'
import { MOST_TOGETHER, type Endpoint } from '../../contract/core/endpoint'
import { forMembers, type Identify } from './http'
import { reader } from './reading'
import { Refusal } from './refusal'

const readPaths = reader(Type.Array(Type.String(), { maxItems: MOST_TOGETHER }), false) as (body: unknown) => string[]

/**
 * Takes several questions at once, and answers each as if it had come alone. Nothing that changes something, no reports
 * and no files.
 */
export function addTogether(server: FastifyInstance, identify: Identify, endpoints: Record<string, Endpoint>): void {
  const readable = new Set(
    Object.keys(endpoints).filter(
      name => name.startsWith('GET ') && !('acts' in endpoints[name]! || 'draws' in endpoints[name]!),
    ),
  )
  server.post('/together', forMembers(identify), async (request, reply) => {
    const paths = readPaths(request.body)
    if (!paths.every(path => readable.has(`GET ${path.split('?')[0]}`))) throw new Refusal('请求的地址不存在', 404)
    const { 'accept-encoding': _, 'content-type': __, 'content-length': ___, ...headers } = request.headers
    const remoteAddress = request.socket.remoteAddress
    const answers = await Promise.all(paths.map(url => server.inject({ method: 'GET', url, headers, remoteAddress })))
    return reply
      .type('application/json')
      .send(`{"code":0,"msg":"","data":[${answers.map(answer => answer.payload).join()}]}`)
  })
}
