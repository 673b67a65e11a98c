import { checkSettings } from './core/checkSettings'
import { printFault } from './core/faults'
import { whyNot } from './core/obstacles'
import { isOpenToPhones } from './core/origins'
import { outbox } from './core/outbox'
import { ownerOnly } from './core/ownerOnly'
import { answerOnPort, takePort } from './core/port.js'
import { dataFolder, settings } from './core/settings'

// Whoever reads what is printed may be gone. The server goes on without him.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => undefined)

async function listen() {
  checkSettings()
  await takePort()
  ownerOnly(dataFolder)
  // The database opens with the first import that needs it.
  const { start } = await import('./start')
  const server = await start()
  return { server, address: await answerOnPort(server) }
}

const { server, address } = await listen().catch(error => {
  console.error(whyNot(error))
  process.exit(1)
})

const { faultsOfRows } = await import('./enteredRows')
const { findUser } = await import('./features/directory/service')
const demo = `  A1001  组员
  C1001  班组长
  B1001  区队

  密码 ${settings.demoPassword}

`
console.log(`
Korvane班组  ${settings.publicUrl ?? address}

${findUser('user-A1001') ? demo : ''}  短信验证码  ${outbox('sms')}
  推送消息    ${outbox('push')}
`)

const wrong = faultsOfRows()
if (wrong.length)
  console.log(`  数据库中有${wrong.length}处录入问题，请停止服务器后更正：\n    ${wrong.join('\n    ')}\n`)

if (!isOpenToPhones()) console.log('  手机应用打不开文件：请用 PUBLIC_URL 指定 https 地址\n')

let isEnding = false
/** Once, however often it is asked for: Ctrl-C reaches the server by itself, and again by way of npm. */
function end(code: number): void {
  if (!isEnding) void server.close().finally(() => process.exit(code))
  isEnding = true
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => end(0))
process.on('uncaughtException', error => {
  printFault(error)
  end(1)
})
