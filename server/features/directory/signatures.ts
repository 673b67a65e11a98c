import { eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { hasFile } from '../../core/files'
import { refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { signatures, users } from './tables'

/** A drawn signature is that of whoever signs with it first, or has it on record. Nobody else can use it. */
export function checkSignature(url: string, { id: userId }: Me): void {
  if (!hasFile(url)) refuse('签名图片无法读取，请重新签名')
  if (findRow(users, userId)?.signatureUrl === url) return
  db.insert(signatures).values({ url, userId }).onConflictDoNothing().run()
  const first = db.select().from(signatures).where(eq(signatures.url, url)).get()
  if (first?.userId !== userId) refuse('请使用本人的签名')
}
