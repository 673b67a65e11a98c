import { createServer } from 'node:net'

// Plain JavaScript: it runs before anything is installed or built.
const port = process.env.PORT || '8080'
/** This machine only, unless set. */
const host = (process.env.HOST || '127.0.0.1').replace(/^localhost$/, '127.0.0.1')

const words = {
  EADDRINUSE: `端口${port}已被占用，请用 PORT 指定另一个，例如：PORT=${Number(port) + 1} npm start`,
  EACCES: `没有权限使用端口${port}，请用 PORT 指定1024以上的端口，例如 8080`,
  ERR_SOCKET_BAD_PORT: `PORT=${port} 无效：应为端口号，例如 8080。`,
}

/** Who asked before there was anybody to answer. @type {import('node:net').Socket[]} */
const early = []
const holder = createServer({ pauseOnConnect: true }, socket => early.push(socket))
/** @type {Promise<void> | undefined} */
let held

/**
 * Takes the port, or ends with the reason: whoever has it may be an older server, whose files and database stay as they
 * are. Who asks meanwhile waits.
 */
export const takePort = () =>
  (held ??= new Promise((resolve, reject) => {
    holder.once('error', reject).listen(port, host, () => resolve())
  }).catch(error => {
    console.error(
      words[error.code] ?? `HOST=${host} 无效：应为本机的地址，例如 127.0.0.1 或 0.0.0.0。\n${error.message}`,
    )
    process.exit(1)
  }))

/** Lets a server answer on the port that was taken. @param {import('fastify').FastifyInstance} server */
export async function answerOnPort(server) {
  // One server may listen on what another one holds.
  const address = await server.listen(Object.assign(holder, { host }))
  for (const socket of early.splice(0)) {
    server.server.emit('connection', socket)
    socket.resume()
  }
  return address
}
