/*
 * Builds the HTTP server and turns declared endpoints into routes that answer in one envelope of
 * code, msg and data. A request passes the session check, then the reading of its input, then the
 * handler inside a transaction; whatever is thrown on the way ends in explain. Failures travel
 * with HTTP status 200 and their code in the envelope, except for unknown addresses, which get a
 * real 404. On the way out, paths of stored files receive a host before the answer is compressed.
 */
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import type { TSchema } from '@sinclair/typebox'
import { SESSION_ENDED, type Endpoint } from '../../contract/core/endpoint'
import { lineOf } from './addresses'
import { compressed } from './compressed'
import { transaction } from './database'
import { followRequests, noteSender, printFault } from './faults'
import { fewAtATime } from './fewAtATime'
import { reader } from './reading'
import { Refusal } from './refusal'
import { answerOnce } from './repeats'
import { countRecord, isFull, noRoom } from './room'
import type { Handlers, Me, Visitor } from './session'
import { dataFolder, settings } from './settings'
import { keepUploads } from './uploads'

export type Identify = (token: string) => Me | undefined
/**
 * Open endpoints are called with input and visitor, the others with input, member and visitor.
 */
type AnyHandler = (input: unknown, ...who: unknown[]) => unknown

/**
 * Serializing by this schema drops fields that an endpoint does not declare.
 */
const envelope = (data: TSchema) => ({
  type: 'object',
  properties: { code: { type: 'integer' }, msg: { type: 'string' }, data },
})

/** What went wrong, as the envelope tells it. Only faults of the server itself are printed. */
function explain(error: Error & { statusCode?: number }): { code: number; msg: string; data?: object } {
  if (error instanceof Refusal) return { code: error.code, msg: error.message, data: error.data }
  if (error.statusCode && error.statusCode < 500)
    return { code: error.statusCode, msg: error.statusCode === 413 ? '提交的内容过大' : '请求格式不正确' }
  // This has to come before the general answer, or a full disk would be reported as code 500.
  if (isFull(error)) {
    printFault(`磁盘已满，无法保存：${dataFolder}`)
    return explain(noRoom())
  }
  printFault(error)
  return { code: 500, msg: '系统繁忙，请稍后再试' }
}

/** What strangers may send. Reading it keeps everybody waiting, so nobody sends much who has not logged in. */
const SMALL = 16 << 10
/**
 * 16,384 bytes for strangers and 4,194,304 for members.
 */
const LARGE = 4 << 20

/** A connection on which nothing has moved for so long ends. Uploads move, however slowly. */
const SILENCE = 120_000

export function createServer(): FastifyInstance {
  const server = fastify({
    bodyLimit: SMALL,
    connectionTimeout: SILENCE,
    trustProxy: settings.trustedProxy,
    routerOptions: { maxParamLength: 200 },
    forceCloseConnections: true,
    // Addresses that cannot be read reach no other handler.
    frameworkErrors: (error, _request, reply: FastifyReply) => void reply.send(explain(error)),
  })
  followRequests(server)
  // All values arrive as text, and of a name that is repeated the last value stays: a=1&a=2 gives
  // a = "2".
  server.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(body as string))),
  )

  // With status 200 the route's own response schema would apply and cut the data of a refusal to
  // the declared fields, so plain JSON.stringify takes its place.
  server.setErrorHandler((error: Error, _request, reply) => {
    void reply.status(200).serializer(JSON.stringify)
    return explain(error)
  })

  server.setNotFoundHandler((request, reply) => {
    // Documents open in a window of their own, where people read the answer.
    const isRead = request.headers.accept?.includes('text/html')
    return reply.status(404).send(isRead ? '文件不存在' : { code: 404, msg: '请求的地址不存在' })
  })

  // Stored files travel without a host; phones get the address under which they reach this server.
  server.addHook('onSend', async (request, _reply, payload) =>
    typeof payload === 'string' && payload.includes('"/files/')
      ? payload.replaceAll('"/files/', `"${origin(request)}/files/`)
      : payload,
  )
  // Must stay behind the hook above, which finds paths only in a payload that is still text.
  server.addHook('onSend', compressed)

  return server
}

