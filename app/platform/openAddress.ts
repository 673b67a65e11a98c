import { isShell, quit } from './appInfo'

export const isWebAddress = (address: string) => /^https?:\/\//i.test(address)

/** Hands an address to the phone. Whether anything there can open it is the answer. */
export async function launch(url: string): Promise<boolean> {
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.openUrl({ url })).completed
}

/** Opens a web address outside the app. Any other kind could make the phone do something, and is ignored. */
export function openAddress(address: string): void {
  if (!isWebAddress(address)) return
  if (isShell) void launch(address)
  else window.open(address, '_blank', 'noopener')
}

/** The phone's browser loads the package and offers to install it, for which the app has to be closed. */
export async function installPackage(address: string): Promise<void> {
  if (!isWebAddress(address) || !(await launch(address))) throw new Error(`cannot open ${address}`)
  await quit()
}
