import { closePopup } from './popups'

/** The phone shell announces itself before the app's own code runs. */
const shell = (globalThis as { Capacitor?: { getPlatform(): 'android' | 'ios' } }).Capacitor

export const isShell = !!shell

/** Also in a browser: the terms have to be accepted there too. */
export const isAndroid = /Android/.test(navigator.userAgent)

export const appInfo = {
  id: import.meta.env.VITE_APP_ID as string,
  version: import.meta.env.VITE_APP_VERSION as string,
  system: shell?.getPlatform() ?? 'web',
  /** Phones no longer tell it to apps. */
  imei: '',
}

/** Only Android lets an app end itself. */
export async function quit(): Promise<void> {
  if (appInfo.system === 'android') await (await import('@capacitor/app')).App.exitApp()
}

/** The phone's back key closes the top page, and on the lowest one the app. */
export async function leaveByBackKey(): Promise<void> {
  if (appInfo.system !== 'android') return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', ({ canGoBack }) => {
    if (document.fullscreenElement) void document.exitFullscreen()
    else if (canGoBack) history.back()
    else if (!closePopup()) void quit()
  })
}
