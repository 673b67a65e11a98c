/*
 * Holds one rule for each checked setting and throws a single Obstacle that lists all values
 * breaking theirs.
 */
import { isIP } from 'node:net'
import { Obstacle } from './obstacles'

/**
 * Text such as 2GB becomes NaN, which is not at least 0 and so is refused.
 */
const isAmount = (text: string) => Number(text) >= 0

function isTimeZone(name: string): boolean {
  try {
    // The constructor throws for an unknown zone. The letter at the start keeps out offsets such
    // as +08:00, which some runtimes accept.
    return !!new Intl.DateTimeFormat('en', { timeZone: name }) && /^[A-Z]/i.test(name)
  } catch {
    return false
  }
}

/** An address, or a range such as 10.0.0.0/8. */
function isLine(text: string): boolean {
  const [address = '', range = '0', ...more] = text.trim().split('/')
  const version = isIP(address)
  return version > 0 && /^\d+$/.test(range) && Number(range) <= (version === 4 ? 32 : 128) && !more.length
}

const rules: [name: string, isRight: (value: string) => boolean, wanted: string][] = [
  ['PORT', text => /^\d+$/.test(text) && Number(text) < 65536, '应为端口号，例如 8080'],
  [
    'PUBLIC_URL',
    text => /^https?:\/\/[^/\s]/i.test(text) && URL.canParse(text),
    '应以 http:// 或 https:// 开头，例如 https://teams.example.com',
  ],
  ['DAILY_UPLOADS', isAmount, '应为数字，单位为MB'],
  ['DISK_RESERVE', isAmount, '应为数字，单位为MB'],
  ['TIME_ZONE', isTimeZone, '应为时区名称，例如 Asia/Shanghai'],
  [
    'TRUSTED_PROXY',
    text => text.split(',').every(isLine),
    '应为代理服务器的IP地址或网段，例如 127.0.0.1，多个以逗号分隔',
  ],
]

/** A setting that cannot be meant is told at the start: it would make another one hold, and nobody would notice. */
export function checkSettings(env = process.env): void {
  // Unset and empty settings are skipped, so no rule has to deal with them.
  const wrong = rules.flatMap(([name, isRight, wanted]) =>
    env[name] && !isRight(env[name]) ? [`${name}=${env[name]} 无效：${wanted}。`] : [],
  )
  if (wrong.length) throw new Obstacle(wrong.join('\n'))
}
