import { existsSync } from 'node:fs'
import { join, resolve } from 'node:path'
import serveFiles from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { endpoints } from '../contract/endpoints'
import { transaction } from './core/database'
import { eachDay } from './core/eachDay'
import { printFault } from './core/faults'
import { addFiles } from './core/files'
import { addEndpoints, createServer } from './core/http'
import { migrate } from './core/migrations'
import { admitShells } from './core/origins'
import { count } from './core/paging'
import { addPolicy } from './core/pagePolicy'
import { addTogether } from './core/together'
import { fillDemo } from './demo'
import { daily, handlers, routes } from './features'
import { identify } from './features/account/sessions'
import { watchUnits } from './features/directory/service'
import { orgs } from './features/directory/tables'
import { ringReminders } from './features/messages/reminders'

/**
 * A new build names its code anew. Pictures change rarely, and a poor connection should not ask for each of them again.
 */
const lifetimeOf = (path: string) =>
  path.includes('/assets/')
    ? 'public, max-age=31536000, immutable'
    : path.includes('/static/')
      ? 'public, max-age=86400, stale-while-revalidate=2592000'
      : 'no-cache'

/** The whole server, ready to listen: database, endpoints, files and the built app. */
export async function start(appFolder = resolve('dist')): Promise<FastifyInstance> {
  migrate()
  watchUnits()
  transaction(() => {
    if (!count(orgs)) fillDemo()
  })

  const startDay = eachDay(daily)
  await startDay()

  const server = createServer()
  // Also when nobody asks for anything: what the day brings is there, and rings in the morning.
  const clock = setInterval(() => void startDay().then(ringReminders).catch(printFault), 60_000).unref()
  server.addHook('onClose', async () => clearInterval(clock))
  admitShells(server)
  server.addHook('preHandler', startDay)
  await addFiles(server, identify)
  addEndpoints(server, identify, endpoints, handlers)
  addTogether(server, identify, endpoints)
  routes.forEach(add => add(server))
  if (existsSync(appFolder)) {
    await server.register(serveFiles, {
      root: appFolder,
      prefix: '/',
      decorateReply: false,
      preCompressed: true,
      setHeaders(reply, path) {
        void reply.header('cache-control', lifetimeOf(path))
        if (path.includes('.html')) addPolicy(reply, join(appFolder, 'index.html'))
      },
    })
  }
  return server
}
