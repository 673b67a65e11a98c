import { AsyncLocalStorage } from 'node:async_hooks'
import type { FastifyInstance, FastifyRequest, onRequestHookHandler, preValidationHookHandler } from 'fastify'
import { now } from './dates'
import type { Me } from './session'

/** The request that is being answered, and who sent it. */
const answering = new AsyncLocalStorage<FastifyRequest>()
const senders = new WeakMap<FastifyRequest, Me>()
export const noteSender = (request: FastifyRequest, me: Me) => void senders.set(request, me)

/** What is printed in between tells of the request that it belongs to. Reading what was sent loses the thread. */
export function followRequests(server: FastifyInstance): void {
  const follow: onRequestHookHandler & preValidationHookHandler = (request, _reply, done) =>
    answering.run(request, done)
  server.addHook('onRequest', follow)
  server.addHook('preValidation', follow)
}

/** Where an error comes from. Its words may repeat what was sent; only those of the database never do. */
function origin(error: unknown): string {
  if (!(error instanceof Error)) return typeof error
  if (error.cause instanceof Error) return origin(error.cause)
  const { name, message, stack = '', code = '' } = error as Error & { code?: string }
  const places = stack.replace(message, '').match(/^ {4}at .+$/gm) ?? []
  return [`${name} ${code} ${code.startsWith('SQLITE_') ? message : ''}`.trim(), ...places].join('\n')
}

/** Tells whoever runs the server what went wrong: an error, or words for it. */
export function printFault(fault: unknown): void {
  const request = answering.getStore()
  const about = request && [request.method, request.routeOptions.url, senders.get(request)?.jobNumber]
  console.error([now(), ...(about ?? []), typeof fault === 'string' ? fault : origin(fault)].filter(Boolean).join(' '))
}
