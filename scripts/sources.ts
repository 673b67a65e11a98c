import { createLogger, createServer, type ViteDevServer } from 'vite'
import { endpoints } from '../contract/endpoints'

/** The first folder of every address that the server answers. Everything else is a file of the app. */
const ofServer = new Set([
  ...Object.keys(endpoints).map(name => /\/\w+/.exec(name)![0]),
  ...['/together', '/functionCommon', '/file', '/files', '/filetransfer'],
])

const customLogger = createLogger()
const { warn } = customLogger
// The app takes its pictures into its code and serves them as well: that is meant.
customLogger.warn = (message, options) => {
  if (!message.includes('Assets in public directory')) warn(message, options)
}

/** Serves the app from its sources, with live reload, in front of the server at another address. */
export async function serveSources(server: string, port: number): Promise<ViteDevServer> {
  const proxy = { [`^(${[...ofServer].join('|')})(/|\\?|$)`]: server }
  return (await createServer({ customLogger, server: { host: '127.0.0.1', port, proxy } })).listen()
}
