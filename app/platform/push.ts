import { BROWSER } from '../../contract/account/rules'
import { appInfo, isShell } from './appInfo'
import { storage } from './storage'

/** Nobody waits longer than this for the push service before a login. */
const PATIENCE = 3000

/** Android ends an app that asks for messages without the keys of a push service. */
const hasService = appInfo.system !== 'android' || import.meta.env.VITE_ANDROID_PUSH

let registration: Promise<void> | undefined

/** Where messages to this phone go; nothing when it takes none. */
export async function pushAddress(): Promise<string | undefined> {
  if (isShell) await (registration ??= register().catch(console.error))
  else if (!storage.get('pushAddress')) storage.set('pushAddress', randomId())
  return storage.get('pushAddress') || undefined
}

const randomId = () =>
  BROWSER + [...crypto.getRandomValues(new Uint8Array(16))].map(byte => byte.toString(16).padStart(2, '0')).join('')

async function register(): Promise<void> {
  if (!hasService) return storage.remove('pushAddress')
  const { PushNotifications } = await import('@capacitor/push-notifications')
  if ((await PushNotifications.requestPermissions()).receive !== 'granted') return storage.remove('pushAddress')
  await new Promise<void>(resolve => {
    void PushNotifications.addListener('registration', ({ value }) => {
      storage.set('pushAddress', value)
      resolve()
    })
    void PushNotifications.addListener('registrationError', () => resolve())
    PushNotifications.register().catch(() => resolve())
    setTimeout(resolve, PATIENCE)
  })
}

/** From the start on, a tap on a message brings the app forward and clears the tray. It opens no page. */
export async function onNotificationTap(): Promise<void> {
  if (!isShell) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationActionPerformed', () =>
    PushNotifications.removeAllDeliveredNotifications(),
  )
}
