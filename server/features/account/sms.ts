import { randomInt } from 'node:crypto'
import { PHONE } from '../../../contract/account/rules'
import { attempts } from '../../core/attempts'
import { expiring } from '../../core/expiring'
import { writeOut } from '../../core/outbox'
import { refuse } from '../../core/refusal'

/** A code is good for what it was asked for, and for nothing else. */
type Purpose = 'access' | 'password' | 'phone'

const MINUTE = 60_000
const DAY = 24 * 60
const MOST_TRIES = 5

interface Sent {
  code: string
  time: number
  /** From where it was asked for. */
  address: string
  /** From there and from elsewhere: strangers use up their own. */
  tries: { own: number; others: number }
  wasWanted: () => void
}

/** In memory: a refusal undoes what a request wrote to the database, but a wrong try has to count. */
const codes = expiring<Sent>(5 * MINUTE)
const keyOf = (phone: string, purpose: Purpose) => `${purpose}:${phone}`

// Codes that are entered rightly do not count: a whole mine may log in from one address.
const asked = attempts(DAY, '获取验证码次数过多，请明天再试')
const guessed = attempts(DAY, '验证码错误次数过多，请明天再试')

export function sendCode(phone: string, purpose: Purpose, address: string): void {
  if (!PHONE.test(phone)) refuse('请输入正确的手机号')
  const last = codes.get(keyOf(phone, purpose))
  if (last && Date.now() - last.time < MINUTE) refuse('验证码发送过于频繁，请稍后再试')
  const wasWanted = asked.begin({ [`${phone} ${address}`]: 10, [phone]: 30, [address]: 500 })
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  codes.set(keyOf(phone, purpose), { code, time: Date.now(), address, tries: { own: 0, others: 0 }, wasWanted })
  writeOut('sms', phone, `验证码${code}，5分钟内有效`)
}

/** Passes once, with the right code. */
export function useCode(phone: string, purpose: Purpose, code: string, address: string): void {
  const sent = codes.get(keyOf(phone, purpose))
  const line = sent?.address === address ? 'own' : 'others'
  if (!sent || sent.tries[line] >= MOST_TRIES) refuse('验证码已失效，请重新获取')
  const wasRight = guessed.begin({ [`${phone} ${address}`]: 15, [address]: 200 })
  sent.tries[line]++
  if (sent.code !== code) refuse('验证码不正确')
  sent.tries = { own: MOST_TRIES, others: MOST_TRIES }
  wasRight()
  sent.wasWanted()
}
