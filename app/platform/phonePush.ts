import { PushNotifications } from '@capacitor/push-notifications'
import { appInfo } from './appInfo'

/** Android ends an app that asks for messages without the keys of a push service. */
const hasService = appInfo.system !== 'android' || import.meta.env.VITE_ANDROID_PUSH

/** Whether the user takes messages. The first time he has to be asked. */
export const isAllowed = async (ask: 'checkPermissions' | 'requestPermissions') =>
  hasService && (await PushNotifications[ask]()).receive === 'granted'

let registration: Promise<string> | undefined

/** The address that the push service gives this phone, as soon as it can be reached. It stays while the app runs. */
export const register = () =>
  (registration ??= new Promise<string>((resolve, reject) => {
    void PushNotifications.addListener('registration', ({ value }) => resolve(value))
    void PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error)))
    PushNotifications.register().catch(reject)
  }).catch(reason => {
    registration = undefined
    throw reason
  }))

export const clearTrayOnTap = (then: () => unknown) =>
  PushNotifications.addListener('pushNotificationActionPerformed', () => {
    PushNotifications.removeAllDeliveredNotifications().catch(console.error).finally(then)
  })
