import { BROWSER } from '../../contract/account/rules'
import { isShell } from './appInfo'
import { storage } from './storage'

/** Nobody waits longer than this for the push service before a login. */
const LOGIN_DELAY = 3000

/**
 * Where messages to this phone go, for the login that follows. One that takes none has an address too: wrong passwords
 * are counted for each phone, and a colleague's must not lock the owner out.
 */
export async function pushAddress(): Promise<string> {
  const known = storage.get('pushAddress')
  const address =
    (isShell && (await phoneAddress().catch(console.error))) || (known.startsWith(BROWSER) ? known : randomId())
  storage.set('pushAddress', address)
  return address
}

const randomId = () =>
  BROWSER + [...crypto.getRandomValues(new Uint8Array(16))].map(byte => byte.toString(16).padStart(2, '0')).join('')

async function phoneAddress(): Promise<string | undefined> {
  const { isAllowed, register } = await import('./phonePush')
  if (!(await isAllowed('requestPermissions'))) return undefined
  return Promise.race([register(), new Promise<undefined>(late => setTimeout(late, LOGIN_DELAY))])
}

/**
 * Has the server told when the push service gives this phone another address, or has answered too late for the login.
 */
export async function renewAddress(send: (address: string) => Promise<boolean>): Promise<void> {
  if (!isShell) return
  const { isAllowed, register } = await import('./phonePush')
  const address = (await isAllowed('checkPermissions')) && (await register().catch(console.error))
  if (address && address !== storage.get('pushAddress') && (await send(address))) storage.set('pushAddress', address)
}

/**
 * A tap on a message brings the app forward and clears the tray, and with it the number on an iPhone's icon: `then`
 * shows it again. It opens no page.
 */
export async function onNotificationTap(then: () => unknown): Promise<void> {
  if (isShell) await (await import('./phonePush')).clearTrayOnTap(then)
}
