import { outbox } from './core/outbox'
import { settings } from './core/settings'
import { start } from './start'

const server = await start()
const address = await server
  .listen({ port: settings.port, host: settings.host })
  .catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') throw error
    console.error(`端口${settings.port}已被占用，请用 PORT 指定另一个，例如：PORT=${settings.port + 1} npm start`)
    process.exit(1)
  })

console.log(`
Korvane班组  ${address}

  A1001  组员
  C1001  班组长
  B1001  区队

  密码 ${settings.demoPassword}

  短信验证码  ${outbox('sms')}
  推送消息    ${outbox('push')}
`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void server.close().then(() => process.exit(0)))
}
