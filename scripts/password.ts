import { createInterface } from 'node:readline/promises'
import { digest } from '../contract/account/digest'
import { PASSWORD, PASSWORD_RULE } from '../contract/account/rules'
import { hashPasswordNow } from '../server/core/passwords'

/** Prints what stands for a password in `user.password`. It is asked for, so that no shell keeps it. */
const terminal = createInterface({ input: process.stdin, output: process.stderr })
const password = (await terminal.question('密码：')).replace(/\s/g, '')
terminal.close()
if (!PASSWORD.test(password)) {
  console.error(PASSWORD_RULE)
  process.exit(1)
}
console.log(hashPasswordNow(digest(password)))
