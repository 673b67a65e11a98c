import type { FastifyInstance } from 'fastify'
import { settings } from './settings'

/** Under which the packaged app runs on Android and on iOS: it carries its own pages. */
export const SHELLS = ['https://localhost', 'capacitor://localhost']

/** Files get the address of this server, and phones open none that does not begin with https. */
export const isOpenToPhones = () =>
  settings.publicUrl ? settings.publicUrl.startsWith('https://') : !!settings.trustedProxy

/** Lets the packaged app ask this server. Pages of other origins stay shut out. */
export function admitShells(server: FastifyInstance): void {
  server.addHook('onRequest', async ({ method, headers, url }, reply) => {
    // The same picture may be kept by the phone from a request that named no origin. The app's own files must not
    // differ by it: they are brought ahead without an origin, and run with one.
    if (url.startsWith('/file')) void reply.header('vary', 'Origin')
    if (!SHELLS.includes(headers.origin ?? '')) return
    void reply.header('access-control-allow-origin', headers.origin)
    if (method !== 'OPTIONS' || !headers['access-control-request-method']) return
    return reply
      .headers({
        'access-control-allow-methods': 'GET, POST, PUT, DELETE',
        'access-control-allow-headers': headers['access-control-request-headers'] ?? '',
        'access-control-max-age': 86_400,
      })
      .status(204)
      .send()
  })
}