/**
 * The public URL is put directly before /files/, so it has to be written without a closing slash.
 */
const origin = (request: FastifyRequest) => settings.publicUrl ?? `${request.protocol}://${request.host}`

/** Asks for the session before anything that is sent is read. */
export const forMembers = (identify: Identify) => ({
  bodyLimit: LARGE,
  onRequest: async (request: FastifyRequest) => void signedIn(request, identify),
})

/**
 * Runs twice for a member's request: in onRequest, before the body is read, and again in the
 * handler, which needs the member. A session that ends in between is refused there.
 */
export function signedIn(request: FastifyRequest, identify: Identify): Me {
  const token = tokenOf(request)
  const me = (token && identify(token)) || ended()
  noteSender(request, me)
  return me
}

/**
 * The header is taken whole, without removing a scheme such as Bearer. An empty token header still
 * wins over authorization.
 */
const tokenOf = ({ headers }: FastifyRequest) => String(headers.token ?? headers.authorization ?? '')

const ended = (): never => {
  throw new Refusal(SESSION_ENDED, 401)
}

export function addEndpoints<Endpoints extends Record<string, Endpoint>>(
  server: FastifyInstance,
  identify: Identify,
  endpoints: Endpoints,
  handlers: Handlers<Endpoints>,
): void {
  for (const [name, endpoint] of Object.entries(endpoints)) {
    const [method, url] = name.split(' ') as ['GET' | 'POST' | 'PUT' | 'DELETE', string]
    const read = reader(endpoint.in, method === 'GET')
    const handler = handlers[name] as AnyHandler
    // A GET that is declared to act is treated like a change.
    const changes = method !== 'GET' || endpoint.acts
    // For strangers no answers are kept: there is no end of them.
    const isKept = changes && !endpoint.open && !endpoint.fresh
    server.route({
      method,
      url,
      schema: { response: { 200: envelope(endpoint.out) } },
      ...(!endpoint.open && forMembers(identify)),
      async handler(request: FastifyRequest, reply: FastifyReply) {
        void reply.header('cache-control', 'no-store')
        const who = endpoint.open ? [] : [signedIn(request, identify)]
        const { params, query, body } = request as { params: object; query: object; body: unknown }
        // A list is taken as it is, since spreading it would turn its rows into keys 0, 1, 2.
        // Otherwise the body wins over the path, and the path over the query.
        const input = read(Array.isArray(body) ? body : { ...query, ...params, ...(body as object) })
        let told = ''
        const visitor: Visitor = {
          address: lineOf(request.ip),
          token: tokenOf(request),
          // A later note replaces an earlier one.
          addNote: message => void (told = message),
        }
        const work = () => {
          // Belongs to the work, so that it runs in the same transaction as the handler.
          if (changes) keepUploads(input)
          return handler(input, ...who, visitor)
        }
        const carryOut = endpoint.draws ? () => fewAtATime(who[0]!.id, work) : work
        // Counted before the work and outside its transaction, so a refusal by the handler does
        // not undo it.
        if (isKept) countRecord(who[0]!.id, Buffer.byteLength(JSON.stringify(input)))
        const sentAs = isKept && request.headers['request-name']
        // The key joins member, endpoint and request name, so equal names from two members do not
        // meet. As JSON its parts cannot run into each other.
        const { data, msg } = sentAs
          ? await answerOnce(
              JSON.stringify([who[0]!.id, name, sentAs]),
              input,
              carryOut,
              endpoint.replaces?.(input as never),
            )
          : { data: await transaction(carryOut), msg: '' }
        // The note is filled in while the work runs, so it may be read only after the await above.
        return { code: 0, msg: msg || told, data: data ?? null }
      },
    })
  }
}
