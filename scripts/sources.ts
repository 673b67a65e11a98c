import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { createLogger, createServer, type ViteDevServer } from 'vite'

const customLogger = createLogger()
const { warn } = customLogger
// The app takes its pictures into its code and serves them as well: that is meant.
customLogger.warn = (message, options) => {
  if (!message.includes('Assets in public directory')) warn(message, options)
}

const app = join(import.meta.dirname, '../app')

/** The pages themselves, a file of theirs, or what the build tool adds to them. Everything else is for the server. */
const isOfApp = (path: string) =>
  /^\/($|@|node_modules\/)/.test(path) || [app, join(app, 'public')].some(folder => existsSync(join(folder, path)))

/** Serves the app from its sources, with live reload, in front of the server at another address. */
export async function serveSources(server: string, port: number): Promise<ViteDevServer> {
  const bypass = ({ url = '/' }: { url?: string }) => (isOfApp(url.replace(/\?.*/, '')) ? url : undefined)
  const proxy = { '/': { target: server, bypass } }
  return (await createServer({ customLogger, server: { host: '127.0.0.1', port, proxy } })).listen()
}
