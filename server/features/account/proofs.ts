import { expiring } from '../../core/expiring'
import { must } from '../../core/refusal'
import { useCode } from './sms'

interface Proof {
  code: string
  /** It has set a password, and sets no other one. */
  isUsed?: true
}

/** For ten minutes a code proves something for the app that sent it, which alone knows the secret that came along. */
const proofs = expiring<Proof>(10 * 60_000)

export function prove(phone: string, code: string, secret: string, address: string): void {
  const key = `${phone} ${secret}`
  const known = proofs.get(key)
  // Codes count once, but the answer may have got lost, or the user has come back to the page.
  if (known?.code === code && !known.isUsed) return
  useCode(phone, 'access', code, address)
  if (secret) proofs.set(key, { code })
}

export const proofOf = (phone: string, secret: string): Proof =>
  must(proofs.get(`${phone} ${secret}`), '请先校验手机验证码')
