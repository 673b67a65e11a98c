import { isShell } from './appInfo'

export const isWebAddress = (address: string) => /^https?:\/\//i.test(address)

/** Hands an address to the phone. Whether anything there can open it is the answer. */
async function launch(url: string): Promise<boolean> {
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.openUrl({ url })).completed
}

/** Opens a web address outside the app. Any other kind could make the phone do something, and is ignored. */
export function openAddress(address: string): void {
  if (!isWebAddress(address)) return
  if (isShell) void launch(address)
  else window.open(address, '_blank', 'noopener')
}
