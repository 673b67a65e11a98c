import { Type } from '@sinclair/typebox'
import type { FastifyInstance } from 'fastify'
import { MOST_TOGETHER, type Endpoint } from '../../contract/core/endpoint'
import { forMembers, type Identify } from './http'
import { reader } from './reading'

const readPaths = reader(Type.Array(Type.String(), { maxItems: MOST_TOGETHER }), false) as (body: unknown) => string[]

/** The paths of questions that can travel with others. What stands in the place of an id looks like one. */
export const readablePaths = (endpoints: Record<string, Endpoint>): RegExp => {
  const paths = Object.keys(endpoints).filter(
    name => name.startsWith('GET ') && !('acts' in endpoints[name]! || 'draws' in endpoints[name]!),
  )
  return new RegExp(`^(${paths.map(name => name.slice(4).replace(/:\w+/g, '[\\w-]+')).join('|')})$`)
}

const UNKNOWN = JSON.stringify({ code: 404, msg: '请求的地址不存在', data: null })

/**
 * Takes several questions at once, and answers each as if it had come alone. Nothing that changes something, no reports
 * and no files: such a one is refused, and the others are answered all the same.
 */
export function addTogether(server: FastifyInstance, identify: Identify, endpoints: Record<string, Endpoint>): void {
  const readable = readablePaths(endpoints)
  server.post('/together', forMembers(identify), async (request, reply) => {
    const paths = readPaths(request.body)
    const { 'accept-encoding': _, 'content-type': __, 'content-length': ___, ...headers } = request.headers
    const remoteAddress = request.socket.remoteAddress
    const answers = await Promise.all(
      paths.map(async url =>
        readable.test(url.split('?')[0]!)
          ? (await server.inject({ method: 'GET', url, headers, remoteAddress })).payload
          : UNKNOWN,
      ),
    )
    return reply.type('application/json').send(`{"code":0,"msg":"","data":[${answers.join()}]}`)
  })
}
