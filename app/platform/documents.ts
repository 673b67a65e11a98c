import { ask, error } from './feedback'
import { isWebAddress, openAddress } from './openAddress'

/** What the phone can show opens outside the app; anything else is downloaded there. */
export function openDocument(address: string): void {
  if (isWebAddress(address)) openAddress(address)
  else error('文件为空')
}

/** Phones print a document only from their own viewer. */
export async function printDocument(address: string): Promise<void> {
  if (!isWebAddress(address)) return error('文件为空')
  if (await ask('请在打开的文件中选择打印', { confirm: '打开文件' })) openAddress(address)
}
