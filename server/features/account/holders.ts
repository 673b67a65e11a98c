import { and, eq, or, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { must, refuse } from '../../core/refusal'
import type { User } from '../directory/service'
import { users } from '../directory/tables'

const SHARED_PHONE = '该手机号由多个账号使用，请用工号登录'

/** Keyboards write `a1001 ` for A1001. */
export const asTyped = (login: string) => login.trim().toUpperCase()

/**
 * All who have this job number or phone, or a cancelled account where nobody else has. Some people have none, and
 * nothing typed means nobody.
 */
export function withLogin(login: string): User[] {
  if (!login) return []
  const found = db
    .select()
    .from(users)
    .where(or(eq(sql`upper(${users.jobNumber})`, login), eq(users.contactInfo, login)))
    .all()
  const inUse = found.filter(user => !user.isDisabled)
  return inUse.length ? inUse : found.slice(0, 1)
}

/** What several answer to leads to none of them: nobody gets in as somebody else. */
export function onlyOne(holders: User[], login: string): void {
  if (holders.length < 2) return
  const isNumber = holders.some(({ jobNumber }) => asTyped(jobNumber) === login)
  refuse(isNumber ? '该工号与其他账号重复，请联系管理员' : SHARED_PHONE)
}

/** Whose phone it is that has just been proven. */
export function withPhone(phone: string): User {
  const holders = db
    .select()
    .from(users)
    .where(and(eq(users.contactInfo, phone), eq(users.isDisabled, 0)))
    .all()
  return holders.length > 1 ? refuse(SHARED_PHONE) : must(holders[0], '该手机号未绑定账号')
}
