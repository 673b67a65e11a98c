import { randomInt } from 'node:crypto'
import { PHONE } from '../../../contract/account/rules'
import { writeOut } from '../../core/outbox'
import { refuse } from '../../core/refusal'

/** A code is good for what it was asked for, and for nothing else. */
type Purpose = 'access' | 'password' | 'phone'

const MINUTE = 60_000
const LIFETIME = 5 * MINUTE
const MOST_TRIES = 5

/** In memory: a refusal undoes what a request wrote to the database, but a wrong try has to count. */
const codes = new Map<string, { code: string; sentTime: number; tries: number }>()
const keyOf = (phone: string, purpose: Purpose) => `${purpose}:${phone}`

export function sendCode(phone: string, purpose: Purpose): void {
  if (!PHONE.test(phone)) refuse('请输入正确的手机号')
  const last = codes.get(keyOf(phone, purpose))
  if (last && Date.now() - last.sentTime < MINUTE) refuse('验证码发送过于频繁，请稍后再试')
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  codes.set(keyOf(phone, purpose), { code, sentTime: Date.now(), tries: 0 })
  writeOut('sms', phone, `验证码${code}，5分钟内有效`)
}

/** Passes once, with the right code. */
export function useCode(phone: string, purpose: Purpose, code: string): void {
  const sent = codes.get(keyOf(phone, purpose))
  if (!sent || sent.tries >= MOST_TRIES || Date.now() - sent.sentTime > LIFETIME) refuse('验证码已失效，请重新获取')
  sent.tries++
  if (sent.code !== code) refuse('验证码不正确')
  sent.tries = MOST_TRIES
}
