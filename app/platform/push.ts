import { BROWSER } from '../../contract/account/rules'
import { isShell } from './appInfo'
import { storage } from './storage'

/** Nobody waits longer than this for the push service before a login. */
const PATIENCE = 3000

/** Where messages to this phone go, for the login that follows; nothing when it takes none. */
export async function pushAddress(): Promise<string | undefined> {
  if (isShell) storage.set('pushAddress', (await phoneAddress().catch(console.error)) ?? '')
  else if (!storage.get('pushAddress')) storage.set('pushAddress', randomId())
  return storage.get('pushAddress') || undefined
}

const randomId = () =>
  BROWSER + [...crypto.getRandomValues(new Uint8Array(16))].map(byte => byte.toString(16).padStart(2, '0')).join('')

async function phoneAddress(): Promise<string | undefined> {
  const { isAllowed, register } = await import('./phonePush')
  if (!(await isAllowed('requestPermissions'))) return undefined
  return Promise.race([register(), new Promise<undefined>(late => setTimeout(late, PATIENCE))])
}

/**
 * At each start: the push service may have given the phone another address, which `tell` takes to the server, and iOS
 * clears no tray for an app that has not registered since it started.
 */
export async function renewPush(isLogin: boolean, tell: (address: string) => Promise<boolean>): Promise<void> {
  if (!isShell) return
  const { clearTrayOnTap, isAllowed, register } = await import('./phonePush')
  const address = isLogin && (await isAllowed('checkPermissions')) && (await register().catch(console.error))
  void clearTrayOnTap()
  if (address && address !== storage.get('pushAddress') && (await tell(address))) storage.set('pushAddress', address)
}
