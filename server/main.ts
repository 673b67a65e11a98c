import { settings } from './core/settings'
import { start } from './start'

const server = await start()
const address = await server.listen({ port: settings.port, host: settings.host })

console.log(`
Korvane班组  ${address}

  A1001  组员
  C1001  班组长
  B1001  区队

  密码 ${settings.demoPassword}，短信验证码见数据目录下的 sms.log
`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void server.close().then(() => process.exit(0)))
}
